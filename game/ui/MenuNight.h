#pragma once
#include "engine/ui/CanvasGroup.h"

/// What darkens the scene behind a menu. It fades with the menu, but stays while another such menu takes its place.
class MenuNight : public Engine::Component {
public:
    COMPONENT(MenuNight)

    void onEnabled() override { onAfterFrame(); }  // its first picture may come before its first frame
    void onAfterFrame() override;
};
