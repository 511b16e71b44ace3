// What the pointer drags while it is held down.
#include "engine/frame/Time.h"
#include "engine/picture/Immediate.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/moveable/Moveable_PickUp.h"
#include "vekworks/screen/ScreenRay.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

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

/// A hotspot under the pointer keeps the camera still where a click on it could mean several things.
bool doesHotspotHoldCamera(const SettingsManager& settings) {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    if (!KickStarter::stateHandler().IsInGameplay() || !interaction || !interaction->IsMouseOverHotspot() ||
        settings.interactionMethod == Vek_InteractionMethod::ContextSensitive)
        return false;
    const Hotspot* hotspot = interaction->GetActiveHotspot();
    return settings.interactionMethod != Vek_InteractionMethod::ChooseHotspotThenInteraction || !hotspot ||
           !hotspot->IsSingleInteraction();
}

/// What can be grabbed, unless it has a use of its own.
Engine::Bodies::Hit hitAt(Vector2 pointer) {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::Bodies::Hit hit =
        ScreenRay::nearest(pointer, settings.moveableRaycastLength, Engine::Layers::mask({settings.hotspotLayer}));
    const Hotspot* hotspot = hit ? hit.shape->object().get<Hotspot>() : nullptr;
    return hotspot && hotspot->GetFirstUseButton() ? Engine::Bodies::Hit() : hit;
}

DragBase* draggableOf(const Engine::Bodies::Hit& hit) {
    DragBase* found = hit ? hit.shape->object().getAbove<DragBase>() : nullptr;
    return found && found->CanGrab() ? found : nullptr;
}

bool mayGrab() {
    const StateHandler& states = KickStarter::stateHandler();
    const PlayerMenus& menus = KickStarter::playerMenus();
    return states.IsInGameplay() && states.CanInteractWithDraggables() && !menus.IsMouseOverMenu();
}

bool isPointerOverGround() {
    const PlayerMenus& menus = KickStarter::playerMenus();
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return !((menus.IsMouseOverMenu() || menus.IsInteractionMenuOn())) &&
           !(interaction && interaction->IsMouseOverHotspot());
}

}

void PlayerInput::SetDragState(const SettingsManager& settings, bool isWithTwoFingers) {
    const DragState before = dragState;
    const bool movesPlayer =
        settings.movementMethod == MovementMethod::Drag ||
        settings.movementMethod == MovementMethod::StraightToCursor ||
        (settings.movementMethod != MovementMethod::None && settings.inputMethod == InputMethod::TouchScreen);
    const bool isTaken = isItemDragged(settings) || (activeDragElement && canDragThings()) ||
                         (activeArrows && settings.inputMethod == InputMethod::TouchScreen) || IsDragObjectHeld() ||
                         isCameraDragged();
    if (isWithTwoFingers && isTaken) return;

    if (isItemDragged(settings)) {
        if (glm::length(dragVector) >= settings.dragDropThreshold)
            dragState = DragState::Inventory;
        else if (dragState != DragState::Inventory)
            dragState = DragState::PreInventory;
    } else if (activeDragElement && canDragThings()) {
        dragState = DragState::Menu;
    } else if (activeArrows && settings.inputMethod == InputMethod::TouchScreen) {
        dragState = DragState::ScreenArrows;
    } else if (IsDragObjectHeld()) {
        dragState = DragState::Moveable;
    } else if (isCameraDragged()) {
        if (dragState != DragState::Moveable && !doesHotspotHoldCamera(settings)) {
            const bool isStill = glm::length(GetInvertedMouse() - dragStartPosition) < 10 &&
                                 glm::length(deltaDragMouse) * Engine::Time::delta() <= 1;
            const bool isGrabbing =
                dragState == DragState::None && canDragMoveable && mayGrab() && draggableOf(hitAt(pressedAt));
            dragState = (isStill && !cursorIsLocked) || isGrabbing ? DragState::None : DragState::_Camera;
        }
    } else if (movesPlayer) {
        if (isInGameplay() && isPointerOverGround()) dragState = DragState::Player;
    } else {
        dragState = DragState::None;
    }
    if (before == DragState::None && dragState != DragState::None) {
        resetMouseDelta = true;
        lastMousePosition = unconstrainedMousePosition;
    }
}

void PlayerInput::EnforcePreInventoryDragState() {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.dragDropThreshold <= 0 || !isItemDragged(settings)) return;
    dragState = DragState::PreInventory;
    dragStartPosition = GetInvertedMouse();
}

void PlayerInput::SetActiveDragElement(MenuElement* element) {
    activeDragElement = element;
}

Vector2 PlayerInput::GetDragVector() const {
    return dragState == DragState::_Camera ? deltaDragMouse : dragVector;
}

