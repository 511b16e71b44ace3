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

// Turns the pointer's state in a frame into a selected hotspot and the interaction that a click on
// it means. HandlePointer decides whether the pointer is on the scene, PointAt renews the
// selection, and ClickHotspot or ShowIcons then acts on what is selected. Both read the click
// through presentClick and may pass it to interact, which chooses by the item in hand and the
// interaction method. Icons clicked in a menu come in through ClickInteractionIcon instead. The
// item in hand has its own steps: RightClickSelectedItem runs before the pointer is handled, and
// UpdateInventory lets go of an item dropped on nothing.
MouseState mouseState() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->GetMouseState(true) : MouseState::Normal;
}

/// What the player does at the pointer in this frame. A tap is a left click.
enum class Click { None, Left, Right, Drop };

// The order matters, because IsDroppingInventory can also be true during a left or right click.
// Drop is therefore left for frames without either, such as when a dragged item is released.
Click presentClick(const PlayerInteraction& interaction) {
    const MouseState state = mouseState();
    if (IsClick(state)) return Click::Left;
    if (state == MouseState::RightClick) return Click::Right;
    return interaction.IsDroppingInventory() ? Click::Drop : Click::None;
}

/// The one in hand, unless the settings make items a part of the cycle of interactions.
InvInstance* itemToUse() {
    return KickStarter::settingsManager().CanSelectItems(false) ? Present::inHand() : nullptr;
}

/// If so, a right click switches between using and examining.
bool doRightClicksCycle() {
    return KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive &&
           KickStarter::cursorManager().lookUseCursorAction == LookUseCursorAction::RightClickCyclesModes;
}

/// If so, the player chooses a hotspot's interaction by its icon in a menu.
bool areIconsInMenus() {
    const SettingsManager& settings = KickStarter::settingsManager();
    return settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
           settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot;
}

// A hotspot with a single interaction needs no menu, so a click on it runs that interaction
// directly even when the others show icons.
bool hasIcons(const Hotspot& hotspot) {
    return areIconsInMenus() && !hotspot.IsSingleInteraction();
}

}

// ---- The frame: the pointer selects a hotspot, and a click acts on that

namespace {

bool isPointerOnScene() {
    const PlayerInput& input = *KickStarter::playerInput();
    const MainCamera* camera = KickStarter::mainCamera();
    // The main camera is optional and limits the pointer to its picture if there is one, but
    // without a camera to look through there is no scene to point at.
    return !KickStarter::playerMenus().IsMouseOverMenu() && KickStarter::CameraMain() &&
           !input.ActiveArrowsDisablingHotspots() && (!camera || camera->IsPointInCamera(input.GetMousePosition()));
}

/// A button for the selected hotspot's first interaction, whatever the cursor shows.
bool isDefaultPressed(const Hotspot& hotspot) {
    const SettingsManager& settings = KickStarter::settingsManager();
    return hotspot.provideUseInteraction && settings.allowDefaultinteractions &&
           settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
           KickStarter::playerInput()->InputGetButtonDown("DefaultInteraction");
}

/// To use a hotspot. A dragged item is used where it is dropped.
bool areTwoTapsNeeded() {
    const SettingsManager& settings = KickStarter::settingsManager();
    return settings.inputMethod == InputMethod::TouchScreen && settings.doubleTapHotspots &&
           !(Present::inHand() && settings.InventoryDragDrop());
}

}

