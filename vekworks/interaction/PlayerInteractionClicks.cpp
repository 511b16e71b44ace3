// Handles clicks on the hotspot under the pointer.
#include "engine/ui/EventSystem.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

namespace {

bool isPlayerDragged() {
    return KickStarter::playerInput()->GetMouseState(true) == MouseState::HeldDown &&
           KickStarter::playerInput()->GetDragState() == DragState::Player;
}

/// True if the first tap selects a hotspot and the second one uses it.
bool canDoDoubleTap() {
    const SettingsManager& settings = KickStarter::settingsManager();
    return settings.inputMethod == InputMethod::TouchScreen && settings.doubleTapHotspots &&
           !(Present::inHand() && settings.InventoryDragDrop());
}

}

// ---- Modes in which a click runs an interaction

void PlayerInteraction::ContextSensitiveClick() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput& input = *KickStarter::playerInput();
    if (hotspot && hotspot->provideUseInteraction && settings.allowDefaultinteractions &&
        settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
        input.InputGetButtonDown("DefaultInteraction"))
        return ClickButton(InteractionType::Use, -1, nullptr, hotspot);

    const MouseState state = ClickState();
    const bool needsTwoTaps = canDoDoubleTap();
    const Engine::Ref<Hotspot> before = hotspot;
    if (!needsTwoTaps || IsClick(state)) PointAt(CheckForHotspots());
    if (!hotspot || (needsTwoTaps && hotspot != before)) return;  // the first tap only selects it
    if (!IsClick(state) && state != MouseState::RightClick && !IsDroppingInventory()) return;
    if (settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        state != MouseState::RightClick && (!Present::inHand() || settings.cycleInventoryCursors))
        return RunCycledInteraction();
    // InteractionA can also have a meaning for the game's own code. With a keyboard or pad it must work as a click,
    // because there is no other button.
    if (settings.inputMethod == InputMethod::KeyboardOrController || !input.InputGetButtonDown("InteractionA"))
        HandleInteraction();
}

namespace {

/// After a touch the pointer stays where it was. If that was on a screen, what lies behind isn't meant.
bool isBehindScreen() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    return settings.uiClicksAlwaysBlock && settings.hotspotDetection == HotspotDetection::MouseOver &&
           settings.inputMethod == InputMethod::TouchScreen && events && events->isPointerOver();
}

}

void PlayerInteraction::PointAt(Hotspot* found) {
    const bool isMeant = found && !isPlayerDragged() && (found == hotspot || !isBehindScreen());
    if (!isMeant) return DeselectHotspot(false);
    if (found == hotspot) return;
    Select(found);
    if (hotspot) hotspot->RestoreInteraction();
}

void PlayerInteraction::HandleInteraction() {
    if (!hotspot) return;
    const MouseState state = ClickState();
    switch (KickStarter::settingsManager().interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            return HandleContextSensitive(state);
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            return HandleChosenInteraction(state);
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            return HandleChosenHotspot(state);
        case Vek_InteractionMethod::CustomScript:
            break;
    }
}

/// With drag and drop, the item is used and then deselected.
void PlayerInteraction::DropSelectedItem() {
    if (!KickStarter::settingsManager().InventoryDragDrop() || !IsDroppingInventory()) return;
    UseSelectedItem();
    KickStarter::runtimeInventory().SetNull();
}

void PlayerInteraction::UseSelectedItem() {
    ClickButton(InteractionType::Inventory, -1, Present::inHand(), hotspot);
}

void PlayerInteraction::HandleContextSensitive(MouseState mouseState) {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    if (mouseState == MouseState::RightClick) {
        if (!Present::inHand() && hotspot->HasContextLook() && !DoRightClicksCycle()) ExamineHotspot(hotspot);
    } else if (!IsClick(mouseState)) {
        DropSelectedItem();
    } else if (Present::inHand()) {
        UseSelectedItem();
    } else if (DoRightClicksCycle() && cursor && cursor->ContextCycleExamine() && hotspot->HasContextLook()) {
        ExamineHotspot(hotspot);
    } else if (hotspot->HasContextUse()) {
        UseHotspot(hotspot);
    } else if (KickStarter::cursorManager().leftClickExamine && hotspot->HasContextLook()) {
        ExamineHotspot(hotspot);
    } else if (hotspot->walkToMarker) {
        ClickHotspotToWalk(hotspot->walkToMarker);
    }
}

