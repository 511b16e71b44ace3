/*
 * Keeps track of which cursor is selected and decides each frame whether a cursor is visible.
 * UpdateCursor settles visibility first, then handles cycling input, then draws, unless the cursor
 * is rendered in software. Selection changes made here go through setSelectedCursor, which keeps
 * the inventory in step and raises the change event. The selection is an index into the icon list
 * or one of two negative markers, while callers often hold icon ids, so IndexOf converts between
 * them.
 */
#include "vekworks/input/PlayerCursor.h"

#include <algorithm>

#include "engine/input/Cursor.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

namespace {

bool isHiddenByDrag(const CursorManager& cursors) {
    const PlayerInput* input = KickStarter::playerInput();
    return cursors.hideCursorWhenDraggingMoveables && input && input->IsDragObjectHeld();
}

}

// ---- Setup

void PlayerCursor::onStart() {
    const CursorManager& cursors = KickStarter::cursorManager();
    if (cursors.cursorDisplay != CursorDisplay::Never && cursors.allowMainCursor && !cursors.pointerIcon.texture)
        VekDebug::LogWarning("Main cursor has no texture - please assign one in the Cursor Manager.", this);
    if (cursors.cursorRendering == CursorRendering::UIImage) {
        // The template itself is left alone; a copy of its object serves the scene.
        if (cursors.uiCursor)
            Engine::SceneObject::copy(cursors.uiCursor->object());
        else
            VekDebug::LogWarning("No UI cursor template is assigned - please assign one in the Cursor Manager.",
                                 this);
    }
    // This raises the change event only if something was selected before the start, since the
    // field begins as none.
    ResetSelectedCursor();
}

// ---- The frame

void PlayerCursor::UpdateCursor() {
    CursorManager& cursors = KickStarter::cursorManager();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (cursors.cursorRendering == CursorRendering::Software) UpdateSystemCursor(cursors, settings);
    showCursor = IsToBeShown(cursors, settings);
    // Cycling comes before drawing, so a newly selected cursor can appear in the same frame.
    if (CanCurrentlyCycleCursor(cursors, settings)) UpdateCycles(cursors, settings);
    // A software cursor has to be drawn while the screen is drawn, so DrawCursor isn't called from
    // here.
    if (cursors.cursorRendering == CursorRendering::Software) return;
    if (cursors.cursorRendering == CursorRendering::Hardware) Engine::Cursor::setVisible(showCursor);
    DrawCursor();
}

/// Shows the system's pointer whenever the framework doesn't draw one. When a touch-screen game is played with a
/// mouse, that is the only visible pointer.
void PlayerCursor::UpdateSystemCursor(const CursorManager& cursors, const SettingsManager& settings) {
    const bool hasMainCursor = cursors.allowMainCursor && cursors.pointerIcon.texture;
    // An item in hand counts as drawn unless the inventory handling leaves the cursor alone, in
    // which case the system's pointer must stay.
    const bool isItemDrawn = Present::inHand() &&
                             cursors.inventoryHandling != InventoryHandling::ChangeHotspotLabel &&
                             cursors.inventoryHandling != InventoryHandling::DoNothing;
    const bool isFinger = settings.inputMethod == InputMethod::TouchScreen;
    const bool isMouse = settings.inputMethod == InputMethod::MouseAndKeyboard &&
                         KickStarter::stateHandler().gameState() != GameState::Cutscene;
    const bool isShown = canShowHardwareCursor && !hasMainCursor && !isItemDrawn && !isHiddenByDrag(cursors) &&
                         (isFinger || isMouse);
    // The system is called only when the visibility really changes.
    if (Engine::Cursor::isVisible() != isShown) Engine::Cursor::setVisible(isShown);
}

bool PlayerCursor::IsToBeShown(const CursorManager& cursors, const SettingsManager& settings) const {
    const StateHandler& states = KickStarter::stateHandler();
    const GameState state = states.gameState();
    // This is tested first, so forcing the cursor off wins over every game state.
    if (forceOffCursor) return false;
    if (state == GameState::Cutscene) return true;
    if (state == GameState::Normal || settings.inputMethod == InputMethod::TouchScreen) {
        // Only a touch-screen game gets here while paused, as the other way in requires the normal
        // state.
        if (state == GameState::Paused && cursors.cursorDisplay != CursorDisplay::Never) return true;
        return !isHiddenByDrag(cursors) && (states.IsInGameplay() || state == GameState::DialogOptions);
    }
    const MenuManager& menus = KickStarter::menuManager();
    // Menus controlled by keyboard need no pointer. Pausing has its own setting; the remaining
    // states use the one for dialog options.
    return !(state == GameState::Paused ? menus.keyboardControlWhenPaused : menus.keyboardControlWhenDialogOptions);
}

// ---- Selection

int PlayerCursor::GetSelectedCursorID() const {
    const CursorManager& cursors = KickStarter::cursorManager();
    // Both markers are negative and fail this test, as does an index past the end of the list, so
    // all of them give -1.
    const bool isIcon = selectedCursor >= 0 && selectedCursor < int(cursors.cursorIcons.size());
    return isIcon ? cursors.cursorIcons[size_t(selectedCursor)].id : -1;
}

void PlayerCursor::setSelectedCursor(int value) {
    if (selectedCursor == value) return;
    // The value is stored before the item is dropped, so code that runs during SetNull already
    // sees the new selection.
    selectedCursor = value;
    // Selecting the item marker must keep the item in hand; any other choice puts it away.
    if (value != item && Present::inHand() && KickStarter::settingsManager().CanSelectItems(false))
        KickStarter::runtimeInventory().SetNull();
    EventManager::Call_OnChangeCursorMode(value);
}