void PlayerInteraction::HandlePointer() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    if (settings.interactionMethod == Vek_InteractionMethod::CustomScript) return;
    const bool isOverIcons = menus.IsMouseOverInteractionMenu();
    // Where releasing the button chooses an icon, releasing it elsewhere closes the menu without a
    // choice.
    if (mouseState() == MouseState::LetGo && settings.ReleaseClickInteractions() && !isOverIcons)
        menus.CloseInteractionMenus();
    if (!isPointerOnScene()) {
        // Over the icons the selection is kept, because they belong to the selected hotspot.
        // Anywhere else off the scene it is dropped.
        if (!isOverIcons || Present::atPointer()) DeselectHotspot(false);
        return;
    }
    // The icons handle their own clicks, so a hotspot behind them must neither be selected nor
    // clicked.
    if (isOverIcons && areIconsInMenus()) return;
    if (hotspot && isDefaultPressed(*hotspot)) return UseHotspot(hotspot);

    // If two taps are needed, the pointer alone selects nothing, and the first tap does no more than that.
    const bool needsTwoTaps = areTwoTapsNeeded();
    const bool isSelecting = !needsTwoTaps || IsClick(mouseState());
    // Kept from before PointAt, to tell below whether this frame selected another hotspot.
    const Engine::Ref<Hotspot> before = hotspot;
    if (isSelecting) PointAt(CheckForHotspots());
    if (!hotspot) return;
    // With two taps needed, the first tap on A finds nothing selected before, so A is new and the
    // tap just selects it. At the second, A was selected already, so the tap runs the interaction.
    // With one tap enough, isFirstTap stays false.
    const bool isNew = hotspot != before, isFirstTap = isNew && needsTwoTaps;
    // ClickHotspot is called even if the pointer selected nothing in this frame, since a right
    // click or a drop can still concern the hotspot selected earlier. It returns by itself if
    // there was no click.
    if (!hasIcons(*hotspot))
        ClickHotspot(isFirstTap);
    else if (isSelecting)
        ShowIcons(isNew, isFirstTap);
}

namespace {

/// The pointer is held down and moves the player.
bool isPlayerDragged() {
    return mouseState() == MouseState::HeldDown && KickStarter::playerInput()->GetDragState() == DragState::Player;
}

/// After a touch the pointer stays where it was. If that was on a screen, what lies behind isn't meant.
bool isBehindScreen() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    return settings.uiClicksAlwaysBlock && settings.hotspotDetection == HotspotDetection::MouseOver &&
           settings.inputMethod == InputMethod::TouchScreen && events && events->isPointerOver();
}

/// Those of the hotspot that is still selected, depending on the settings.
void closeMenus() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    // Hotspot menus are disabled in any case, but interaction menus close under more conditions.
    // If the player can click them off, pointing at another hotspot leaves them open until a
    // click. If not, pointing is enough.
    menus.DisableHotspotMenus();
    if (settings.cancelInteractions != CancelInteractions::ViaScriptOnly &&
        (IsClick(mouseState()) || !settings.CanClickOffInteractionMenu()) &&
        (Present::hotspot() || settings.inputMethod == InputMethod::TouchScreen))
        menus.CloseInteractionMenus();
}

}

void PlayerInteraction::PointAt(Hotspot* found) {
    // The hotspot that is already selected stays so even when the pointer rests on a screen; this
    // test keeps new ones from being chosen through it.
    const bool isMeant = found && !isPlayerDragged() && (found == hotspot || !isBehindScreen());
    if (!isMeant) return DeselectHotspot(false);
    if (found == hotspot) return;
    // The hotspot is tested again through this reference once the menus have closed, and the plain
    // pointer isn't used from there on.
    const Engine::Ref<Hotspot> next = found;
    // This has to come before Select, while the menus still belong to the old selection.
    if (hasIcons(*found)) closeMenus();
    if (next) Select(next);
    // Tested again because Select calls into the hotspot, and what follows from that can change
    // the selection.
    if (hotspot) hotspot->RestoreInteraction();
}

// ---- A click that runs an interaction

