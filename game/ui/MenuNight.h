#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

/// Darkens the scene behind a menu, and puts it out of focus. It fades with the menu, but stays dark if another such
/// menu opens instead.
class MenuNight : public Engine::Component, public Engine::ClickTarget {
public:
    COMPONENT(MenuNight)
    FIELD(Engine::Ref<Engine::Button>, closeButton);  // pressed by a tap beside the menu's windows

    void onStart() override { onAfterFrame(); }  // it is drawn before its first frame callback
    void onAfterFrame() override;
    void onPointerClick(Engine::PointerEvent& event) override;
};