void PlayerInteraction::HandleChosenInteraction(MouseState mouseState) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    const InvInstance* selected = Present::inHand();
    if (!IsClick(mouseState)) return DropSelectedItem();
    if (selected) {
        if (cursor && cursor->GetSelectedCursor() != PlayerCursor::item) return;
        const bool isLetGo = settings.InventoryDragDrop() ||
                             (hotspot->HasInventoryInteraction(selected) ? settings.inventoryDisableDefined
                                                                         : settings.inventoryDisableUnhandled);
        const auto used = Present::inHand()->shared_from_this();
        if (isLetGo && cursor) cursor->ResetSelectedCursor();
        return ClickButton(InteractionType::Inventory, -1, used.get(), hotspot);
    }
    const int cursorID = cursor ? cursor->GetSelectedCursorID() : -1;
    const bool isWalking = cursor && cursor->IsInWalkMode();
    if (hotspot->IsSingleInteraction())
        UseHotspot(hotspot);
    else if (isWalking && hotspot->walkToMarker)
        ClickHotspotToWalk(hotspot->walkToMarker);
    else if (cursorID >= 0)
        UseHotspot(hotspot, cursorID);
    else if (KickStarter::cursorManager().allowWalkCursor && hotspot->walkToMarker)
        ClickHotspotToWalk(hotspot->walkToMarker);
}

void PlayerInteraction::HandleChosenHotspot(MouseState mouseState) {
    const bool usesItem = Present::inHand() && KickStarter::settingsManager().CanSelectItems(false);
    if (usesItem && IsClick(mouseState))
        UseSelectedItem();
    else if (usesItem)
        DropSelectedItem();
    else if (hotspot->IsSingleInteraction())
        UseHotspot(hotspot);
}

void PlayerInteraction::RunCycledInteraction() {
    if (Button* chosen = GetCycledButton())
        RunButton(*hotspot, *chosen);
    else
        UseHotspot(hotspot);
}

// ---- Mode in which a click opens a menu of interactions

void PlayerInteraction::ChooseHotspotThenInteractionClick() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    const MouseState state = ClickState();
    const bool needsTwoTaps = canDoDoubleTap();
    if (needsTwoTaps && !IsClick(state)) return;
    Hotspot* newHotspot = CheckForHotspots();
    if (!newHotspot) return DeselectHotspot(false);
    if (newHotspot->IsSingleInteraction()) {
        // Otherwise another hotspot's icons would stay open while the character walks there.
        if (IsClick(state) && settings.cancelInteractions != CancelInteractions::ViaScriptOnly)
            menus.CloseInteractionMenus();
        return ContextSensitiveClick();
    }
    if (isPlayerDragged()) return DeselectHotspot(false);

    const bool isNew = newHotspot != hotspot;
    if (isNew) ChangeHotspot(newHotspot);
    if (!hotspot) return;

    const bool opensOnHover = settings.MouseOverForInteractionMenu() && !Present::atPointer() && !Present::inHand();
    const bool isDropped = IsDroppingInventory() && settings.InventoryDragDrop();
    if (IsClick(state) || isDropped) {
        if (!opensOnHover || settings.cancelInteractions == CancelInteractions::ClickOffMenu)
            ClickActiveHotspot(needsTwoTaps && isNew);
    } else {
        if (opensOnHover && isNew && !IsDroppingInventory()) ClickActiveHotspot(false);
        if (state == MouseState::RightClick) DeselectHotspot(false);
    }
}

/// Selects the hotspot and closes the menus of the one before, depending on the settings.
void PlayerInteraction::ChangeHotspot(Engine::Ref<Hotspot> newHotspot) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    const bool hadOne = hotspot;
    DeselectHotspot(false);
    menus.DisableHotspotMenus();
    if (settings.cancelInteractions != CancelInteractions::ViaScriptOnly &&
        (IsClick(ClickState()) || !settings.CanClickOffInteractionMenu()) &&
        (hadOne || settings.inputMethod == InputMethod::TouchScreen))
        menus.CloseInteractionMenus();
    if (newHotspot) Select(newHotspot);
}

/// If double taps are enabled, the first tap only selects the hotspot.
void PlayerInteraction::ClickActiveHotspot(bool isFirstTap) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    if (Present::inHand()) {
        if (!isFirstTap || settings.InventoryDragDrop()) HandleInteraction();
        return;
    }
    if (Player* player = KickStarter::player();
        player && settings.playerFacesHotspots && settings.onlyFaceHotspotOnSelect && hotspot->playerTurnsHead)
        player->SetHeadTurnTarget(&hotspot->transform(), hotspot->GetFacingPosition(true), false,
                                  HeadFacing::Hotspot);
    if (menus.IsInteractionMenuOn() &&
        settings.SelectInteractionMethod() == SelectInteractions::CyclingMenuAndClickingHotspot) {
        if (IsClick(ClickState())) RunCycledInteraction();
        return;
    }
    if (isFirstTap || settings.SeeInteractions() == SeeInteractions::ViaScriptOnly) return;
    menus.EnableInteractionMenus(hotspot);
    if (settings.SeeInteractions() != SeeInteractions::ClickOnHotspot) return;
    if (settings.stopPlayerOnClickHotspot) StopMovingToHotspot();
    StopInteraction();
    KickStarter::runtimeInventory().SetNull();
}

