#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

namespace Vek {
class Menu;
}

/// On the canvas of the menu "Brain", in which Mara thinks. Its picture comes together as it opens.
class BrainUIManager : public Engine::Component {
public:
    COMPONENT(BrainUIManager)
    FIELD(Engine::Ref<Engine::Graphic>, _destroyedFx);  // with the shader Dissolve

    bool IsVisible = false;

    void SetSortingOrder(int order);
    /// Lets its picture crumble from where it is now: to 1, gone, or back to 0.
    Engine::Tween Destroy(float to, float seconds);

    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnBeforeChangeScene(const std::string& nextScene);
};
