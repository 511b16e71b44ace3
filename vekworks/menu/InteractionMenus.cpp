#include "vekworks/menu/InteractionMenus.h"

#include <algorithm>

#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuPlacement.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInteraction.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

namespace Vek {

namespace {

std::shared_ptr<InvInstance> kept(InvInstance* item) {
    return InvInstance::IsValid(item) ? item->shared_from_this() : nullptr;
}

constexpr const char* swapRoutine = "SwapInteractionMenu";

/// Fades the menu out before it shows the interactions of something else.
Engine::Routine swapInteractionMenu(Engine::Ref<Menu> menu, Engine::Ref<Hotspot> hotspot,
                                    std::shared_ptr<InvInstance> item) {
    if (!InvInstance::IsValid(item.get())) item = kept(Present::atPointer());
    if (!hotspot) hotspot = Present::hotspot();
    if (item ? menu->forInvInstance != item : hotspot && menu->forHotspot != hotspot) menu->TurnOff(true);
    while (menu && menu->IsFading()) co_await Engine::nextFrame();  // also runs in a pause
    if (!menu) co_return;
    if (PlayerInteraction* interaction = KickStarter::playerInteraction()) interaction->ResetInteractionIndex();
    const bool includesInventory = KickStarter::settingsManager().cycleInventoryCursors;
    if (item)
        menu->MatchInteractions(item.get(), includesInventory);
    else if (hotspot)
        menu->MatchInteractions(hotspot, includesInventory);
    menu->TurnOn(true);
}

}

// ---- Opening and closing

void InteractionMenus::EnableInteractionMenus(Hotspot* hotspot) {
    SetInteractionMenus(true, hotspot, nullptr);
}
void InteractionMenus::EnableInteractionMenus(InvInstance* invInstance) {
    SetInteractionMenus(true, nullptr, invInstance);
}
void InteractionMenus::EnableInteractionMenus(InvItem* invItem) {
    SetInteractionMenus(true, nullptr, std::make_shared<InvInstance>(invItem, 1).get());
}
void InteractionMenus::CloseInteractionMenus() {
    SetInteractionMenus(false, nullptr, nullptr);
}

void InteractionMenus::SetInteractionMenus(bool turnOn, Hotspot* hotspotFor, InvInstance* itemFor) {
    const Engine::Ref<Hotspot> hotspot = hotspotFor;
    const std::shared_ptr<InvInstance> item = kept(itemFor);
    if (PlayerInput* input = KickStarter::playerInput(); input && turnOn) input->ResetMouseClick();
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.stopRoutines(swapRoutine);  // cancels menus that are about to open
    menus.EachMenu([&](Menu& menu) {
        if (menu.appearType != AppearType::OnInteraction) return;
        if (!turnOn) {
            menu.TurnOff(true);
            return;
        }
        menus.startRoutine(swapInteractionMenu(&menu, hotspot, item), swapRoutine);
    });
    if (turnOn) EventManager::Call_OnEnableInteractionMenus(hotspot, item.get());
}

void InteractionMenus::DisableHotspotMenus() {
    KickStarter::playerMenus().EachMenu([](Menu& menu) {
        if (menu.appearType == AppearType::OnHotspot) menu.ForceOff(false);
    });
}

namespace {

bool isInteractionMenuOn(const Menu& menu) {
    return menu.appearType == AppearType::OnInteraction && menu.IsEnabled() && !menu.IsFadingOut();
}

}

bool InteractionMenus::AreInteractionMenusOn() {
    bool areOn = false;
    KickStarter::playerMenus().EachWrittenMenu([&](const Menu& menu) { areOn |= isInteractionMenuOn(menu); });
    return areOn;
}

bool InteractionMenus::IsPausingInteractionMenuOn() const {
    bool isOn = false;
    KickStarter::playerMenus().EachWrittenMenu(
        [&](const Menu& menu) { isOn |= isInteractionMenuOn(menu) && menu.pauseWhenEnabled; });
    return isOn;
}

bool InteractionMenus::IsCyclingInteractionMenu() const {
    return interactionMenuIsOn && KickStarter::settingsManager().SelectInteractionMethod() ==
                                      SelectInteractions::CyclingMenuAndClickingHotspot;
}

/// On a touch screen, a tap on another object can open its interactions instead.
bool InteractionMenus::ShouldCloseInteractionMenu() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (settings.inputMethod != InputMethod::TouchScreen) return true;
    const bool isOnThing = (interaction && interaction->IsMouseOverHotspot()) || Present::atPointer();
    return !isOnThing || settings.closeInteractionMenuIfTapHotspot;
}