namespace {

void walkToMarkerOf(PlayerInteraction& interaction, const Hotspot& hotspot) {
    Player* player = KickStarter::player();
    // Without the setting, a player or a marker, the click has no effect here, and an approach
    // under way goes on.
    if (!KickStarter::settingsManager().walkToHotspotMarkers || !player || !hotspot.walkToMarker) return;
    // The earlier interaction is cancelled first, or it would still be pending while the character
    // walks to this marker. The click is then used up, and the head let go, before the new walk
    // starts.
    interaction.StopInteraction();
    if (PlayerInput* input = KickStarter::playerInput()) input->ResetMouseClick();
    player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    walkTo(*player, hotspot, hotspot.walkToMarker->Position(), false);
}

/// If the cursor's icon is chosen first, the item is one of these, and is let go before it is used.
void useItem(PlayerInteraction& interaction, Hotspot& hotspot, InvInstance& item, Click click) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerCursor* cursor = KickStarter::playerCursor();
    // Shares ownership of the item, because resetting the cursor or clearing the selection may let
    // go of it while it is still needed here. The item must already be owned by a shared pointer.
    const auto used = item.shared_from_this();
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot && cursor &&
        click == Click::Left) {
        // With another icon on the cursor, a left click isn't meant for the item.
        if (cursor->GetSelectedCursor() != PlayerCursor::item) return;
        // A dragged item is let go in any case. Otherwise the setting depends on the hotspot:
        // inventoryDisableDefined counts if it has an interaction for this item, and
        // inventoryDisableUnhandled if it doesn't.
        if (settings.InventoryDragDrop() ||
            (hotspot.HasInventoryInteraction(&item) ? settings.inventoryDisableDefined
                                                    : settings.inventoryDisableUnhandled))
            cursor->ResetSelectedCursor();
    }
    // The item need not be carried, since the cursor may just have let go of it.
    interaction.UseInventoryOnHotspot(&hotspot, used.get(), false);
    // A dropped item is deselected after its use, whether or not the hotspot had an answer for it.
    if (click == Click::Drop) KickStarter::runtimeInventory().SetNull();
}

void useInContext(PlayerInteraction& interaction, Hotspot& hotspot, Click click) {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    const bool isRight = click == Click::Right;
    // If right clicks switch modes, a left click examines while the cursor is in its examine mode,
    // and a right click does nothing here. Otherwise the right button examines and the left one
    // uses.
    const bool isLookChosen = doRightClicksCycle() ? !isRight && cursor && cursor->ContextCycleExamine() : isRight;
    // A left click in examine mode on a hotspot without anything to examine falls through to its
    // use. A right click stops at the next test.
    if (isLookChosen && hotspot.HasContextLook())
        interaction.ExamineHotspot(&hotspot);
    else if (isRight)
        return;
    else if (hotspot.HasContextUse())
        interaction.UseHotspot(&hotspot);
    else if (KickStarter::cursorManager().leftClickExamine && hotspot.HasContextLook())
        interaction.ExamineHotspot(&hotspot);
    else
        walkToMarkerOf(interaction, hotspot);
}

void useChosenIcon(PlayerInteraction& interaction, Hotspot& hotspot) {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    const int cursorID = cursor ? cursor->GetSelectedCursorID() : -1;
    // The single interaction runs whatever the cursor shows, so no icon is passed on.
    if (hotspot.IsSingleInteraction())
        interaction.UseHotspot(&hotspot);
    else if (cursor && cursor->IsInWalkMode() && hotspot.walkToMarker)
        walkToMarkerOf(interaction, hotspot);
    else if (cursorID >= 0)
        interaction.UseHotspot(&hotspot, cursorID);
    else if (KickStarter::cursorManager().allowWalkCursor)
        walkToMarkerOf(interaction, hotspot);
}

void interact(PlayerInteraction& interaction, Hotspot& hotspot, Click click) {
    // An item in hand takes over the click under all methods. The return keeps the hotspot's
    // ordinary interactions from running too, even for a right click.
    if (InvInstance* item = itemToUse()) {
        if (click != Click::Right) useItem(interaction, hotspot, *item, click);  // see RightClickSelectedItem
        return;
    }
    switch (KickStarter::settingsManager().interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            return useInContext(interaction, hotspot, click);
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            if (click == Click::Left) useChosenIcon(interaction, hotspot);
            return;
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            // With several interactions the click alone can't tell which is meant. The choice
            // comes from an icon or from cycling.
            if (hotspot.IsSingleInteraction()) interaction.UseHotspot(&hotspot);
            return;
        case Vek_InteractionMethod::CustomScript:
            return;
    }
}

}

