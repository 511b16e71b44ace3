/*
 * Turns pointer or touch movement into a force on a held object, once for each physics step, and
 * decides when the object has to be let go. Both parts go by the same touch index, so a drag and
 * its release follow one finger.
 */
#include "vekworks/moveable/HeldObjectData.h"

#include "engine/frame/Time.h"
#include "engine/picture/Camera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void HeldObjectData::Drag(Vector3 deltaCamera, Vector2 deltaInput, Vector2 inputPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    const PlayerInput* input = KickStarter::playerInput();
    if (!DragObject || !camera || !input) return;
    if (TouchIndex >= 0) {
        const float frameTime = Engine::Time::unscaledDelta();
        // The finger's movement is divided by the frame time to give pixels per second: 8 pixels
        // in 0.02 s become 400. A frame time of 0 counts as no movement.
        deltaInput = frameTime > 0 ? input->InputTouchDeltaPosition(TouchIndex) / frameTime : Vector2(0);
        inputPosition = input->InputTouchPosition(TouchIndex);
    } else if (DragObject->invertInput) {
        deltaInput = -deltaInput;
    }
    const Engine::Transform& view = camera->transform();
    DragForce = deltaInput.x * view.right() + deltaInput.y * view.up();
    constexpr float pixelsPerMetre = 100000;  // metres in one step count as this many pixels per second
    if (DragObject->playerMovementInfluence > 0)
        DragForce += deltaCamera * DragObject->playerMovementInfluence * pixelsPerMetre;
    // With a step of 0.02 s the divisor is 1; with 0.01 s it is 0.5, which doubles the force.
    DragForce /= Engine::Time::physicsStep * 50;  // the authored numbers are for 50 steps a second
    DragObject->ApplyDragForce(DragForce, inputPosition, DragObject->distanceToCamera);
}

bool HeldObjectData::IsStillHeld() const {
    const PlayerInput* input = KickStarter::playerInput();
    if (!DragObject || !DragObject->IsHeld() || !input) return false;
    // It may move a little farther away than where it can be grabbed.
    const float longest = KickStarter::settingsManager().moveableRaycastLength * 1.25f;
    if (!DragObject->IsOnScreen() || !DragObject->IsCloseToCamera(longest)) return false;
    if (IgnoreDragState) return true;
    // A finger is still down while there are more touches than its index, so index 1 needs at
    // least two.
    return TouchIndex < 0 ? input->GetDragState() == DragState::Moveable : input->InputTouchCount() > TouchIndex;
}

bool HeldObjectData::AttemptRelease(bool force) {
    if (!force && IsStillHeld()) return false;
    // The local copy is needed because DragObject goes away with the record during the call. No
    // member may be used after it.
    if (const Engine::Ref<DragBase> dropped = DragObject) dropped->LetGo();  // this removes the record
    return true;
}

}
