// What clicks do: with the hotspot under the pointer, its menu of interactions, and the selected item.
#include "engine/ui/EventSystem.h"
#include "vekworks/camera/MainCamera.h"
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
#include "vekworks/scenery/Marker.h"

namespace Vek {

namespace {

MouseState clickState() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->GetMouseState(true) : MouseState::Normal;
}

bool isPlayerDragged() {
    return clickState() == MouseState::HeldDown && KickStarter::playerInput()->GetDragState() == DragState::Player;
}

/// Between using and examining.
bool doRightClicksCycle() {
    return KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive &&
           KickStarter::cursorManager().lookUseCursorAction == LookUseCursorAction::RightClickCyclesModes;
}

/// True if the first tap selects a hotspot and the second one uses it.
bool canDoDoubleTap() {
    const SettingsManager& settings = KickStarter::settingsManager();
    return settings.inputMethod == InputMethod::TouchScreen && settings.doubleTapHotspots &&
           !(Present::inHand() && settings.InventoryDragDrop());
}

}

// ---- Where a click counts

void PlayerInteraction::HandleInteractionMenu() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput& input = *KickStarter::playerInput();
    const MainCamera* camera = KickStarter::mainCamera();
    PlayerMenus& menus = KickStarter::playerMenus();
    if (settings.interactionMethod == Vek_InteractionMethod::CustomScript) return;
    const bool isOverInteractionMenu = menus.IsMouseOverInteractionMenu();
    if (clickState() == MouseState::LetGo && settings.ReleaseClickInteractions() && !isOverInteractionMenu)
        menus.CloseInteractionMenus();

    const bool isOutside = menus.IsMouseOverMenu() || !KickStarter::CameraMain() ||
                           input.ActiveArrowsDisablingHotspots() ||
                           (camera && !camera->IsPointInCamera(input.GetMousePosition()));
    if (isOutside) {
        if (!isOverInteractionMenu || Present::atPointer()) DeselectHotspot(false);
    } else if (settings.interactionMethod != Vek_InteractionMethod::ChooseHotspotThenInteraction ||
               settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot) {
        ContextSensitiveClick();
    } else if (!isOverInteractionMenu) {
        ChooseHotspotThenInteractionClick();
    }
}

// ---- What a click on the selected hotspot does, by interaction method

namespace {

void walkToMarkerOf(PlayerInteraction& interaction, const Hotspot& hotspot) {
    Player* player = KickStarter::player();
    if (!KickStarter::settingsManager().walkToHotspotMarkers || !player || !hotspot.walkToMarker) return;
    interaction.StopInteraction();
    if (PlayerInput* input = KickStarter::playerInput()) input->ResetMouseClick();
    player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    walkTo(*player, hotspot, hotspot.walkToMarker->Position(), false);
}

void useSelectedItem(PlayerInteraction& interaction, Hotspot& hotspot) {
    interaction.UseInventoryOnHotspot(&hotspot, Present::inHand(), false);
}

/// With drag and drop, the item is used and then deselected.
void dropSelectedItem(PlayerInteraction& interaction, Hotspot& hotspot) {
    if (!KickStarter::settingsManager().InventoryDragDrop() || !interaction.IsDroppingInventory()) return;
    useSelectedItem(interaction, hotspot);
    KickStarter::runtimeInventory().SetNull();
}

void clickInContext(PlayerInteraction& interaction, Hotspot& hotspot) {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    const MouseState state = clickState();
    if (state == MouseState::RightClick) {
        if (!Present::inHand() && hotspot.HasContextLook() && !doRightClicksCycle())
            interaction.ExamineHotspot(&hotspot);
    } else if (!IsClick(state)) {
        dropSelectedItem(interaction, hotspot);
    } else if (Present::inHand()) {
        useSelectedItem(interaction, hotspot);
    } else if (doRightClicksCycle() && cursor && cursor->ContextCycleExamine() && hotspot.HasContextLook()) {
        interaction.ExamineHotspot(&hotspot);
    } else if (hotspot.HasContextUse()) {
        interaction.UseHotspot(&hotspot);
    } else if (KickStarter::cursorManager().leftClickExamine && hotspot.HasContextLook()) {
        interaction.ExamineHotspot(&hotspot);
    } else {
        walkToMarkerOf(interaction, hotspot);
    }
}

void clickWithChosenIcon(PlayerInteraction& interaction, Hotspot& hotspot) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    if (!IsClick(clickState())) return dropSelectedItem(interaction, hotspot);
    if (InvInstance* selected = Present::inHand()) {
        if (cursor && cursor->GetSelectedCursor() != PlayerCursor::item) return;
        const bool isLetGo = settings.InventoryDragDrop() ||
                             (hotspot.HasInventoryInteraction(selected) ? settings.inventoryDisableDefined
                                                                        : settings.inventoryDisableUnhandled);
        const auto used = selected->shared_from_this();
        if (isLetGo && cursor) cursor->ResetSelectedCursor();
        return interaction.UseInventoryOnHotspot(&hotspot, used.get(), false);
    }
    const int cursorID = cursor ? cursor->GetSelectedCursorID() : -1;
    if (hotspot.IsSingleInteraction())
        interaction.UseHotspot(&hotspot);
    else if (cursor && cursor->IsInWalkMode() && hotspot.walkToMarker)
        walkToMarkerOf(interaction, hotspot);
    else if (cursorID >= 0)
        interaction.UseHotspot(&hotspot, cursorID);
    else if (KickStarter::cursorManager().allowWalkCursor)
        walkToMarkerOf(interaction, hotspot);
}

