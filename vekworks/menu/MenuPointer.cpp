#include "vekworks/menu/MenuPointer.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

Engine::Vector2 MenuPointer::Position() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->GetInvertedMouse() : Engine::Vector2(0, VekScreen::height());
}

namespace {

bool isUnderPointer(const Menu& menu, const MenuElement& element, int slot) {
    if (menu.ignoreMouseClicks) return false;
    if (!menu.IsCanvasUI()) return element.GetSlotRectRelative(slot).contains(MenuPointer::Position());
    const PlayerInput* input = KickStarter::playerInput();
    const Engine::RectTransform* rect = element.GetRectTransform(slot);
    if (!input || !rect || !menu.runtimeCanvas || !rect->object().isActive()) return false;
    const auto inside = rect->localPoint(input->mousePosition, menu.runtimeCanvas->viewer());
    return inside && rect->rect().contains(*inside);
}

/// Whether keys select the elements in this state of the game. Otherwise the pointer does.
bool isSteeredByKeys(const Menu& menu, GameState state) {
    const MenuManager& manager = KickStarter::menuManager();
    const PlayerInput* input = KickStarter::playerInput();
    switch (state) {
        case GameState::Paused:
            return manager.keyboardControlWhenPaused;
        case GameState::DialogOptions:
            return manager.keyboardControlWhenDialogOptions;
        case GameState::Cutscene:
            return true;
        default:
            return input && input->CanKeyboardControlMenusDuringGameplay() && menu.CanPause() &&
                   !menu.pauseWhenEnabled;
    }
}

}

bool MenuPointer::IsOn(const Menu& menu, const MenuElement& element, int slot, GameState state) {
    if (!menu.IsVisible() || !element.isClickable || !element.IsVisible()) return false;
    const InputMethod method = KickStarter::settingsManager().inputMethod;
    const bool hasKeys = method == InputMethod::KeyboardOrController ||
                         (method == InputMethod::MouseAndKeyboard && menu.CanCurrentlyKeyboardControl(state));
    if (hasKeys && menu.IsCanvasUI()) return element.IsSelectedByEventSystem(slot);
    if (!hasKeys || !isSteeredByKeys(menu, state)) return isUnderPointer(menu, element, slot);
    const bool isSelected = menu.selected_element == &element && menu.selected_slot == slot;
    return isSelected && (state != GameState::Cutscene || menu.CanBeUsedInCutscene());
}

// ---- While the menus are processed

void MenuPointer::BeginFrame() {
    found = {};
    label.clear();
    lastMenu = std::exchange(menu, nullptr);
    lastElement = std::exchange(element, nullptr);
}

bool MenuPointer::IsOver(const Menu& other) {
    const bool isInside = !other.ignoreMouseClicks && other.IsPointInside(Position());
    found.isMenu |= isInside;
    return isInside;
}

void MenuPointer::Enter(Menu& newMenu) {
    menu = &newMenu;
    element = nullptr;
    slot = 0;
}

void MenuPointer::Enter(Menu& newMenu, MenuElement& newElement, int newSlot, int languageNumber) {
    Enter(newMenu);
    element = &newElement;
    slot = newSlot;
    std::string wanted =
        EventManager::Call_OnRequestMenuElementHotspotLabel(&newMenu, &newElement, newSlot, languageNumber);
    if (wanted.empty()) wanted = newElement.GetHotspotLabelOverride(newSlot, languageNumber);
    if (!wanted.empty()) label = std::move(wanted);

    const auto noteItem = [&](const auto* items) {
        if (!items) return;
        found.isInventory = true;
        if (!IsOnInteractions()) KickStarter::runtimeInventory().SetHoverItem(items->GetInstance(newSlot), items);
    };
    noteItem(dynamic_cast<const MenuInventoryBox*>(&newElement));
    noteItem(dynamic_cast<const MenuCrafting*>(&newElement));
}

void MenuPointer::EndFrame() {
    present = found;
    if (!menu || (menu == lastMenu && element == lastElement)) return;
    const bool tellsItself = menu->IsCanvasUI() && menu->CanCurrentlyKeyboardControl(Present::state());
    if (!tellsItself) EventManager::Call_OnMouseOverMenuElement(menu, element, slot);
}

// ---- Results

bool MenuPointer::IsOnInteractions() const {
    return present.isInteractionMenu && KickStarter::playerMenus().IsInteractionMenuOn();
}

std::string MenuPointer::HotspotLabel() const {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return !label.empty() || !interaction ? label : interaction->InteractionLabel();
}

void MenuPointer::PlayHoverSound(const Menu* menu, const MenuElement* element, int slot) {
    const PlayerInput* input = KickStarter::playerInput();
    SceneSettings* scene = KickStarter::sceneSettings();
    if (!menu || !element || !scene || menu->ignoreMouseClicks ||
        menu->CanCurrentlyKeyboardControl(Present::state()) ||
        (KickStarter::playerMenus().IsInteractionMenuOn() && menu->appearType != AppearType::OnInteraction))
        return;
    const DragState dragState = input ? input->GetDragState() : DragState::None;
    const auto canDropOnto = [element] {
        if (const auto* box = dynamic_cast<const MenuInventoryBox*>(element))
            return box->inventoryBoxType == Vek_InventoryBoxType::Default ||
                   box->inventoryBoxType == Vek_InventoryBoxType::CustomScript ||
                   box->inventoryBoxType == Vek_InventoryBoxType::Container;
        const auto* crafting = dynamic_cast<const MenuCrafting*>(element);
        return crafting && crafting->craftingType == CraftingElementType::Ingredients;
    };
    if (dragState == DragState::None || (dragState == DragState::Inventory && canDropOnto()))
        scene->PlayDefaultSound(element->GetHoverSound(slot), false);
}

}
