#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Vek {

class MenuElement;

/// Lies on a menu's canvas and scrolls one of its lists: a row for each turn of the wheel, however long that lasts.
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
