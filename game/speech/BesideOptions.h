#pragma once
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"

class SubtitlesBG;

/// How the portrait window makes room for the options of a conversation, until somebody speaks again. Beside the wheel,
/// whoever will answer stays. No window covers people's lower end there, so they come down to the edge of the screen, and
/// rise again with the window. What hid that end leaves, but not before they arrive.
class BesideOptions {
public:
    explicit BesideOptions(SubtitlesBG& window) : window(window) {}
    void Remember();  // how everything is authored

    void Begin(bool isWheel);
    void End();
    void GoBehind(const Engine::Canvas& options) const;

private:
    void StandOnEdge(bool isOnEdge, float after = 0);

    SubtitlesBG& window;
    bool isOn = false;
    std::vector<std::pair<Engine::Ref<Engine::RectTransform>, float>> heights;
    int order = 0;  // of the window's canvas
    Engine::Tween standing;
};
