#pragma once
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/ui/CanvasScaler.h"

/// Letters that lie scattered over the screen, and fall into place as `interest` goes from 1 to 0.
class TextBarabara : public Engine::Component {
public:
    COMPONENT(TextBarabara)
    FIELD(float, interest, 1);
    FIELD(Engine::Ref<Engine::CanvasScaler>, canvas);  // its screen is as wide as they scatter

    /// Scatters the text of the case; done once the letters lie there.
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
