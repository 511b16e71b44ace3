#pragma once
#include "engine/scene/Component.h"

/// What darkens the scene behind a menu. It fades with the menu, but stays while another such menu takes its place.
class MenuNight : public Engine::Component {
public:
    COMPONENT(MenuNight)

    void onStart() override { onAfterFrame(); }  // its first picture comes before its first frame
    void onAfterFrame() override;
};
