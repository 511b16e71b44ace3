#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Vek {

class MenuElement;

/// Scrolls a list on the menu's canvas with the mouse wheel, by one row per turn. A touchpad that turns it by less than
/// the threshold scrolls a row per notch.
class MousewheelScrollingUI : public Engine::Component {
public:
    COMPONENT(MousewheelScrollingUI)
    FIELD(std::string, inputName, "Mouse ScrollWheel");
    FIELD(std::string, elementToScroll);
    FIELD(float, inputThreshold, 0.05f);

    void onEnabled() override;
    void onFrame() override;

private:
    Engine::Ref<MenuElement> element;
    bool allowScrollWheel = true;
    float turned = 0;  // by less than the threshold each time, since the last row
};

}
