/*
 * Checks where draggable objects are on their tracks, switches track regions and moves objects
 * along a track. A check answers at once, while ActionTrackSet starts a movement that the object
 * itself carries on, and can be run again until it is over. A missing object or region is no
 * error: checks then give false and changes do nothing.
 */
#include "vekworks/actions/TrackActions.h"

#include <cmath>

#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"

namespace Vek {

bool ActionMoveableCheck::CheckCondition() {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->IsDragObjectHeld(runtimeDragObject);
}

// ---- Checks

std::shared_ptr<ActionTrackCheck> ActionTrackCheck::CreateNew(Moveable_Drag* dragObject, int trackRegionID) {
    auto made = std::make_shared<ActionTrackCheck>();
    made->method = TrackCheckMethod::WithinTrackRegion;
    made->dragObject = dragObject;
    made->snapID = trackRegionID;
    return made;
}

bool ActionTrackCheck::CheckCondition() {
    const Moveable_Drag* asked = runtimeDragObject;
    // Without a runtimeDragTrack, any track will do. With one, an object that is on another track
    // or on none fails the check.
    if (!asked || (runtimeDragTrack && runtimeDragTrack != asked->track)) return false;
    if (method == TrackCheckMethod::WithinTrackRegion)
        return asked->track && asked->track->IsWithinTrackRegion(asked->trackValue, snapID);
    const float position = asked->GetPositionAlong();
    // With checkPosition 0.5 and errorMargin 0.05, position 0.53 is 0.03 away and counts as equal,
    // while 0.58 is 0.08 away and counts as unequal. LessThan and MoreThan ignore the margin.
    const float distance = std::abs(position - checkPosition);
    switch (condition) {  // on purpose, a position exactly at the margin is neither equal nor unequal
        case IntCondition::EqualTo:
            // The second test lets an exact match count even when errorMargin is 0.
            return distance < errorMargin || distance == 0;
        case IntCondition::NotEqualTo:
            return distance > errorMargin;
        case IntCondition::LessThan:
            return position < checkPosition;
        case IntCondition::MoreThan:
            return position > checkPosition;
    }
    return false;
}

// ---- Changes

float ActionTrackRegion::Run() {
    DragTrack* changed = AssignFile(trackConstantID, track.get());
    // Both the track and the region can be null, for instance if no region has this id; then
    // nothing changes.
    if (TrackSnapData* region = changed ? changed->GetSnapData(trackRegionID) : nullptr)
        region->setIsEnabled(enable);
    return 0;
}

std::shared_ptr<ActionTrackSet> ActionTrackSet::CreateNew(Moveable_Drag* dragObject, float newTrackPosition,
                                                          float movementSpeed, bool removePlayerControl,
                                                          bool stopUponCollision, int collisionLayer,
                                                          bool waitUntilFinish) {
    auto made = std::make_shared<ActionTrackSet>();
    made->dragObject = dragObject;
    made->positionAlong = newTrackPosition;
    made->speed = movementSpeed;
    // A speed of 0 or less means a jump to the position, and Run doesn't wait for it.
    made->isInstant = movementSpeed <= 0;
    made->removePlayerControl = removePlayerControl;
    made->stopOnCollide = stopUponCollision;
    made->layerMask = collisionLayer;
    made->willWait = waitUntilFinish;
    return made;
}

float ActionTrackSet::Run() {
    Moveable_Drag* moved = runtimeDragObject;
    if (!moved) return Done();
    // Later runs only wait. This must come before the lines below, or each run would start the
    // movement anew.
    if (isRunning) return moved->IsAutoMoving(false) ? Again() : Done();
    // The track is changed first, so that the movement takes place on the new one.
    if (DragTrack* other = AssignFile(newTrackConstantID, newTrack.get())) moved->SnapToTrack(other, positionAlong);
    // An instant move passes speed 0 and no layers, so stopOnCollide has no effect on it.
    moved->AutoMoveAlongTrack(positionAlong, isInstant ? 0 : speed, removePlayerControl,
                              stopOnCollide && !isInstant ? uint32_t(layerMask) : 0);
    // With willWait set, speed 200 waits for the end, but a speed of 0 or less finishes at once.
    return willWait && !isInstant && speed > 0 ? Again() : Done();
}

Ongoing ActionTrackSet::GoesOn() const {
    // Pairs the object with a test for whether it still moves and a way to stop it, regardless of
    // willWait.
    return {runtimeDragObject.get(), [](const Moveable_Drag& one) { return one.IsAutoMoving(); },
            [](Moveable_Drag& one) { one.StopAutoMove(); }};
}

}