/// The others have a menu of interactions.
void clickSingleInteraction(PlayerInteraction& interaction, Hotspot& hotspot) {
    const bool usesItem = Present::inHand() && KickStarter::settingsManager().CanSelectItems(false);
    if (usesItem && IsClick(clickState()))
        useSelectedItem(interaction, hotspot);
    else if (usesItem)
        dropSelectedItem(interaction, hotspot);
    else if (hotspot.IsSingleInteraction())
        interaction.UseHotspot(&hotspot);
}

void click(PlayerInteraction& interaction, Hotspot& hotspot) {
    switch (KickStarter::settingsManager().interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            return clickInContext(interaction, hotspot);
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            return clickWithChosenIcon(interaction, hotspot);
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            return clickSingleInteraction(interaction, hotspot);
        case Vek_InteractionMethod::CustomScript:
            break;
    }
}

/// After a touch the pointer stays where it was. If that was on a screen, what lies behind isn't meant.
bool isBehindScreen() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    return settings.uiClicksAlwaysBlock && settings.hotspotDetection == HotspotDetection::MouseOver &&
           settings.inputMethod == InputMethod::TouchScreen && events && events->isPointerOver();
}

}

// ---- Modes in which a click runs an interaction

void PlayerInteraction::ContextSensitiveClick() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput& input = *KickStarter::playerInput();
    if (hotspot && hotspot->provideUseInteraction && settings.allowDefaultinteractions &&
        settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
        input.InputGetButtonDown("DefaultInteraction"))
        return UseHotspot(hotspot);

    const MouseState state = clickState();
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
        click(*this, *hotspot);
}

void PlayerInteraction::PointAt(Hotspot* found) {
    const bool isMeant = found && !isPlayerDragged() && (found == hotspot || !isBehindScreen());
    if (!isMeant) return DeselectHotspot(false);
    if (found == hotspot) return;
    Select(found);
    if (hotspot) hotspot->RestoreInteraction();
}

// ---- Mode in which a click opens a menu of interactions

namespace {

/// Those of the hotspot that was selected before, depending on the settings.
void closeMenus(bool hadHotspot) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.DisableHotspotMenus();
    if (settings.cancelInteractions != CancelInteractions::ViaScriptOnly &&
        (IsClick(clickState()) || !settings.CanClickOffInteractionMenu()) &&
        (hadHotspot || settings.inputMethod == InputMethod::TouchScreen))
        menus.CloseInteractionMenus();
}

}