void PlayerInteraction::ClickHotspot(bool isFirstTap) {
    const SettingsManager& settings = KickStarter::settingsManager();
    // Read once, before menus close and interactions run, so that all steps below judge the same
    // click.
    const Click click = presentClick(*this);
    if (click == Click::None) return;
    // Otherwise another hotspot's icons would stay open while the character walks there.
    if (areIconsInMenus() && click == Click::Left &&
        settings.cancelInteractions != CancelInteractions::ViaScriptOnly)
        KickStarter::playerMenus().CloseInteractionMenus();
    // A first tap gets this far so that it still closes another hotspot's icons, but it runs
    // nothing. HandlePointer has tested the hotspot, but menus may have been closed since.
    if (isFirstTap || !hotspot) return;
    // The cursor already shows the interaction reached by cycling, so a left click runs that one.
    // An item in hand goes the usual way instead.
    if (settings.SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot &&
        click == Click::Left && !itemToUse())
        return RunCycledInteraction();
    // InteractionA can also have a meaning for the game's own code. With a keyboard or pad it must work as a click,
    // because there is no other button.
    if (settings.inputMethod == InputMethod::KeyboardOrController ||
        !KickStarter::playerInput()->InputGetButtonDown("InteractionA"))
        interact(*this, *hotspot, click);
}

// ---- Icons in a menu

namespace {

void turnHeadOnceClicked(const Hotspot& hotspot) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    if (player && settings.playerFacesHotspots && settings.onlyFaceHotspotOnSelect && hotspot.playerTurnsHead)
        player->SetHeadTurnTarget(&hotspot.transform(), hotspot.GetFacingPosition(true), false,
                                  HeadFacing::Hotspot);
}

}

void PlayerInteraction::ShowIcons(bool isNew, bool isFirstTap) {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerMenus& menus = KickStarter::playerMenus();
    const Click click = presentClick(*this);
    // A right click dismisses the hotspot, so no menu opens and no interaction runs.
    if (click == Click::Right) return DeselectHotspot(false);
    const bool opensByPointing =
        settings.MouseOverForInteractionMenu() && !Present::atPointer() && !Present::inHand();
    // If pointing opens the menu, it opens once, when the hotspot is new, and later clicks count
    // only if clicking off the menu cancels it. If pointing doesn't open it, a click is needed. An
    // item in hand turns opening by pointing off, so a click or a drop can use it.
    const bool doClicksCount = !opensByPointing || settings.cancelInteractions == CancelInteractions::ClickOffMenu;
    const bool isAsked = (opensByPointing && isNew) || (doClicksCount && click != Click::None);
    if (!isAsked) return;
    // An item is used on the hotspot directly, without a menu. After the first of two taps it just
    // waits.
    if (Present::inHand()) {
        if (!isFirstTap) interact(*this, *hotspot, click);
        return;
    }
    turnHeadOnceClicked(*hotspot);
    // With the menu already open, a click means the interaction that cycling has reached, and the
    // menu isn't opened again.
    if (menus.IsInteractionMenuOn() &&
        settings.SelectInteractionMethod() == SelectInteractions::CyclingMenuAndClickingHotspot)
        return RunCycledInteraction();
    if (isFirstTap || settings.SeeInteractions() == SeeInteractions::ViaScriptOnly) return;
    menus.EnableInteractionMenus(hotspot);
    // A menu opened by pointing lets the current approach go on, since the player hasn't asked for
    // anything new yet.
    if (settings.SeeInteractions() != SeeInteractions::ClickOnHotspot) return;
    // The setting decides whether the character stands still too. The interaction is cancelled
    // either way, so that it doesn't run while the player is choosing an icon.
    if (settings.stopPlayerOnClickHotspot) StopMovingToHotspot();
    StopInteraction();
}

void PlayerInteraction::ClickInteractionIcon(Menu* menu, int iconID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!menu) return;
    if (settings.interactionMethod == Vek_InteractionMethod::ContextSensitive)
        return VekDebug::LogWarning(
            "This element is not compatible with the Context-Sensitive interaction method.");
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot) {
        // Under this method an icon just changes the cursor. The interaction runs later, when a
        // hotspot is clicked.
        if (PlayerCursor* cursor = KickStarter::playerCursor()) cursor->SetCursorFromID(iconID);
        return;
    }
    if (settings.interactionMethod != Vek_InteractionMethod::ChooseHotspotThenInteraction) return;
    const SelectInteractions select = settings.SelectInteractionMethod();
    // In a menu for cycling, the icons show the choice and the hotspot takes the click, so an icon
    // is accepted there only if the menu ignores mouse clicks.
    if (select != SelectInteractions::ClickingMenu &&
        !(select == SelectInteractions::CyclingMenuAndClickingHotspot && menu->ignoreMouseClicks))
        return;
    // Tested again below, because the interaction that runs in between may have consequences for
    // the menu.
    const Engine::Ref<Menu> clicked = menu;
    // A valid item goes before the hotspot if the menu has both. The local copy keeps hold of it
    // while Use runs.
    if (const auto item = menu->forInvInstance; InvInstance::IsValid(item.get()))
        item->Use(iconID);
    else if (menu->forHotspot)
        UseHotspot(menu->forHotspot, iconID);
    // If the interaction has already led out of gameplay, for example into a cutscene, the menu
    // isn't turned off here.
    if (clicked && settings.alwaysCloseInteractionMenus && KickStarter::stateHandler().IsInGameplay())
        clicked->TurnOff();
}

