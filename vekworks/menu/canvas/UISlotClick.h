#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/UiEvents.h"

namespace Vek {

class Menu;
class MenuElement;

/// Lies on a control of a menu and tells that menu when keys or a pad select it.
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

/// Clicks the slot with the right button, too.
class UISlotClickRight : public UISlotClick, public Engine::ClickTarget {
public:
    COMPONENT(UISlotClickRight)

    void onPointerClick(Engine::PointerEvent& event) override;
    void onFrame() override;
};

}