void PlayerInteraction::ChooseHotspotThenInteractionClick() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const MouseState state = clickState();
    const bool needsTwoTaps = canDoDoubleTap();
    if (needsTwoTaps && !IsClick(state)) return;
    const Engine::Ref<Hotspot> found = CheckForHotspots();
    if (!found) return DeselectHotspot(false);
    if (found->IsSingleInteraction()) {
        // Otherwise another hotspot's icons would stay open while the character walks there.
        if (IsClick(state) && settings.cancelInteractions != CancelInteractions::ViaScriptOnly)
            KickStarter::playerMenus().CloseInteractionMenus();
        return ContextSensitiveClick();
    }
    if (isPlayerDragged()) return DeselectHotspot(false);

    const bool isNew = found != hotspot;
    if (isNew) {
        const bool hadOne = hotspot;
        DeselectHotspot(false);
        closeMenus(hadOne);
        if (found) Select(found);
    }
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

/// If double taps are enabled, the first tap only selects the hotspot.
void PlayerInteraction::ClickActiveHotspot(bool isFirstTap) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    if (Present::inHand()) {
        if (!isFirstTap || settings.InventoryDragDrop()) click(*this, *hotspot);
        return;
    }
    if (Player* player = KickStarter::player();
        player && settings.playerFacesHotspots && settings.onlyFaceHotspotOnSelect && hotspot->playerTurnsHead)
        player->SetHeadTurnTarget(&hotspot->transform(), hotspot->GetFacingPosition(true), false,
                                  HeadFacing::Hotspot);
    if (menus.IsInteractionMenuOn() &&
        settings.SelectInteractionMethod() == SelectInteractions::CyclingMenuAndClickingHotspot) {
        if (IsClick(clickState())) RunCycledInteraction();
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
        UseHotspot(menu->forHotspot, iconID);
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

void PlayerInteraction::RunCycledInteraction() {
    if (Button* chosen = GetCycledButton())
        RunButton(*hotspot, *chosen);
    else
        UseHotspot(hotspot);
}

int PlayerInteraction::GetActiveUseButtonIconID() {
    const Button* chosen = GetCycledButton();
    return chosen && hotspot->GetButtonInteractionType(chosen) == InteractionType::Use ? chosen->iconID : -1;
}

// ---- The selected item

void PlayerInteraction::RightClickSelectedItem() {
    const SettingsManager& settings = KickStarter::settingsManager();
    InvInstance* selected = Present::inHand();
    const Vek_InteractionMethod method = settings.interactionMethod;
    if (clickState() != MouseState::RightClick || !selected || KickStarter::playerMenus().IsMouseOverMenu()) return;
    if (method == Vek_InteractionMethod::CustomScript) return;
    if (settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        settings.cycleInventoryCursors)
        return;
    const bool isCycled =
        method == Vek_InteractionMethod::ChooseInteractionThenHotspot && settings.cycleInventoryCursors;
    const RightClickInventory action = settings.RightClickInventory();
    if (isCycled || action == RightClickInventory::DeselectsItem) {
        KickStarter::playerInput()->ResetMouseClick();
        KickStarter::runtimeInventory().SetNull();
    } else if (method == Vek_InteractionMethod::ContextSensitive) {
        if (action == RightClickInventory::ExaminesItem && !doRightClicksCycle()) {
            KickStarter::playerInput()->ResetMouseClick();
            selected->Examine();
        } else if (action == RightClickInventory::ExaminesHotspot && hotspot) {
            ExamineHotspot(hotspot);
        }
    }
}

bool PlayerInteraction::DoesHotspotHaveInventoryInteraction() const {
    return hotspot && hotspot->HasInventoryInteraction(Present::inHand());
}

bool PlayerInteraction::IsDroppingInventory() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    if (!input || !Present::inHand() || !settings.CanSelectItems(false)) return false;
    const GameState gameState = KickStarter::stateHandler().gameState();
    if (gameState == GameState::Cutscene || gameState == GameState::DialogOptions) return false;
    switch (clickState()) {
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
        clickState() == MouseState::SingleClick && !KickStarter::playerMenus().IsMouseOverMenu();
    if (KickStarter::settingsManager().InventoryDragDrop() || isClickOnNothing)
        KickStarter::runtimeInventory().SetNull();
}

}
