#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuPlacement.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneChanger.h"

// What happens to the menus in each frame.
namespace Vek {

namespace {

bool isGameplayBlocked() {
    const ActionListManager* lists = KickStarter::actionListManager();
    return lists && lists->IsGameplayBlocked();
}

bool isLoading() {
    return KickStarter::sceneChanger().isLoading || KickStarter::settingsManager().IsInLoadingScene();
}

}

void PlayerMenus::UpdateAllMenus() {
    retired.clear();
    readsKeys = std::exchange(keysReadIn, Engine::Time::frame()) != Engine::Time::frame();
    writtenBox.Update();
    interactionMenuIsOn = AreInteractionMenusOn();
    const int language = Options::GetLanguage();
    if (!IsPointerOnInteractions()) KickStarter::runtimeInventory().ClearHoverItem();

    pointer.BeginFrame();
    const auto update = [&](Menu& menu) {
        UpdateMenu(menu, language, menu.IsEnabled());
        if (!menu.IsEnabled() && menu.IsOff()) pointer.Leave(menu);
    };
    EachMenu(menus, update);
    UpdateSpeechCopies(language);
    EachMenu(customMenus, update);
    CheckForDirectNav();
    if (readsKeys) pausePicture.Update(ArePauseMenusOn(), object());

    Menu* menu = pointer.OverMenu();
    if (pointer.EndFrame() && menu && !(menu->IsCanvasUI() && menu->CanCurrentlyKeyboardControl(Present::state())))
        EventManager::Call_OnMouseOverMenuElement(menu, pointer.OverElement(), pointer.OverSlot());
    EachMenu(menus, MenuPlacement::Update);
}

void PlayerMenus::UpdateLoadingMenus() {
    const int language = Options::GetLanguage();
    EachMenu(menus, [&](Menu& menu) {
        if (menu.appearType == AppearType::WhileLoading) UpdateMenu(menu, language, menu.IsEnabled());
    });
}

void PlayerMenus::UpdateMenu(Menu& menu, int languageNumber, bool updateElements) {
    MenuPlacement::Update(menu);
    menu.HandleTransition();
    UpdateAppearance(menu);
    if (updateElements && (!menu.IsFadingOut() || menu.updateWhenFadeOut)) UpdateElements(menu, languageNumber);
}

// ---- When a menu is there

void PlayerMenus::UpdateAppearance(Menu& menu) {
    const StateHandler& states = KickStarter::stateHandler();
    const PlayerInput* input = KickStarter::playerInput();
    const GameState state = Present::state();
    const bool isPaused = state == GameState::Paused;
    const bool isInGameplay = states.IsInGameplay();
    /// On while the condition holds; whatever else turns it off is said in the rule.
    const auto keepOn = [&menu](bool condition) {
        if (condition && menu.IsOff()) menu.TurnOn(true);
        return condition;
    };
    /// The pointer counts wherever the menu may be.
    const auto keepOnUnderPointer = [&](bool condition) {
        if (condition && menu.IsEnabled()) pointer.IsOver(menu);
        return keepOn(condition);
    };

    switch (menu.appearType) {
        case AppearType::Manual:
            if (menu.IsVisible() && !menu.isLocked) pointer.IsOver(menu);
            break;

        case AppearType::MouseOver: {
            const bool canBeOn = isInGameplay || (menu.pauseWhenEnabled && isPaused);
            const bool isDragging = input && input->GetDragState() == DragState::Moveable;
            pointer.IsOver(menu);
            if (keepOn(canBeOn && !menu.isLocked && !isDragging && menu.IsPointInside(MenuPointer::Position())))
                break;
            if (!menu.pauseWhenEnabled && isPaused)
                menu.ForceOff(false);
            else
                menu.TurnOff(true);
            break;
        }

        case AppearType::DuringConversation:
            if (menu.IsEnabled()) pointer.IsOver(menu);
            if (keepOn(input && input->IsInConversation() && state == GameState::DialogOptions)) break;
            if (isPaused)
                menu.ForceOff(false);
            else
                menu.TurnOff(true);
            break;

        case AppearType::OnInputKey:
            if (menu.IsEnabled()) pointer.IsOver(menu);
            if (!readsKeys || !input || !input->InputGetButtonDown(menu.toggleKey)) break;
            if (menu.IsEnabled())
                menu.TurnOff(true);
            else if (isPaused)
                CrossFade(&menu);
            else if (!menu.pauseWhenEnabled || !ArePauseMenusOn())  // else a list is at work in one of those
                menu.TurnOn(true);
            break;

        case AppearType::OnInteraction:
            UpdateInteractionMenu(menu);
            break;
        case AppearType::OnHotspot:
            UpdateHotspotMenu(menu);
            break;
        case AppearType::WhenSpeechPlays:
            UpdateSpeechMenu(menu);
            break;

        case AppearType::DuringGameplay:
            if (keepOnUnderPointer(isInGameplay && !menu.isLocked)) break;
            if (isPaused || state == GameState::DialogOptions || (menu.IsOn() && isGameplayBlocked()) ||
                (menu.IsOn() && states.EnforceCutsceneMode()))
                menu.TurnOff(true);
            break;

        case AppearType::OnContainer:
            if (menu.IsEnabled()) pointer.IsOver(menu);
            if (!keepOn(input && input->activeContainer && !menu.isLocked &&
                        (isInGameplay || (isPaused && menu.IsBlocking()))))
                menu.TurnOff(true);
            break;

        case AppearType::WhileLoading:
            if (!keepOn(isLoading())) menu.TurnOff(true);
            break;

        case AppearType::DuringCutscene:
            if (keepOnUnderPointer(state == GameState::Cutscene && !menu.isLocked)) break;
            if (isPaused || (menu.IsOn() && !isGameplayBlocked())) menu.TurnOff(true);
            break;

        case AppearType::WhileInventorySelected: {
            if (!keepOn(KickStarter::runtimeInventory().SelectedItem())) menu.TurnOff(true);
            break;
        }

        case AppearType::ExceptWhenPaused:
            if (!keepOnUnderPointer(!isPaused && !menu.isLocked)) menu.TurnOff(true);
            break;

        case AppearType::DuringGameplayAndConversations:
            if (keepOnUnderPointer((state == GameState::Normal || state == GameState::DialogOptions) &&
                                   !menu.isLocked))
                break;
            if (isPaused || (menu.IsOn() && isGameplayBlocked())) menu.TurnOff(true);
            break;

        case AppearType::OnViewDocument: {
            const bool isOpen = KickStarter::runtimeDocuments().ActiveDocument() && !menu.isLocked;
            if (!keepOnUnderPointer(isOpen && (!isPaused || menu.IsBlocking()))) menu.TurnOff(true);
            break;
        }
    }
}

// ---- Its elements

void PlayerMenus::UpdateElements(Menu& menu, int languageNumber) {
    const PlayerInput* input = KickStarter::playerInput();
    const GameState state = Present::state();
    if (KickStarter::settingsManager().inputMethod == InputMethod::MouseAndKeyboard && !menu.ignoreMouseClicks &&
        menu.IsPointInside(MenuPointer::Position()))
        pointer.Enter(menu);
    for (size_t i = 0; i < menu.elements.size(); ++i) {
        const std::shared_ptr<MenuElement> element = menu.elements[i];
        if (!element->IsVisible()) {
            element->HideAllUISlots();
            continue;
        }
        for (int slot = 0; slot < element->numSlots; ++slot) {
            const bool isActive = MenuPointer::IsOn(menu, *element, slot, state);
            if (isActive) NoteElementUnderPointer(menu, *element, slot, languageNumber);
            element->PreDisplay(slot, languageNumber, isActive);
        }
        if (readsKeys && element->isClickable && !element->alternativeInputButton.empty() && input &&
            menu.IsVisible() && input->InputGetButtonDown(element->alternativeInputButton))
            CheckClick(&menu, element.get(), 0, MouseState::SingleClick);
    }
}

void PlayerMenus::NoteElementUnderPointer(Menu& menu, MenuElement& element, int slot, int languageNumber) {
    pointer.Enter(menu, element, slot);
    std::string label = EventManager::Call_OnRequestMenuElementHotspotLabel(&menu, &element, slot, languageNumber);
    if (label.empty()) label = element.GetHotspotLabelOverride(slot, languageNumber);
    if (!label.empty()) pointer.label = std::move(label);

    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (auto* box = dynamic_cast<MenuInventoryBox*>(&element)) {
        pointer.found.isInventory = true;
        if (!IsPointerOnInteractions()) inventory.SetHoverItem(box->GetInstance(slot), box);
    } else if (auto* crafting = dynamic_cast<MenuCrafting*>(&element)) {
        pointer.found.isInventory = true;
        if (!IsPointerOnInteractions()) inventory.SetHoverItem(crafting->GetInstance(slot), crafting);
    }
}

// ---- Clicks of the framework's own pointer, for menus that draw themselves

bool PlayerMenus::CheckClick(Menu* menu, MenuElement* element, int slot, MouseState mouseState) {
    const bool isDropped = mouseState == MouseState::LetGo && dynamic_cast<MenuItems*>(element);
    if (!menu || !element || (mouseState == MouseState::LetGo && !isDropped) || mouseState == MouseState::Normal)
        return false;
    if (mouseState == MouseState::HeldDown) return element->ProcessContinuousClick(menu, mouseState);
    return element->ProcessClick(menu, slot, mouseState);
}

namespace {

/// Items are dragged out of menus and dropped into them by the framework's own pointer, on canvases too.
MouseState stateOfDrag(const PlayerInput& input) {
    if (!KickStarter::settingsManager().InventoryDragDrop()) return MouseState::Normal;
    const MouseState mouse = input.GetMouseState(false);
    const DragState drag = input.GetDragState();
    if (mouse == MouseState::Normal && (drag == DragState::Inventory || drag == DragState::PreInventory))
        return MouseState::LetGo;
    return mouse == MouseState::SingleClick || mouse == MouseState::DoubleClick ? MouseState::SingleClick
                                                                                : MouseState::Normal;
}

}

bool PlayerMenus::CheckForInput(Menu& menu) {
    PlayerInput* input = KickStarter::playerInput();
    if (!input) return false;
    const MouseState drag = stateOfDrag(*input);
    const MouseState mouse = drag != MouseState::Normal || menu.IsCanvasUI() ? drag : input->GetMouseState(false);
    if (mouse == MouseState::Normal || !menu.IsClickable() || !menu.IsVisible()) return false;
    const GameState state = Present::state();
    for (const auto& element : menu.visibleElements) {
        if (menu.IsCanvasUI() && !dynamic_cast<MenuItems*>(element.get())) continue;
        for (int slot = 0; element && slot < element->numSlots; ++slot) {
            if (!MenuPointer::IsOn(menu, *element, slot, state)) continue;
            const bool isTaken = CheckClick(&menu, element, slot, mouse);
            if (isTaken && mouse != MouseState::HeldDown) input->ResetMouseClick();
            return isTaken;
        }
    }
    return false;
}

template <class Visit>
void PlayerMenus::BackwardsUntil(const Visit& visit) {
    for (const Menus* list : {&customMenus, &dupSpeechMenus, &menus})
        for (size_t i = list->size(); i-- > 0;) {
            if (i >= list->size()) continue;  // the visit has taken some away
            const std::shared_ptr<Menu> menu = (*list)[i];
            if (menu->IsEnabled() && visit(*menu)) return;
        }
}

void PlayerMenus::CheckForInput() {
    BackwardsUntil([this](Menu& menu) { return CheckForInput(menu); });
}

void PlayerMenus::CheckForDirectNav() {
    PlayerInput* input = KickStarter::playerInput();
    const GameState state = Present::state();
    canKeyboardControl = false;
    BackwardsUntil([&](Menu& menu) {
        if (input && !IsCyclingInteractionMenu()) input->InputControlMenu(&menu);
        canKeyboardControl = menu.IsOn() && menu.CanCurrentlyKeyboardControl(state);
        return canKeyboardControl;
    });
}

void PlayerMenus::SimulateClick(const std::string& menuName, MenuElement* element, int slot) {
    if (Menu* menu = GetMenuWithName(menuName))
        KickStarter::playerMenus().CheckClick(menu, element, slot, MouseState::SingleClick);
}

void PlayerMenus::SimulateClick(const std::string& menuName, const std::string& menuElementName, int slot) {
    SimulateClick(menuName, GetElementWithName(menuName, menuElementName), slot);
}

}
