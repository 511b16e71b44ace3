#include "vekworks/menu/AppearRules.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/scene/SceneChanger.h"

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

void AppearRules::apply(Menu& menu, MenuPointer& pointer) {
    PlayerMenus& menus = KickStarter::playerMenus();
    const StateHandler& states = KickStarter::stateHandler();
    const PlayerInput* input = KickStarter::playerInput();
    const GameState state = Present::state();
    const bool isPaused = state == GameState::Paused;
    const bool isInGameplay = states.IsInGameplay();
    /// Turns the menu on if the condition is true. Turning it off is up to each rule.
    const auto keepOn = [&menu](bool condition) {
        if (condition && menu.IsOff()) menu.TurnOn(true);
        return condition;
    };
    /// The same for menus that can be under the pointer.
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
            if (!menus.IsPressed(menu.toggleKey)) break;
            if (menu.IsEnabled())
                menu.TurnOff(true);
            else if (isPaused)
                menus.CrossFade(&menu);
            else if (!menu.pauseWhenEnabled || !menus.ArePauseMenusOn())  // a list may run in that one
                menu.TurnOn(true);
            break;

        case AppearType::OnInteraction:
            menus.UpdateInteractionMenu(menu, pointer);
            break;
        case AppearType::OnHotspot:
            menus.UpdateHotspotMenu(menu);
            break;

        case AppearType::WhenSpeechPlays:
            if (isPaused ? !menu.showWhenPaused : !keepOn(SpeechMenus::HasLineToShow(menu))) menu.TurnOff(true);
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

        case AppearType::WhileInventorySelected:
            if (!keepOn(KickStarter::runtimeInventory().SelectedItem())) menu.TurnOff(true);
            break;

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

}
