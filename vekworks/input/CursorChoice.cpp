/*
 * Answers two questions from the present state of the game: which cursor index counts as selected,
 * and which picture to draw. Both look at the item in hand first and then branch by the
 * interaction method in the settings. On the way to a picture, the helpers try their candidates by
 * rank, and an empty CursorPicture mostly means that the next one gets its turn, down to the main
 * cursor or to nothing. No result is stored, so an answer holds only for the moment of the call.
 * The player's cursor and input objects must exist, since they are dereferenced without a test.
 */
#include "vekworks/input/CursorChoice.h"

#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerMovement.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

namespace {

CursorManager& cursors() {
    return KickStarter::cursorManager();
}

const SettingsManager& settings() {
    return KickStarter::settingsManager();
}

const PlayerCursor& cursor() {
    return *KickStarter::playerCursor();
}

/// With a keyboard or pad, the system's pointer doesn't replace a missing cursor.
bool isSteered() {
    return settings().inputMethod == InputMethod::KeyboardOrController;
}

bool isPausedOrAsked() {
    return Present::state() == GameState::Paused || Present::state() == GameState::DialogOptions;
}

bool isCyclingOverHotspots() {
    return settings().SelectInteractionMethod() == SelectInteractions::CyclingCursorAndClickingHotspot;
}

int cycledIconID() {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    // Without an interaction component the answer is `none`, which withIDOrMain turns into the
    // main cursor.
    return interaction ? interaction->GetActiveUseButtonIconID() : PlayerCursor::none;
}

/// The one at the pointer, if a click uses or examines it at once.
const Hotspot* usableHotspot() {
    const Hotspot* hotspot = Present::hotspot();
    if (!hotspot || !KickStarter::stateHandler().IsInGameplay()) return nullptr;
    // Looking counts only in the context-sensitive method, but a use counts in all of them. Under
    // another method, a hotspot that can just be examined is therefore null here.
    const bool canLook =
        settings().interactionMethod == Vek_InteractionMethod::ContextSensitive && hotspot->HasContextLook();
    return canLook || hotspot->HasContextUse() ? hotspot : nullptr;
}

/// The item at the pointer, if the cursor shows what can be done with it.
const InvInstance* usableItem() {
    return cursors().allowInteractionCursorForInventory ? Present::atPointer() : nullptr;
}

// ---- Single icons

/// Nothing if the icon has no texture.
CursorPicture with(CursorIconBase* icon) {
    // Testing the texture in this one place lets callers treat a null icon and an icon without a
    // picture alike, and go on to their next candidate.
    return {.icon = icon && icon->texture ? icon : nullptr};
}

/// The icon that the menu element at the pointer asks for.
CursorIconBase* iconOfMenu() {
    const MenuElement* element = KickStarter::playerMenus().MouseOverMenuElement();
    return element && element->changeCursor ? cursors().GetCursorIconFromID(element->cursorID) : nullptr;
}

bool canWalkToPointer() {
    const PlayerMenus& menus = KickStarter::playerMenus();
    if (!cursors().allowWalkCursor || !KickStarter::stateHandler().IsInGameplay() || menus.IsMouseOverMenu() ||
        menus.IsInteractionMenuOn())
        return false;
    if (!cursors().onlyWalkWhenOverNavMesh) return true;
    const PlayerMovement* movement = KickStarter::playerMovement();
    // The zero vector stands for no point to walk to. The walk icon then gives way to the pointer
    // icon.
    return movement &&
           movement->ClickPoint(KickStarter::playerInput()->GetMousePosition(), true) != Engine::Vector3(0);
}

// The display setting, a forbidden main cursor and a cutscene each hide the cursor before any icon
// is looked at. After that a menu's wish outranks the walk icon, and the walk icon outranks the
// pointer. A wished icon without a texture gives an empty picture and not the pointer, because its
// result is returned at once.
CursorPicture mainCursor() {
    const bool isPaused = KickStarter::stateHandler().IsPaused();
    const CursorDisplay display = cursors().cursorDisplay;
    if (display == CursorDisplay::Never || (display == CursorDisplay::OnlyWhenPaused && !isPaused)) return {};
    if (!cursors().allowMainCursor && !isSteered()) return {};
    if (Present::state() == GameState::Cutscene) return {};
    if (CursorIconBase* wanted = iconOfMenu()) return with(wanted);
    const CursorPicture walk = canWalkToPointer() ? with(&cursors().walkIcon) : CursorPicture();
    return walk ? walk : with(&cursors().pointerIcon);
}

CursorPicture mouseOverOrMain() {
    const CursorPicture mouseOver = with(&cursors().mouseOverIcon);
    return mouseOver ? mouseOver : mainCursor();
}

/// While the player waits or drags the camera.
CursorPicture whileBusy() {
    const GameState state = Present::state();
    // Without a wait texture a cutscene goes on to the test of the state below, which isn't
    // Normal, and so ends with an empty picture.
    if (state == GameState::Cutscene && cursors().waitIcon.texture) {
        CursorIconBase* wanted = iconOfMenu();
        return with(wanted ? wanted : &cursors().waitIcon);
    }
    const MainCamera* camera = KickStarter::mainCamera();
    if (state != GameState::Normal || !camera || !camera->attachedCamera ||
        !camera->attachedCamera->isDragControlled)
        return {};
    const PlayerInput& input = *KickStarter::playerInput();
    // The drag icon already appears while the button is held and no drag has begun, but only if no
    // hotspot is at the pointer.
    const bool isAboutToDrag = input.GetDragState() == DragState::None &&
                               input.GetMouseState() == MouseState::HeldDown && !Present::hotspot();
    return input.GetDragState() == DragState::_Camera || isAboutToDrag ? with(&cursors().cameraDragIcon)
                                                                       : CursorPicture();
}

// ---- What can be done with something

CursorPicture withID(int iconID) {
    return with(cursors().GetCursorIconFromID(iconID));
}

CursorPicture withIDOrMain(int iconID) {
    return iconID == PlayerCursor::none ? mainCursor() : withID(iconID);
}

// Chooses between the icons for using and examining. Both are returned only if the setting asks
// for it, the cursor is drawn by software and the method is context-sensitive. Otherwise use wins,
// unless there is no use or the right-click cycle has reached examining. For example, with both
// possible and ContextCycleExamine false the use icon is returned; with it true and
// RightClickCyclesModes set, the look icon is. If the look icon has no texture, use stays even
// when it is look's turn.
CursorPicture contextIcons(bool canUse, int useIconID, bool canLook) {
    const CursorPicture use = canUse ? withID(useIconID) : CursorPicture();
    const CursorPicture look = canLook ? withID(cursors().lookCursor_ID) : CursorPicture();
    const bool standSideBySide = cursors().lookUseCursorAction == LookUseCursorAction::DisplayBothSideBySide &&
                                 cursors().cursorRendering == CursorRendering::Software &&
                                 settings().interactionMethod == Vek_InteractionMethod::ContextSensitive;
    if (use && look && standSideBySide) return {.icon = use.icon, .lookIcon = look.icon};
    const bool isLooksTurn = cursor().ContextCycleExamine() &&
                             cursors().lookUseCursorAction == LookUseCursorAction::RightClickCyclesModes;
    return look && (!canUse || isLooksTurn) ? look : use;
}

CursorPicture contextIcons(const Hotspot& hotspot) {
    const Button* use = hotspot.HasContextUse() ? hotspot.GetFirstUseButton() : nullptr;
    return contextIcons(use, use ? use->iconID : PlayerCursor::none, hotspot.HasContextLook());
}

CursorPicture contextIcons(const InvItem& item) {
    // An ID of 0 is a valid use icon; only negative ones mean that the item has no use.
    return contextIcons(item.useIconID >= 0, item.useIconID, item.lookActionList);
}

// The icons of the hotspot take the place of the system's pointer, but the fallback is a new
// picture that doesn't carry this flag. If interaction cursors are switched off, a steered game
// still shows the icons as long as there is no mouse-over texture, since nothing else would mark
// the hotspot.
CursorPicture overHotspot(const Hotspot& hotspot) {
    CursorPicture icons = contextIcons(hotspot);
    icons.replacesPointer = true;
    const bool areShown = cursors().allowInteractionCursor || (isSteered() && !cursors().mouseOverIcon.texture);
    return icons && areShown ? icons : mouseOverOrMain();
}

// ---- With an item in hand

bool showsItems() {
    return cursors().inventoryHandling == InventoryHandling::ChangeCursor ||
           cursors().inventoryHandling == InventoryHandling::ChangeCursorAndHotspotLabel;
}

/// `isActive`: it can be used on what is at the pointer.
CursorPicture ofItem(const InvInstance& inHand, bool isActive) {
    // The item's own cursor icon outranks both textures. If the item is active and has both `tex`
    // and `activeTex`, the effect Simple shows only `activeTex`, while any other effect but None
    // shows `tex` with `activeTex` pulsing over it. An item without `tex` shows `activeTex` alone.
    const InvItem& item = *inHand.InvItem();
    const InventoryActiveEffect effect = settings().inventoryActiveEffect;
    if (const CursorPicture icon = with(&inHand.CursorIcon())) return icon;
    if (!isActive || !item.activeTex || effect == InventoryActiveEffect::None) return {.item = item.tex};
    if (effect == InventoryActiveEffect::Simple || !item.tex) return {.item = item.activeTex};
    return {.item = item.tex, .pulsing = item.activeTex};
}

bool isUsableAtPointer(const InvInstance& inHand) {
    const Hotspot* hotspot = Present::hotspot();
    const InvInstance* hovered = Present::atPointer();
    // With the effect None no item ever counts as active, so withItem then shows only items that
    // have a cursor icon of their own.
    if (settings().inventoryActiveEffect == InventoryActiveEffect::None || !inHand.CanBeAnimated()) return false;
    // This setting makes any hotspot or item at the pointer enough. Without it, the hotspot needs
    // an interaction for this item, or the hovered item a combination with it.
    if (settings().activeWhenUnhandled) return hotspot || hovered;
    return (hotspot && hotspot->HasInventoryInteraction(&inHand)) || (hovered && inHand.CombinationWith(*hovered));
}

/// The cursor doesn't show the item.
CursorPicture besideItem() {
    const Hotspot* hotspot = Present::hotspot();
    switch (settings().interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive:
            return hotspot ? overHotspot(*hotspot) : mainCursor();
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            if (isPausedOrAsked()) return {};
            // The mouse-over icon is only for hotspots with several interactions, and only while
            // interaction cursors are switched off.
            return hotspot && !hotspot->IsSingleInteraction() && !cursors().allowInteractionCursor
                       ? mouseOverOrMain()
                       : mainCursor();
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            return settings().CanSelectItems(false) && Present::state() == GameState::Normal ? mainCursor()
                                                                                             : CursorPicture();
        case Vek_InteractionMethod::CustomScript:
            break;
    }
    return {};
}

CursorPicture withItem(const InvInstance& inHand) {
    const PlayerInput& input = *KickStarter::playerInput();
    // Without a touch, the item would stay at the position of the last one.
    if (settings().inputMethod == InputMethod::TouchScreen && !input.InputTouchCount() && !input.IsHovering())
        return {};
    // Waiting and dragging the camera outrank the item, so this must come before the tests that
    // could show it.
    if (const CursorPicture busy = whileBusy()) return busy;
    // With drag and drop, the item is drawn only during the drag itself; otherwise the main cursor
    // is used.
    if (settings().InventoryDragDrop() && input.GetDragState() != DragState::Inventory) return mainCursor();
    const bool isActive = isUsableAtPointer(inHand);
    // An item that can't be used here is still shown if it has its own cursor icon. Without one,
    // whatever is at the pointer decides through besideItem.
    if (showsItems() && (isActive || inHand.InvItem()->HasCursorIcon())) return ofItem(inHand, isActive);
    return isActive ? mainCursor() : besideItem();
}

// ---- With empty hands, for each interaction method

CursorPicture contextSensitive() {
    // The answer for an item is final, even if it is empty, while overHotspot brings its own
    // fallback. Both come before whileBusy, so a hotspot's icon isn't hidden by a camera drag.
    if (const InvInstance* item = usableItem()) return contextIcons(*item->InvItem());
    if (const Hotspot* hotspot = usableHotspot()) return overHotspot(*hotspot);
    const CursorPicture busy = whileBusy();
    return busy ? busy : mainCursor();
}

/// The player first chooses an icon and then clicks something.
CursorPicture ofChosenIcon() {
    const int iconID = cursor().GetSelectedCursorID();
    const Hotspot* hotspot = Present::hotspot();
    const bool isSingle = hotspot && hotspot->IsSingleInteraction();
    // A hotspot with several interactions shows the mouse-over icon as long as no icon is selected
    // or interaction cursors are off. If that icon has no texture, the search goes on below.
    if (hotspot && !isSingle && !isPausedOrAsked() &&
        (cursor().GetSelectedCursor() == PlayerCursor::none || !cursors().allowInteractionCursor))
        if (const CursorPicture mouseOver = with(&cursors().mouseOverIcon)) return mouseOver;
    if (const CursorPicture busy = whileBusy()) return busy;
    if (isSingle) return cursors().allowMainCursor || isSteered() ? overHotspot(*hotspot) : CursorPicture();
    // If there is no main cursor, the icon is the only sign of what a click will do.
    const bool isShown = cursors().allowInteractionCursor || !cursors().allowMainCursor;
    if (iconID == PlayerCursor::none || !isShown) return mainCursor();
    CursorPicture chosen = withID(iconID);
    const bool isOverItem =
        Present::atPointer() && settings().InventoryInteractions() == InventoryInteractions::Multiple;
    // If onlyAnimateOverHotspots is off, the icon is always animated. If it is on, a hotspot must
    // be at the pointer, or an item when items have multiple interactions.
    chosen.isAnimated = !cursors().onlyAnimateOverHotspots || hotspot || isOverItem;
    chosen.replacesPointer = true;
    return chosen;
}

/// The player first clicks something and then chooses what to do with it.
CursorPicture beforeChoice() {
    if (const CursorPicture busy = whileBusy()) return busy;
    // This comes before the test of allowMainCursor, so a cycled icon shows even in a game without
    // a main cursor. If the ID is `none`, mainCursor makes that test itself.
    if (isCyclingOverHotspots()) return withIDOrMain(cycledIconID());
    if (!cursors().allowMainCursor && !isSteered()) return {};
    const Hotspot* hotspot = Present::hotspot();
    // While the player picks from the interaction menu, the hotspot behind it isn't marked and the
    // main cursor stays.
    const bool isChoosing =
        KickStarter::playerMenus().IsInteractionMenuOn() &&
        settings().SelectInteractionMethod() != SelectInteractions::CyclingMenuAndClickingHotspot;
    if (Present::atPointer() || !hotspot || isChoosing) return mainCursor();
    return hotspot->IsSingleInteraction() ? contextIcons(*hotspot) : mouseOverOrMain();
}

}