void PlayerCursor::SetCursor(const CursorIcon* icon) {
    if (icon) SetCursorFromID(icon->id);
}

void PlayerCursor::SetCursorFromID(int id) {
    // An unknown id leaves the selection as it is.
    if (const int index = IndexOf(id); index != none) setSelectedCursor(index);
}

int PlayerCursor::IndexOf(int iconID) {
    const CursorManager& cursors = KickStarter::cursorManager();
    // Positions and ids are independent: with ids 4 and 7, looking for 7 gives 1. If an id occurs
    // twice, the first icon is found.
    const auto found = std::ranges::find(cursors.cursorIcons, iconID, &CursorIcon::id);
    return found == cursors.cursorIcons.end() ? none : int(found - cursors.cursorIcons.begin());
}

bool PlayerCursor::IsInWalkMode() const {
    const CursorManager& cursors = KickStarter::cursorManager();
    return cursors.syncWalkCursorWithInteraction &&
           KickStarter::settingsManager().interactionMethod ==
               Vek_InteractionMethod::ChooseInteractionThenHotspot &&
           GetSelectedCursorID() == cursors.walkCursor_ID;
}

// ---- Cycling

bool PlayerCursor::CanCurrentlyCycleCursor(const CursorManager& cursors, const SettingsManager& settings) const {
    const StateHandler& states = KickStarter::stateHandler();
    if (states.IsInGameplay()) return true;
    // While paused, cycling must be allowed and also have a use, which means context-sensitive
    // interactions or several interactions per item.
    return states.IsPaused() && cursors.allowCursorCyclingWhenPaused &&
           (settings.interactionMethod == Vek_InteractionMethod::ContextSensitive ||
            settings.InventoryInteractions() == InventoryInteractions::Multiple);
}

void PlayerCursor::UpdateCycles(const CursorManager& cursors, const SettingsManager& settings) {
    PlayerInput* input = KickStarter::playerInput();
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!input || !interaction) return;
    const bool isRightClicked = input->GetMouseState() == MouseState::RightClick;
    switch (settings.interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive: {
            if (!isRightClicked || cursors.lookUseCursorAction != LookUseCursorAction::RightClickCyclesModes)
                return;
            const Hotspot* hotspot = Present::hotspot();
            const InvInstance* hovered = Present::atPointer();
            // A hotspot takes precedence over an item under the pointer. The item qualifies only
            // if it can be examined and nothing is in hand.
            const bool hasBoth = hotspot ? hotspot->HasContextUse() && hotspot->HasContextLook()
                                         : hovered && hovered->InvItem()->lookActionList && !Present::inHand();
            if (!hasBoth) return;
            // The right click is used up by switching the mode. Without two possible actions, the
            // return above leaves it untouched.
            input->ResetMouseClick();
            contextCycleExamine = !contextCycleExamine;
            return;
        }
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            if (settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot) return;
            if (isRightClicked || input->InputGetButtonDown("CycleCursors"))
                interaction->SetNextInteraction();
            else if (input->InputGetButtonDown("CycleCursorsBack"))
                interaction->SetPreviousInteraction();
            return;
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            // A right click cycles only if cycleCursors is set, whereas the button works
            // regardless.
            if ((isRightClicked && cursors.cycleCursors) || input->InputGetButtonDown("CycleCursors"))
                CycleCursors();
            else if (input->InputGetButtonDown("CycleCursorsBack"))
                CycleCursorsBack();
            return;
        case Vek_InteractionMethod::CustomScript:
            return;
    }
}

/// Cycles through walking, the icons, and the last selected item.
void PlayerCursor::Cycle(int step) {
    const CursorManager& cursors = KickStarter::cursorManager();
    const Hotspot* hotspot = Present::hotspot();
    if (hotspot && hotspot->IsSingleInteraction()) return;
    const int count = int(cursors.cursorIcons.size());
    const bool isLeavingItem = selectedCursor == item;
    // The item lies between the last icon and walking, so leaving it forwards gives walking and
    // backwards the last icon. With three icons, going forwards passes -1, 0, 1, 2, the item, then
    // -1 again.
    int next = isLeavingItem ? (step > 0 ? none : count - 1) : selectedCursor + step;
    while (next >= 0 && next < count && cursors.cursorIcons[size_t(next)].dontCycle) next += step;
    // Going backwards, -1 is still a valid stop for walking, so only -2 and below count as past
    // the icons.
    const bool isPastIcons = step > 0 ? next >= count : next < none;
    if (isPastIcons && KickStarter::settingsManager().cycleInventoryCursors) {
        KickStarter::runtimeInventory().ReselectLastItem();
        // Reselecting may yield nothing, so the item marker is set only if something is really in
        // hand. Otherwise the cycle wraps around below.
        if (Present::inHand()) {
            if (KickStarter::playerInput()) KickStarter::playerInput()->ResetMouseClick();
            return setSelectedCursor(item);
        }
    }
    // Wrapping backwards lands on the last icon that takes part in cycling. If there is none, next
    // ends at -1, which is walking.
    if (next < none) {
        next = count - 1;
        while (next >= 0 && cursors.cursorIcons[size_t(next)].dontCycle) --next;
    }
    // Going forwards past the last icon wraps to walking.
    setSelectedCursor(next < count ? next : none);
}

}
