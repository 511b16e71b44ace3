#pragma once
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

class SubtitlesBG;

/// How the portrait window makes room for the options of a conversation, until somebody speaks again. Beside the wheel,
/// whoever will answer stays. No window covers people's lower end there, so they come down to the edge of the screen, and
/// rise again with the window. What hid that end leaves, but not before they arrive. The field is authored as one of the window.
class BesideOptions {
public:
    explicit BesideOptions(SubtitlesBG& window) : window(window) {}
    FIELD(std::vector<Engine::Ref<Engine::CanvasGroup>>, besideWheel);  // stay while a question is chosen

    void Remember();  // how everything is authored
    void Begin();
    void GoBehind(const Engine::Canvas& options) const;
    void End();
    void FadeWith(const Engine::Sequence& closing) const;  // what stays, as the window closes

private:
    void StandOnEdge(bool isOnEdge, float after = 0);

    SubtitlesBG& window;
    bool isOn = false;
    std::vector<std::pair<Engine::Ref<Engine::RectTransform>, float>> heights;
    int order = 0;  // of the window's canvas
    Engine::Tween standing;
};