// ---- The choice

int CursorChoice::selection() {
    if (Present::inHand()) return PlayerCursor::item;
    const int present = cursor().GetSelectedCursor();
    const Hotspot* hotspot = usableHotspot();
    switch (settings().interactionMethod) {
        case Vek_InteractionMethod::ContextSensitive: {
            if (usableItem()) return present;
            const Button* use = hotspot ? hotspot->GetFirstUseButton() : nullptr;
            // The use button's icon decides if there is one. A hotspot without such a button gives
            // 0, and no usable hotspot gives `none`.
            if (use) return PlayerCursor::IndexOf(use->iconID);
            return hotspot ? 0 : PlayerCursor::none;
        }
        case Vek_InteractionMethod::ChooseInteractionThenHotspot: {
            // During a pause or dialogue options the chosen icon normally doesn't count. The one
            // exception is a pause in which cursors cycle and items have multiple interactions;
            // dialogue options give `none` in any case.
            const bool canChoose =
                !isPausedOrAsked() || (Present::state() == GameState::Paused && cursors().cycleCursors &&
                                       settings().InventoryInteractions() == InventoryInteractions::Multiple);
            return canChoose ? present : PlayerCursor::none;
        }
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            if (isCyclingOverHotspots()) return PlayerCursor::IndexOf(cycledIconID());
            return hotspot ? 0 : PlayerCursor::none;
        case Vek_InteractionMethod::CustomScript:
            // A manual ID below `none` leaves the present selection as it is.
            return cursor().manualCursorID < PlayerCursor::none ? present
                                                                : PlayerCursor::IndexOf(cursor().manualCursorID);
    }
    return present;
}

CursorPicture CursorChoice::picture() {
    const InvInstance* inHand = Present::inHand();
    const Vek_InteractionMethod method = settings().interactionMethod;
    if (inHand && method != Vek_InteractionMethod::CustomScript) {
        CursorPicture picture = withItem(*inHand);
        // The flag is set even on an empty picture, so that the system's pointer doesn't step in
        // for an item that is hidden at the moment.
        picture.replacesPointer = true;
        return picture;
    }
    switch (method) {
        case Vek_InteractionMethod::ContextSensitive:
            return contextSensitive();
        case Vek_InteractionMethod::ChooseInteractionThenHotspot:
            return ofChosenIcon();
        case Vek_InteractionMethod::ChooseHotspotThenInteraction:
            return beforeChoice();
        case Vek_InteractionMethod::CustomScript:
            if (!inHand) return withIDOrMain(cursor().manualCursorID);
            // The item is passed as active without asking isUsableAtPointer, so its active look
            // doesn't depend on what is at the pointer. The tests for touch, waiting and dragging
            // in withItem are skipped here, too.
            return showsItems() ? ofItem(*inHand, true) : mainCursor();
    }
    return {};
}

}