void PlayerInteraction::ClickInteractionIcon(Menu* menu, int iconID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!menu) return;
    if (settings.interactionMethod == Vek_InteractionMethod::ContextSensitive)
        return VekDebug::LogWarning(
            "This element is not compatible with the Context-Sensitive interaction method.");
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot) {
        if (PlayerCursor* cursor = KickStarter::playerCursor()) cursor->SetCursorFromID(iconID);
        return;
    }
    if (settings.interactionMethod != Vek_InteractionMethod::ChooseHotspotThenInteraction) return;
    const SelectInteractions select = settings.SelectInteractionMethod();
    if (select != SelectInteractions::ClickingMenu &&
        !(select == SelectInteractions::CyclingMenuAndClickingHotspot && menu->ignoreMouseClicks))
        return;
    const Engine::Ref<Menu> clicked = menu;
    if (const auto item = menu->forInvInstance; InvInstance::IsValid(item.get()))
        item->Use(iconID);
    else if (menu->forHotspot)
        ClickButton(InteractionType::Use, iconID, nullptr, menu->forHotspot);
    if (clicked && settings.alwaysCloseInteractionMenus && KickStarter::stateHandler().IsInGameplay())
        clicked->TurnOff();
}

// ---- Cycling through interactions

void PlayerInteraction::SetInteractionIndex(int index) {
    interactionIndex = index;
    const SettingsManager& settings = KickStarter::settingsManager();
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (!hotspot) return;
    if (settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot) return;
    if (const int invID = hotspot->GetActiveInvButtonID(); invID >= 0)
        inventory.SelectItemByID(invID, SelectItemMode::Use);
    else if (settings.cycleInventoryCursors)
        inventory.SetNull();
}

void PlayerInteraction::StepInteraction(bool isForward) {
    InvInstance* item = Present::atPointer();
    if (item && KickStarter::settingsManager().InventoryInteractions() == InventoryInteractions::Multiple) {
        interactionIndex =
            isForward ? item->GetNextInteraction(interactionIndex) : item->GetPreviousInteraction(interactionIndex);
        item->setLastInteractionIndex(interactionIndex);
    } else if (hotspot) {
        SetInteractionIndex(isForward ? hotspot->GetNextInteraction(interactionIndex)
                                      : hotspot->GetPreviousInteraction(interactionIndex));
        if (hotspot) hotspot->lastInteractionIndex = interactionIndex;
    }
}

/// If none is chosen, or that was disabled meanwhile, the first one for use takes its place.
Button* PlayerInteraction::GetCycledButton() {
    if (!hotspot) return nullptr;
    Button* chosen = hotspot->GetInteraction(interactionIndex);
    if (interactionIndex >= 0 && !(chosen && chosen->isDisabled)) return chosen;
    Button* first = hotspot->provideUseInteraction ? hotspot->GetFirstUseButton() : nullptr;
    interactionIndex = first ? int(first - hotspot->useButtons.data()) : -1;
    return first;
}

int PlayerInteraction::GetActiveUseButtonIconID() {
    const Button* chosen = GetCycledButton();
    return chosen && hotspot->GetButtonInteractionType(chosen) == InteractionType::Use ? chosen->iconID : -1;
}

// ---- Items

bool PlayerInteraction::DoesHotspotHaveInventoryInteraction() const {
    return hotspot && hotspot->HasInventoryInteraction(Present::inHand());
}

bool PlayerInteraction::IsDroppingInventory() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    if (!input || !Present::inHand() || !settings.CanSelectItems(false)) return false;
    const GameState gameState = KickStarter::stateHandler().gameState();
    if (gameState == GameState::Cutscene || gameState == GameState::DialogOptions) return false;
    switch (ClickState()) {
        case MouseState::Normal:
            return settings.InventoryDragDrop() &&
                   (input->GetDragState() == DragState::Inventory || input->CanClick());
        case MouseState::RightClick:
            return settings.RightClickInventory() == RightClickInventory::DeselectsItem ||
                   settings.InventoryInteractions() == InventoryInteractions::Single ||
                   (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
                    settings.cycleInventoryCursors);
        case MouseState::SingleClick:
            return !settings.inventoryDisableLeft;
        default:
            return false;
    }
}

/// Deselects an item that is dropped on nothing, or after a click there.
void PlayerInteraction::UpdateInventory() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    if (hotspot || GetActiveButton() || !IsDroppingInventory() || (events && events->isPointerOver())) return;
    const bool isClickOnNothing =
        ClickState() == MouseState::SingleClick && !KickStarter::playerMenus().IsMouseOverMenu();
    if (KickStarter::settingsManager().InventoryDragDrop() || isClickOnNothing)
        KickStarter::runtimeInventory().SetNull();
}

}
