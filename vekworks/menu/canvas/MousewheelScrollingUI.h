#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Vek {

class MenuElement;

/// Scrolls a list on the menu's canvas with the mouse wheel, by one row per turn.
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
};

}
