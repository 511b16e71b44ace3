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

/// One menu in this frame.
class Rules {
public:
    Rules(Menu& menu, MenuPointer& pointer) : menu(menu), pointer(pointer) {}

    void apply() const {
        switch (menu.appearType) {
            case AppearType::Manual:
                if (menu.IsVisible() && !menu.isLocked) pointer.IsOver(menu);
                break;
            case AppearType::MouseOver:
                mouseOver();
                break;
            case AppearType::DuringConversation:
                duringConversation();
                break;
            case AppearType::OnInputKey:
                onInputKey();
                break;
            case AppearType::OnInteraction:
                KickStarter::playerMenus().UpdateInteractionMenu(menu, pointer);
                break;
            case AppearType::OnHotspot:
                KickStarter::playerMenus().UpdateHotspotMenu(menu);
                break;
            case AppearType::WhenSpeechPlays:
                if (isPaused ? !menu.showWhenPaused : !keepOn(SpeechMenus::HasLineToShow(menu))) menu.TurnOff(true);
                break;
            case AppearType::DuringGameplay:
                duringGameplay();
                break;
            case AppearType::OnContainer:
                onContainer();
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
                duringGameplayAndConversations();
                break;
            case AppearType::OnViewDocument:
                onViewDocument();
                break;
        }
    }

private:
    /// Turns the menu on if the condition is true. Turning it off is up to each rule.
    bool keepOn(bool condition) const {
        if (condition && menu.IsOff()) menu.TurnOn(true);
        return condition;
    }
    /// The same for menus that can be under the pointer.
    bool keepOnUnderPointer(bool condition) const {
        if (condition && menu.IsEnabled()) pointer.IsOver(menu);
        return keepOn(condition);
    }

    void mouseOver() const {
        const bool canBeOn = isInGameplay || (menu.pauseWhenEnabled && isPaused);
        const bool isDragging = input && input->GetDragState() == DragState::Moveable;
        pointer.IsOver(menu);
        if (keepOn(canBeOn && !menu.isLocked && !isDragging && menu.IsPointInside(MenuPointer::Position()))) return;
        if (!menu.pauseWhenEnabled && isPaused)
            menu.ForceOff(false);
        else
            menu.TurnOff(true);
    }

    void duringConversation() const {
        if (menu.IsEnabled()) pointer.IsOver(menu);
        if (keepOn(input && input->IsInConversation() && state == GameState::DialogOptions)) return;
        if (isPaused)
            menu.ForceOff(false);
        else
            menu.TurnOff(true);
    }

    void onInputKey() const {
        PlayerMenus& menus = KickStarter::playerMenus();
        if (menu.IsEnabled()) pointer.IsOver(menu);
        if (!menus.IsPressed(menu.toggleKey)) return;
        if (menu.IsEnabled())
            menu.TurnOff(true);
        else if (isPaused)
            menus.CrossFade(&menu);
        else if (!menu.pauseWhenEnabled || !menus.ArePauseMenusOn())  // a list may run in that one
            menu.TurnOn(true);
    }

    void duringGameplay() const {
        if (keepOnUnderPointer(isInGameplay && !menu.isLocked)) return;
        if (isPaused || state == GameState::DialogOptions || (menu.IsOn() && isGameplayBlocked()) ||
            (menu.IsOn() && KickStarter::stateHandler().EnforceCutsceneMode()))
            menu.TurnOff(true);
    }

    void onContainer() const {
        if (menu.IsEnabled()) pointer.IsOver(menu);
        if (!keepOn(input && input->activeContainer && !menu.isLocked &&
                    (isInGameplay || (isPaused && menu.IsBlocking()))))
            menu.TurnOff(true);
    }

    void duringGameplayAndConversations() const {
        const bool isTime = state == GameState::Normal || state == GameState::DialogOptions;
        if (keepOnUnderPointer(isTime && !menu.isLocked)) return;
        if (isPaused || (menu.IsOn() && isGameplayBlocked())) menu.TurnOff(true);
    }

    void onViewDocument() const {
        const bool isOpen = KickStarter::runtimeDocuments().ActiveDocument() && !menu.isLocked;
        if (!keepOnUnderPointer(isOpen && (!isPaused || menu.IsBlocking()))) menu.TurnOff(true);
    }

    Menu& menu;
    MenuPointer& pointer;
    const PlayerInput* input = KickStarter::playerInput();
    const GameState state = Present::state();
    const bool isPaused = state == GameState::Paused;
    const bool isInGameplay = KickStarter::stateHandler().IsInGameplay();
};

}

void AppearRules::apply(Menu& menu, MenuPointer& pointer) {
    Rules(menu, pointer).apply();
}

}
