#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace Vek {
class Menu;
}

/// On the canvas of the menu "Brain", which shows Mara thinking. Its picture forms as the menu opens.
class BrainUIManager : public Engine::Component {
public:
    COMPONENT(BrainUIManager)
    FIELD(Engine::Ref<Engine::Graphic>, _destroyedFx);  // uses the shader Dissolve

    bool IsVisible = false;

    static constexpr int behindQuestion = 9, inFront = 20;
    void SetSortingOrder(int order);
    /// Dissolves the picture from its current state: 1 is gone, 0 is whole.
    Engine::Tween Destroy(float to, float seconds);

    /// Lets the player act again, when nothing else will.
    void Close();

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnBeforeChangeScene(const std::string& nextScene);
};