// ---- Frame updates

namespace {

/// True if what its icons are for is gone, or can't be used any more.
bool isForNothing(const Menu& menu) {
    const Hotspot* hotspot = menu.forHotspot;
    return menu.forHotspot.isLost() || (hotspot && (!hotspot->isActive() || hotspot->IsDeactivated())) ||
           (menu.forInvInstance && !InvInstance::IsValid(menu.forInvInstance.get()));
}

bool hasPlayerLeft(const Menu& menu) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Player* player = KickStarter::player();
    const DetectHotspots* detector = player ? player->hotspotDetector.get() : nullptr;
    return detector && settings.hotspotDetection == HotspotDetection::PlayerVicinity &&
           settings.closeInteractionMenusIfPlayerLeavesVicinity && menu.forHotspot &&
           !detector->IsHotspotInTrigger(menu.forHotspot);
}

/// Whether a pointer that isn't on the menu closes it.
bool hasPointerLeft(const Menu& menu) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const SelectInteractions select = settings.SelectInteractionMethod();
    const bool isForHotspots = settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction;
    const CancelInteractions closing =
        isForHotspots ? settings.cancelInteractions : CancelInteractions::CursorLeavesMenuOrHotspot;
    const bool isOverNothing = !Present::hotspot() && !Present::atPointer();
    if (select == SelectInteractions::CyclingMenuAndClickingHotspot) return isOverNothing;
    if (!menu.ignoreMouseClicks) {
        // The hotspot counts as part of the menu, so the pointer can move from it to the icons.
        if (closing == CancelInteractions::CursorLeavesMenuOrHotspot && isOverNothing) return true;
        // Only the icons count, once the menu has appeared.
        if (closing == CancelInteractions::CursorLeavesMenu && select == SelectInteractions::ClickingMenu &&
            !menu.IsFadingIn())
            return !menu.isBeingPlaced;
    }
    // The pointer has gone on from the hotspot to an item.
    return Present::hotspot() && settings.inputMethod != InputMethod::TouchScreen &&
           Present::atPointer() != Present::inHand();
}

}

void InteractionMenus::UpdateInteractionMenu(Menu& menu, MenuPointer& pointer) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const StateHandler& states = KickStarter::stateHandler();
    PlayerInput* input = KickStarter::playerInput();

    if (isForNothing(menu) || hasPlayerLeft(menu)) {
        menu.TurnOff(true);
        return;
    }

    const bool clickOff = settings.CanClickOffInteractionMenu();
    const bool isPaused = states.gameState() == GameState::Paused;
    const bool isPausedItems = isPaused && InvInstance::IsValid(menu.forInvInstance.get()) &&
                               menu.gameStateWhenTurnedOn == GameState::Paused;
    if (!menu.IsEnabled() || !(states.IsInGameplay() || menu.pauseWhenEnabled || isPausedItems)) {
        if (!isPaused) {
            if (!Present::hotspot()) menu.TurnOff(true);
        } else if (clickOff || !isPausedItems) {
            menu.ForceOff(false);
        }
        return;
    }
    if (pointer.IsOver(menu)) {
        pointer.found.isInteractionMenu = true;
    } else if (!clickOff) {
        if (hasPointerLeft(menu)) menu.TurnOff(true);
    } else if (input && input->GetMouseState(false) == MouseState::SingleClick && ShouldCloseInteractionMenu()) {
        input->ResetMouseClick();
        menu.TurnOff(true);
    }
}

