// Determines what the held pointer drags.
#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

// A paused game counts as well as gameplay, so an item or a menu element can still be dragged
// while the game is paused.
bool canDragThings() {
    const StateHandler& states = KickStarter::stateHandler();
    return states.IsInGameplay() || states.IsPaused();
}

bool isItemDragged(const SettingsManager& settings) {
    return settings.InventoryDragDrop() && Present::inHand() && canDragThings();
}

bool isCameraDragged() {
    const MainCamera* camera = KickStarter::mainCamera();
    return camera && camera->attachedCamera && camera->attachedCamera->isDragControlled &&
           !KickStarter::stateHandler().AreCamerasDisabled();
}

/// The camera isn't dragged over a hotspot, if a click there could have several meanings.
bool doesHotspotHoldCamera(const SettingsManager& settings) {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!KickStarter::stateHandler().IsInGameplay() || !interaction || !interaction->IsMouseOverHotspot() ||
        settings.interactionMethod == Vek_InteractionMethod::ContextSensitive)
        return false;
    // Under ChooseHotspotThenInteraction, a hotspot with a single interaction leaves the camera
    // free, since a click there has one meaning. With no active hotspot, or with another method
    // that gets this far, the camera is held.
    const Hotspot* hotspot = interaction->GetActiveHotspot();
    return settings.interactionMethod != Vek_InteractionMethod::ChooseHotspotThenInteraction || !hotspot ||
           !hotspot->IsSingleInteraction();
}

bool mayGrab() {
    const StateHandler& states = KickStarter::stateHandler();
    return states.IsInGameplay() && states.CanInteractWithDraggables() &&
           !KickStarter::playerMenus().IsMouseOverMenu();
}

bool isPointerOverGround() {
    const PlayerMenus& menus = KickStarter::playerMenus();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return !menus.IsMouseOverMenu() && !menus.IsInteractionMenuOn() &&
           !(interaction && interaction->IsMouseOverHotspot());
}

}

/// What the pointer drags instead of the player; empty if nothing.
std::optional<DragState> PlayerInput::DragOfThing(const SettingsManager& settings) const {
    // The tests below run in order of priority, and the first match wins: item, menu element,
    // arrows, moveable, camera. The state from before this call is read first, because the item
    // and camera cases depend on it.
    const DragState present = drag.State();
    if (isItemDragged(settings)) {
        // Once a drag counts as Inventory it stays so, even if the pointer comes back. With a
        // threshold of 20, a length of 5 gives PreInventory, 20 gives Inventory, and 5 after that
        // still gives Inventory.
        const bool isFar = drag.Length() >= settings.dragDropThreshold || present == DragState::Inventory;
        return isFar ? DragState::Inventory : DragState::PreInventory;
    }
    if (activeDragElement && canDragThings()) return DragState::Menu;
    if (ShownArrows() && settings.inputMethod == InputMethod::TouchScreen) return DragState::ScreenArrows;
    if (IsDragObjectHeld()) return DragState::Moveable;
    if (!isCameraDragged()) return std::nullopt;
    // Returning the present state rather than an empty value makes Drag write it back unchanged
    // and keeps it from trying the player instead.
    if (present == DragState::Moveable || doesHotspotHoldCamera(settings)) return present;
    constexpr float tremble = 10;  // pixels
    // Still means near the start and slow as well. A speed of 30 over a frame of 0.02 s gives 0.6
    // and passes, while 100 gives 2 and starts the camera drag even within the 10 pixels.
    const bool isStill = glm::length(GetInvertedMouse() - drag.Start()) < tremble &&
                         glm::length(drag.Speed()) * Engine::Time::delta() <= 1;
    // Keeps the state at None while something can be taken, because UpdateGrip only takes in that
    // state.
    const bool isGrabbing = present == DragState::None && mayGrab() && grip.CanTake();
    // A locked cursor ignores the stillness test, so the camera drag begins at once unless
    // something can be grabbed.
    return (isStill && !cursorIsLocked) || isGrabbing ? DragState::None : DragState::_Camera;
}

