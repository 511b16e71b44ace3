#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/UiEvents.h"

namespace Vek {

class Menu;
class MenuElement;

/// Belongs on a menu's control and tells the menu when it is selected by keyboard or pad.
class UISlotClick : public Engine::Component, public Engine::SelectionTarget {
public:
    COMPONENT(UISlotClick)

    void Setup(Menu* newMenu, MenuElement* newElement, int newSlot);
    void onSelected() override;

protected:
    Engine::Ref<Menu> menu;
    Engine::Ref<MenuElement> menuElement;
    int slot = 0;
};

/// Also handles right clicks on the slot.
class UISlotClickRight : public UISlotClick, public Engine::ClickTarget {
public:
    COMPONENT(UISlotClickRight)

    void onPointerClick(Engine::PointerEvent& event) override;
    void onFrame() override;
};

}