namespace {

template <class Element, class Visit>
void each(const Menu& menu, const Visit& visit) {
    for (const auto& element : menu.elements)
        if (auto* one = dynamic_cast<Element*>(element.get())) visit(*one);
}

bool hasInteractions(const Menu& menu) {
    return std::ranges::any_of(menu.elements,
                               [](const auto& one) { return dynamic_cast<MenuInteraction*>(one.get()); });
}

/// Of the fixed icons.
void showOnly(Menu& menu, const std::vector<int>& iconIDs) {
    each<MenuInteraction>(menu, [&](MenuInteraction& one) {
        one.setIsVisible(one.fixedIcon && std::ranges::count(iconIDs, one.iconID) > 0);
        one.isClickable = false;
    });
}

/// What clicks on the hotspot would do.
std::vector<int> iconsOf(Hotspot& hotspot) {
    std::vector<int> icons;
    if (hotspot.HasContextUse()) icons.push_back(hotspot.GetFirstUseButton()->iconID);
    if (hotspot.HasContextLook()) icons.push_back(KickStarter::cursorManager().lookCursor_ID);
    return icons;
}

}

void InteractionMenus::UpdateHotspotMenu(Menu& menu) {
    if (Hotspot* hotspot = Present::hotspot();
        hotspot && KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive &&
        !menu.isLocked && !Present::inHand() && hasInteractions(menu)) {
        showOnly(menu, iconsOf(*hotspot));
        menu.Recalculate();
    }
    if (KickStarter::playerMenus().GetHotspotLabel().empty() || menu.isLocked ||
        Present::state() == GameState::Cutscene) {
        menu.TurnOff(true);
    } else {
        menu.TurnOn(true);
        if (menu.IsCanvasUI()) MenuPlacement::update(menu);
    }
}

// ---- Matching a menu to its hotspot or item

namespace {

/// `match` sets an element's icons, or the visibility of a fixed icon.
template <class Match>
void matchAll(Menu& menu, bool includeInventory, const Match& match) {
    each<MenuInteraction>(menu, [&](MenuInteraction& one) {
        if (!one.fixedIcon || KickStarter::settingsManager().autoHideInteractionIcons) match(one);
    });
    each<MenuInventoryBox>(menu, [&](MenuInventoryBox& box) {
        if (!includeInventory) return box.setIsVisible(false);
        box.RecalculateSize(menu.menuSource);
        menu.Recalculate();
        box.setIsVisible(box.numSlots > 0);
    });
    menu.Recalculate();
}

void showIcon(Menu& menu, int iconID) {
    each<MenuInteraction>(menu, [&](MenuInteraction& one) {
        if (one.fixedIcon && one.iconID == iconID) one.setIsVisible(true);
    });
}

}

void Menu::MatchInteractions(Hotspot* hotspot, bool includeInventory) {
    forHotspot = hotspot;
    forInvInstance = nullptr;
    matchAll(*this, includeInventory, [&](MenuInteraction& one) {
        one.MatchInteractions(hotspot ? hotspot->useButtons : std::vector<Button>());
    });
}

void Menu::MatchInteractions(InvInstance* invInstance, bool includeInventory) {
    forInvInstance = kept(invInstance);
    forHotspot = nullptr;
    matchAll(*this, includeInventory, [&](MenuInteraction& one) { one.MatchInteractions(forInvInstance.get()); });
}

void Menu::HideInteractions() {
    showOnly(*this, {});
}

void Menu::MatchUseInteraction(const Button* button) {
    if (button && !button->isDisabled) showIcon(*this, button->iconID);
}

void Menu::MatchLookInteraction() {
    showIcon(*this, KickStarter::cursorManager().lookCursor_ID);
}

}