bool PlayerInput::IsDragMoveSpeedOverWalkThreshold() const {
    return dragSpeed > 10 * KickStarter::settingsManager().dragWalkThreshold;
}

void PlayerInput::UpdateDrag() {
    const float frameTime = Engine::Time::delta();
    if (frameTime <= 0)
        deltaDragMouse = {0, 0};  // a pause drags nothing of the scene
    else if (dragState != DragState::None)
        deltaDragMouse =
            (freeAim != Vector2(0) ? freeAim * 500.0f : unconstrainedMousePosition - lastMousePosition) / frameTime;

    if (mouseState == MouseState::HeldDown && dragState == DragState::None && mayGrab()) return AttemptGrab();
    for (HeldObjectData held : std::vector(heldObjectDatas)) held.AttemptRelease(!isInGameplay());
}

void PlayerInput::UpdateDragLine(const SettingsManager& settings) {
    const bool isShown =
        dragState == DragState::Player && settings.movementMethod != MovementMethod::StraightToCursor;
    dragEndPosition = isShown ? GetInvertedMouse() : Vector2(0);
    EventManager::Call_OnUpdateDragLine(isShown ? dragStartPosition : Vector2(0), dragEndPosition);

    if (!activeDragElement) return;
    if (mouseState == MouseState::HeldDown) {
        if (!activeDragElement->DoDrag(GetDragVector())) activeDragElement = nullptr;
    } else if (mouseState == MouseState::Normal && activeDragElement->CheckStop(GetInvertedMouse())) {
        activeDragElement = nullptr;
    }
}

void PlayerInput::DrawDragLine() {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.drawDragLine && dragEndPosition != Vector2(0))
        Engine::Immediate::line(dragStartPosition, dragEndPosition, settings.dragLineColor, settings.dragLineWidth);
}

// ---- Held objects

DragBase* PlayerInput::DraggableAtPointer() const {
    return draggableOf(hitAt(mousePosition));
}

void PlayerInput::AttemptGrab() {
    if (IsDragObjectHeld()) return LetGo();
    if (!std::exchange(canDragMoveable, false)) return;
    const Engine::Bodies::Hit hit = hitAt(pressedAt);  // a quick hand has left it by now
    DragBase* found = draggableOf(hit);
    if (!found) return;
    deltaDragMouse = {0, 0};
    lastCameraPosition = KickStarter::CameraMain()->transform().position();
    found->Grab(hit.point);
}

void PlayerInput::_FixedUpdate() {
    const Engine::Camera* camera = heldObjectDatas.empty() ? nullptr : KickStarter::CameraMain();
    if (!camera) return;
    const Vector3 place = camera->transform().position();
    const Vector3 way = place - std::exchange(lastCameraPosition, place);
    for (size_t i = 0; i < heldObjectDatas.size(); ++i)
        if (!heldObjectDatas[i].IgnoreBuiltInDragInput)
            heldObjectDatas[i].Drag(way, deltaDragMouse, unconstrainedMousePosition);
}

void PlayerInput::OnGrabMoveable(DragBase* dragBase) {
    if (dragBase && !IsDragObjectHeld(dragBase)) heldObjectDatas.push_back({dragBase});
    UpdateHeldKinds();
}

void PlayerInput::OnDropMoveable(DragBase* dragBase) {
    std::erase_if(heldObjectDatas, [&](const HeldObjectData& held) { return held.DragObject == dragBase; });
    UpdateHeldKinds();
}

void PlayerInput::UpdateHeldKinds() {
    const auto isPickUp = [](const HeldObjectData& held) {
        return dynamic_cast<Moveable_PickUp*>(held.DragObject.get());
    };
    pickUpIsHeld = std::ranges::any_of(heldObjectDatas, isPickUp);
    draggableIsHeld = !std::ranges::all_of(heldObjectDatas, isPickUp);
}

const HeldObjectData* PlayerInput::GetHeldObjectData(const DragBase* dragBase) const {
    if (!dragBase) return nullptr;
    return firstWith(heldObjectDatas, dragBase, &HeldObjectData::DragObject);
}

Vector3 PlayerInput::GetDragForce(const DragBase* dragBase) const {
    const HeldObjectData* held = GetHeldObjectData(dragBase);
    return held ? held->DragForce : Vector3(0);
}

float PlayerInput::GetDragMovementSlowDown() const {
    const DragBase* held = heldObjectDatas.empty() ? nullptr : heldObjectDatas.front().DragObject;
    return held ? 1 - held->playerMovementReductionFactor : 1;
}

void PlayerInput::LetGo() {
    for (const HeldObjectData& held : std::exchange(heldObjectDatas, {}))
        if (held.DragObject) held.DragObject->LetGo();
}

}
