#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Label.h"

/// Letters scattered over the screen, which fall into place as `interest` goes from 1 to 0.
class TextBarabara : public Engine::Component {
public:
    COMPONENT(TextBarabara)
    FIELD(float, interest, 1);
    FIELD(Engine::Ref<Engine::CanvasScaler>, canvas);  // determines how widely they are scattered

    /// Scatters the case's text. The routine ends once all letters are placed.
    Engine::Routine Restart();
    void RestartFromData() { startRoutine(Restart()); }

    void onStart() override;
    void onFrame() override;

private:
    void StopShaking();
    Engine::Vector2 resol{0};
    std::vector<Engine::Vector2> list;
    std::vector<Engine::Tween> shakes;
};
