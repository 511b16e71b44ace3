#include "vekworks/menu/canvas/UISlotClick.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/OptionalMouseInputModule.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

void UISlotClick::Setup(Menu* newMenu, MenuElement* newElement, int newSlot) {
    if (!newMenu) return;
    menu = newMenu;
    menuElement = newElement;
    slot = newSlot;
}

void UISlotClick::onSelected() {
    if (!menuElement || !menu || !menu->CanCurrentlyKeyboardControl(KickStarter::stateHandler().gameState()))
        return;
    if (SceneSettings* scene = KickStarter::sceneSettings())
        scene->PlayDefaultSound(menuElement->hoverSound, false);
    EventManager::Call_OnMouseOverMenuElement(menu, menuElement, slot);
}

void UISlotClickRight::onPointerClick(Engine::PointerEvent& event) {
    constexpr int rightButton = 1;
    if (menuElement && event.button == rightButton) menuElement->ProcessClick(menu, slot, MouseState::RightClick);
}

void UISlotClickRight::onFrame() {
    const PlayerInput* input = KickStarter::playerInput();
    const auto* pointers = dynamic_cast<const OptionalMouseInputModule*>(Engine::InputModule::current());
    if (pointers && pointers->IsPressedByButtons()) return;  // see onPointerClick
    if (menuElement && KickStarter::playerMenus().IsEventSystemSelectingObject(&object()) && input &&
        input->InputGetButtonDown("InteractionB"))
        menuElement->ProcessClick(menu, slot, MouseState::RightClick);
}

}