// ---- The selected item

void PlayerInteraction::RightClickSelectedItem() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Vek_InteractionMethod method = settings.interactionMethod;
    InvInstance* selected = Present::inHand();
    if (mouseState() != MouseState::RightClick || !selected || KickStarter::playerMenus().IsMouseOverMenu() ||
        method == Vek_InteractionMethod::CustomScript)
        return;
    const bool isCycled =
        method == Vek_InteractionMethod::ChooseInteractionThenHotspot && settings.cycleInventoryCursors;
    const RightClickInventory action = settings.RightClickInventory();
    // When items are part of the cursor's cycle, a right click goes on from the item whatever the
    // inventory setting says. Resetting the click keeps HandlePointer from acting on it in the
    // same frame.
    if (isCycled || action == RightClickInventory::DeselectsItem) {
        KickStarter::playerInput()->ResetMouseClick();
        KickStarter::runtimeInventory().SetNull();
    } else if (method != Vek_InteractionMethod::ContextSensitive) {
        // The examining actions below apply to the context-sensitive method alone.
        return;
    } else if (action == RightClickInventory::ExaminesItem && !doRightClicksCycle()) {
        // If right clicks switch between using and examining, this branch is skipped, since the
        // button already has that meaning.
        KickStarter::playerInput()->ResetMouseClick();
        selected->Examine();
    } else if (action == RightClickInventory::ExaminesHotspot && hotspot) {
        // The click isn't reset here. HandlePointer still sees it, but interact ignores right
        // clicks while there is an item to use.
        ExamineHotspot(hotspot);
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
    switch (mouseState()) {
        case MouseState::Normal:
            // When dragging, a pointer that is no longer held means the item has been let go. The
            // drag state can still say Inventory in that frame, and otherwise it is enough that a
            // click is possible.
            return settings.InventoryDragDrop() &&
                   (input->GetDragState() == DragState::Inventory || input->CanClick());
        case MouseState::RightClick:
            // One of these is enough: the button deselects items, items have a single interaction
            // and so no other use for it, or it moves on in the cursor's cycle.
            return settings.RightClickInventory() == RightClickInventory::DeselectsItem ||
                   settings.InventoryInteractions() == InventoryInteractions::Single ||
                   (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot &&
                    settings.cycleInventoryCursors);
        case MouseState::SingleClick:
            // Without this setting, a left click leaves the item in hand, ready for another try.
            return !settings.inventoryDisableLeft;
        default:
            return false;
    }
}

/// Deselects an item that is dropped on nothing, or after a click there.
void PlayerInteraction::UpdateInventory() {
    const Engine::EventSystem* events = Engine::EventSystem::current();
    // With a hotspot selected, the click or drop belongs to it and has been dealt with there. An
    // active button means that the character may still be on the way to use the item, so it must
    // stay in hand.
    if (hotspot || GetActiveButton() || !IsDroppingInventory() || (events && events->isPointerOver())) return;
    const bool isClickOnNothing =
        mouseState() == MouseState::SingleClick && !KickStarter::playerMenus().IsMouseOverMenu();
    // When dragging, whatever counts as a drop lets go of the item, even over a menu. Otherwise it
    // takes a left click off the menus, as right clicks on an item are handled in
    // RightClickSelectedItem.
    if (KickStarter::settingsManager().InventoryDragDrop() || isClickOnNothing)
        KickStarter::runtimeInventory().SetNull();
}

}
