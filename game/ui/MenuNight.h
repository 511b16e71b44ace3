#pragma once
#include "engine/scene/Component.h"

/// Darkens the scene behind a menu. It fades with the menu, but stays dark if another such menu opens instead.
class MenuNight : public Engine::Component {
public:
    COMPONENT(MenuNight)

    void onStart() override { onAfterFrame(); }  // it is drawn before its first frame callback
    void onAfterFrame() override;
};