void PlayerInput::Drag(const SettingsManager& settings, bool isWithTwoFingers) {
    const bool movesPlayer =
        settings.movementMethod == MovementMethod::Drag ||
        settings.movementMethod == MovementMethod::StraightToCursor ||
        (settings.movementMethod != MovementMethod::None && settings.inputMethod == InputMethod::TouchScreen);
    // A returned DragState::None still counts as a thing. It sets None and blocks the player
    // branches, for instance while a camera drag hasn't moved far enough yet.
    if (const std::optional<DragState> thing = DragOfThing(settings)) {
        if (!isWithTwoFingers) drag.SetState(*thing);
    } else if (!movesPlayer) {
        drag.SetState(DragState::None);
    } else if (KickStarter::stateHandler().IsInGameplay() && isPointerOverGround()) {
        // Over a menu or hotspot the state is left as it is, not cleared, so a player drag that
        // has begun goes on when the pointer crosses one.
        drag.SetState(DragState::Player);
    }
}

void PlayerInput::EnforcePreInventoryDragState() {
    const SettingsManager& settings = KickStarter::settingsManager();
    // With a threshold of 0 or less, DragOfThing would take any length as Inventory at once, so
    // there is no earlier stage to enforce.
    if (settings.dragDropThreshold <= 0 || !isItemDragged(settings)) return;
    drag.SetState(DragState::PreInventory);
    drag.SetStart(GetInvertedMouse());
}

Vector2 PlayerInput::GetDragVector() const {
    // The two results are different quantities, a speed and a distance, so callers have to know
    // the drag state before they use the numbers.
    return drag.State() == DragState::_Camera ? drag.Speed() : drag.Way();
}

bool PlayerInput::IsDragMoveSpeedOverWalkThreshold() const {
    return drag.Length() > PointerDrag::pixels(KickStarter::settingsManager().dragWalkThreshold);
}

Vector3 PlayerInput::GetDragForce(const DragBase* dragBase) const {
    const HeldObjectData* held = grip.Held(dragBase);
    return held ? held->DragForce : Vector3(0);
}

void PlayerInput::UpdateGrip() {
    if (clicks.state == MouseState::Normal) grip.Open();
    grip.Follow(mousePosition, clicks.state == MouseState::HeldDown && KickStarter::stateHandler().IsInGameplay());
    // Taking needs the button held, no drag under way and mayGrab(). As soon as one of these
    // fails, this branch releases instead, so Drag's result decides what the grip may do.
    if (clicks.state != MouseState::HeldDown || drag.State() != DragState::None || !mayGrab())
        grip.Release(!KickStarter::stateHandler().IsInGameplay());
    else if (grip.Take())
        drag.Rest();
}

// ---- Menu elements

void PlayerInput::SetActiveDragElement(MenuElement* element) {
    activeDragElement = element;
}

void PlayerInput::UpdateDraggedElement() {
    if (!activeDragElement) return;
    // While the button is held, the element can end its own drag by returning false from DoDrag.
    // After the release it stays active until CheckStop agrees, so it is asked again on each call
    // in the Normal state.
    if (clicks.state == MouseState::HeldDown) {
        if (!activeDragElement->DoDrag(GetDragVector())) activeDragElement = nullptr;
    } else if (clicks.state == MouseState::Normal && activeDragElement->CheckStop(GetInvertedMouse())) {
        activeDragElement = nullptr;
    }
}

// ---- Drag line

bool PlayerInput::IsDragLineShown() const {
    // StraightToCursor also uses the Player state, but there the drag has no line of its own.
    return drag.State() == DragState::Player &&
           KickStarter::settingsManager().movementMethod != MovementMethod::StraightToCursor;
}

void PlayerInput::DrawDragLine() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.drawDragLine && IsDragLineShown())
        Engine::Immediate::line(drag.Start(), GetInvertedMouse(), settings.dragLineColor, settings.dragLineWidth);
}

}
