// Movement of a draggable object along its track. The object has a speed along the track, and each physics step
// moves it accordingly. If it has a rigid body, collisions can stop it, so its actual position is measured
// afterwards.
#include "engine/bodies/Bodies.h"
#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/moveable/Moveable_Drag.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;
using Engine::Time::physicsStep;

namespace {

constexpr float friction = 4;          // for objects without a rigid body, per second
constexpr float littleWay = 0.001f;    // in metres; an automatic move ends this close to its target
constexpr float smallestPart = 1e-4f;  // fraction of a track; on a long one, smaller steps can't be measured
constexpr int longestStandstill = 15;  // in physics steps; a move that is blocked for longer ends

/// Clamps the position, which includes full turns, to what the track allows.
float limit(const DragTrack& track, float position) {
    if (!track.Loops()) return Engine::clamp01(position);
    // With a last revolution of 3, a position of 3.4 becomes 3. A loop without such a limit can go
    // on in both directions.
    return track.LastRevolution() ? std::clamp(position, 0.0f, float(track.LastRevolution())) : position;
}

/// The share of a speed that this drag leaves over in a physics step.
float left(float drag) {
    // A drag of 4 with steps of 0.02 s leaves 0.92. The lower bound keeps a very high drag from
    // giving 0 or less, because GoTo divides by this.
    return std::max(1 - drag * physicsStep, 0.01f);
}

Vector3 turnBetween(Quaternion from, Quaternion to) {
    Quaternion turn = to * glm::inverse(from);
    // A quaternion and its negative are the same rotation. A negative w means more than half a
    // turn, so flipping it gives the short way: 270 degrees become 90 the other way.
    if (turn.w < 0) turn = -turn;
    const Vector3 axis(turn.x, turn.y, turn.z);  // glm::axis knows no direction for the small turns near a target
    const float length = glm::length(axis);
    return length > 0 ? axis / length * glm::degrees(2 * std::atan2(length, turn.w)) : Vector3(0);
}

}

// ---- Positions

DragTrack::Place Moveable_Drag::TrackPlace() const {
    // Undoes PlaceAt: the kept rotation comes off first, because the kept offset is relative to
    // the track's rotation and needs that to be turned into world space.
    const Quaternion rotation = transform().rotation() * glm::inverse(kept.rotation);
    return {transform().position() - rotation * kept.position, rotation};
}

DragTrack::Place Moveable_Drag::PlaceAt(float proportion) const {
    const DragTrack::Place place = track->PlaceAlong(proportion, *this);
    return {place.position + place.rotation * kept.position, place.rotation * kept.rotation};
}

Vector3 Moveable_Drag::GrabbedPointAt(float proportion) const {
    const DragTrack::Place place = PlaceAt(proportion);
    // With a stationary icon, the rotation at the current value is used for each proportion, so
    // turning adds nothing to the way of the grabbed point.
    const Quaternion turn = track->IconIsStationary() ? PlaceAt(trackValue).rotation : place.rotation;
    return place.position + turn * grabPositionRelative;
}

Vector3 Moveable_Drag::GrabbedWay() const {
    constexpr float little = 0.001f;
    // The result is in metres per whole track: if the point moves 0.004 m between the two samples,
    // which are 0.002 apart, it is 2 m long.
    return (GrabbedPointAt(trackValue + little) - GrabbedPointAt(trackValue - little)) / (2 * little);
}

Engine::Bounds Moveable_Drag::Extent() const {
    Engine::Bounds whole{transform().position(), transform().position()};
    bool isFirst = true;
    for (const Engine::Collider3D* one : object().getAllBelow<Engine::Collider3D>()) {
        if (one->trigger) continue;
        const Engine::Bounds bounds = one->bounds();
        // The first collider replaces the starting point instead of extending it, since the
        // object's origin may lie outside its colliders. Without any solid collider, an empty box
        // at the origin remains.
        whole.lowest = isFirst ? bounds.lowest : glm::min(whole.lowest, bounds.lowest);
        whole.highest = isFirst ? bounds.highest : glm::max(whole.highest, bounds.highest);
        isFirst = false;
    }
    return whole;
}

float Moveable_Drag::ColliderWidth() const {
    // Measured once and then kept, as long as the width is above 0.
    if (colliderWidth <= 0) {
        const Vector3 size = Extent().size();
        colliderWidth = std::min({size.x, size.y, size.z});
    }
    return colliderWidth;
}

float Moveable_Drag::Reach() const {
    const Engine::Bounds extent = Extent();
    // This is the radius of a sphere around the object's origin that encloses the whole box.
    return glm::distance(transform().position(), extent.centre()) + glm::length(extent.size()) / 2;
}

Vector3 Moveable_Drag::MiddleAt(float proportion) const {
    const DragTrack::Place place = PlaceAt(proportion);
    return place.position +
           place.rotation * (glm::inverse(transform().rotation()) * (Extent().centre() - transform().position()));
}

float Moveable_Drag::GetPositionAlong() const {
    return track && track->LastRevolution() ? trackValue + float(revolutions) : trackValue;
}

float Moveable_Drag::WayTo(float position) const {
    // With limited turns, 0.5 and 1.5 are different places, so the way isn't shortened.
    if (track->LastRevolution()) return limit(*track, position) - GetPositionAlong();
    const float way = position - trackValue;
    // An endless loop takes the shorter way round: from 0.9 to 0.1 the difference of -0.8 becomes
    // 0.2, forwards through the start.
    return track->Loops() ? way - std::round(way) : Engine::clamp01(position) - trackValue;
}

// ---- On and off

void Moveable_Drag::onCreated() {
    if (dragMode != DragMode::LockToTrack || !track) return;
    trackValue = setOnStart ? Engine::clamp01(trackValueOnStart) : track->GetDecimalAlong(*this);
    const DragTrack::Place place = track->PlaceAlong(trackValue, *this);
    const Quaternion back = glm::inverse(place.rotation);
    // The object's placement relative to the track is measured at trackValue, so that has to be
    // set first. PlaceAt adds it back at each point.
    kept.rotation = back * transform().rotation();
    if (retainOriginalTransform) kept.position = back * (transform().position() - place.position);
}

void Moveable_Drag::onStart() {
    if (dragMode == DragMode::LockToTrack && track && !isConnected)
        SnapToTrack(track, trackValue + float(revolutions));  // a save may have set its position already
}

/// Otherwise an action list that waits for the move would wait forever.
void Moveable_Drag::onDisabled() {
    DragBase::onDisabled();
    activeAutoMove.reset();
    speedAlong = 0;
}

void Moveable_Drag::SnapToTrack(DragTrack* newTrack, float positionAlong) {
    if (!newTrack) return;
    // Has to come before the track changes, because it places the object by means of the track it
    // is still on.
    StopAutoMove(false);
    if (track != newTrack) {
        if (track) track->OnDisconnect(*this);
        track = newTrack;
        // Measured against the new track, so that joining it doesn't turn the object.
        kept.rotation = glm::inverse(track->PlaceAlong(positionAlong, *this).rotation) * transform().rotation();
    }
    dragMode = DragMode::LockToTrack;
    if (Engine::RigidBody* body = Rigidbody()) body->useGravity = false;  // the track supports it
    PutAt(positionAlong);
    if (regionID >= 0) canCallSnapEvents = false;  // it was in the region before
    track->Connect(*this);
    // Keeps onStart from snapping it a second time.
    isConnected = true;
}

void Moveable_Drag::SnapToTrack(DragTrack* newTrack, int newRegionID) {
    if (newTrack) SnapToTrack(newTrack, newTrack->GetRegionPositionAlong(newRegionID));
}

Moveable_Drag::Position Moveable_Drag::PositionToKeep() const {
    // A move to a region isn't included: it starts again after loading, and the region's list runs when it arrives.
    const bool isTaken = track && activeAutoMove && activeAutoMove->snapID < 0;
    // An object saved at 0.2 on its way to 0.8 is stored as being at 0.8.
    return isTaken ? After(WayTo(activeAutoMove->target)) : Position{trackValue, revolutions};
}

void Moveable_Drag::RestorePosition(float value, int turns) {
    if (!track) return;
    PutAt(value + float(turns));
    canCallSnapEvents = snappedTo < 0;  // otherwise it was held or moving to its region
}

void Moveable_Drag::PutAt(float position) {
    // Put adds to the current position, so starting from 0 makes its argument absolute.
    trackValue = 0;
    revolutions = 0;
    Put(position);
    // Read back after Put, which may have limited the position. The next drag by cursor position
    // then starts from where the object really is.
    pointerAlong = trackValue + float(revolutions);
    speedAlong = 0;
    GoTo(PlaceAt(trackValue), true);
    // Doesn't run the region's list.
    const TrackSnapData* region = track->RegionAt(trackValue);
    regionID = region ? region->id : -1;
    const bool hasSnapped = region && std::abs(region->GetDistanceFrom(trackValue)) < 0.001f;
    snappedTo = hasSnapped ? region->id : -1;
    snappedAt = trackValue;
}

// ---- Moving

Moveable_Drag::Position Moveable_Drag::After(float way) const {
    // At 0.9 in turn 1, a way of 0.3 leads to 2.2, that is 0.2 in turn 2. On a track with ends the
    // turns stay 0, so the value itself can reach 1.
    const float position = limit(*track, trackValue + float(revolutions) + way);
    const int turns = track->Loops() ? int(std::floor(position)) : 0;
    return {position - float(turns), turns};
}

void Moveable_Drag::Put(float way) {
    const Position next = After(way);
    trackValue = next.value;
    revolutions = next.turns;
}

// Measures where the last step really took the object, reacts to that, then sets the speed for the
// next step and drives. Here speedBefore is the speed that was asked for, while speedAlong becomes
// the one achieved.
void Moveable_Drag::UpdateOnTrack() {
    const float speedBefore = speedAlong;
    float way = track->GetDecimalAlong(*this) - trackValue;
    // Going from 0.98 to 0.02 measures as -0.96 and becomes 0.04. This holds only for steps of
    // less than half a turn.
    if (track->Loops()) way -= std::round(way);
    // Tiny differences count as standing still, so they don't add up or set off the interaction
    // for moving.
    if (std::abs(way) < 1e-5f) way = 0;
    Put(way);
    speedAlong = way / physicsStep;
    const float metres = std::abs(speedAlong) * track->Length();
    Slide(metres);
    // Drive set the flag in the step before. The way must not be 0, so the sound plays on arrival
    // but not while the object keeps pressing against the end.
    if (std::exchange(hasHitEnd, false) && way != 0) {
        const bool isLower = speedBefore < 0;
        if (isLower || !onlyPlayLowerCollisionSound) PlayCollideSound(metres);
        // A free object bounces: arriving at 0.5 with a bounce of 0.4, it goes back at 0.2.
        speedAlong = IsHeld() || activeAutoMove ? 0 : -speedBefore * track->colliderMaterial.bounce;
    }
    if (snappedTo >= 0 && std::abs(trackValue - snappedAt) > 0.005f) snappedTo = -1;
    if (IsHeld() && !isMoveTold && way != 0) {
        // Set before the call, so that later steps don't run the interaction again.
        isMoveTold = true;
        RunInteraction(interactionOnMove, actionListAssetOnMove, moveParameterID);
    }
    if (track) track->UpdateDraggable(*this);
    // The calls above can take the object off its track, so this is checked again before the track
    // is used.
    if (!track || dragMode != DragMode::LockToTrack) return;
    if (activeAutoMove) {
        UpdateAutoMove(speedBefore);
    } else {
        const float drag = UsesRigidbody() ? Rigidbody()->drag : IsHeld() ? heldDrag : friction;
        speedAlong *= left(drag);
        if (applyGravity && !IsHeld()) Fall();
    }
    Drive();
}

void Moveable_Drag::DragOnTrack(Vector3 force, Vector2 mousePosition) {
    if (!track || activeAutoMove) return;
    const float length = glm::length(GrabbedWay());
    // The length converts metres into parts of the track: 2 m/s on a way of 4 m is 0.5 per second.
    // A point that hardly moves, such as one on a hinge's axis, gives no usable conversion.
    if (length < 0.0001f) return;
    if (track->dragMovementCalculation == DragMovementCalculation::CursorPosition) {
        FollowPointer(mousePosition, MaxSpeed() / length);
    } else {
        const float pull = std::clamp(track->GetForceDotProduct(force, *this) * speedFactor, -maxSpeed, maxSpeed);
        speedAlong += pull / Mass() / length * physicsStep;
    }
    if (dragTrackDirection == DragTrackDirection::ForwardOnly) speedAlong = std::max(speedAlong, 0.0f);
    if (dragTrackDirection == DragTrackDirection::BackwardOnly) speedAlong = std::min(speedAlong, 0.0f);
    // Drive aims from trackValue and not from where the object is now, so calling it again in the
    // same step replaces the earlier target instead of adding to it.
    Drive();
}

/// If the pointer goes beyond the last turn, only the part of a turn counts that must be undone to turn back.
void Moveable_Drag::FollowPointer(Vector2 mousePosition, float fastest) {
    const float turns = track->Loops() ? std::floor(pointerAlong) : 0;
    pointerAlong = turns + track->GetScreenPointProportionAlong(mousePosition, pointerAlong - turns, *this);
    const float reached = limit(*track, pointerAlong), beyond = pointerAlong - reached;
    // With a limit of 3 turns, a pointer at 4.3 is kept as 3.3, so turning back by 0.3 is enough
    // to move the object again.
    pointerAlong = reached + beyond - std::trunc(beyond);
    const float way = reached - trackValue - float(revolutions);
    // This speed would reach the pointer in a single step, unless the limit cuts it.
    speedAlong = std::clamp(way / physicsStep, -fastest, fastest);
}

void Moveable_Drag::Fall() {
    constexpr float little = 0.001f;
    const Vector3 way = (MiddleAt(trackValue + little) - MiddleAt(trackValue - little)) / (2 * little);
    // One division by the length gives gravity's share along the way, the other converts metres
    // into parts of the track. On a 2 m track straight down, 9.81 m/s² becomes about 4.9 per
    // second squared. The way is that of the colliders' middle, so an object that turns about its
    // origin can still swing.
    if (const float length = glm::length(way); length > 0.0001f)
        speedAlong += glm::dot(Engine::Bodies::gravity, way) / (length * length) * physicsStep;
}

/// Moves the object to where this step should take it. Collisions may prevent that.
void Moveable_Drag::Drive() {
    const float position = trackValue + float(revolutions), next = position + speedAlong * physicsStep;
    const float reached = limit(*track, next);
    // UpdateOnTrack handles the hit in the next step, when it is known how far the object got.
    hasHitEnd = reached != next;
    // Subtracting the position takes the full turns out again, as PlaceAt expects a value near the
    // range from 0 to 1.
    GoTo(PlaceAt(trackValue + reached - position), false);
}

void Moveable_Drag::GoTo(const DragTrack::Place& place, bool atOnce) {
    Engine::RigidBody* body = UsesRigidbody() ? Rigidbody() : nullptr;
    if (atOnce || !body) {
        transform().setPosition(place.position);
        transform().setRotation(place.rotation);
        // Otherwise the body would carry on from the new place with its old speed.
        if (body) body->velocity = body->angularVelocity = Vector3(0);
        return;
    }
    const Quaternion now = transform().rotation();
    // The velocity is worked out for the centre of mass, so the target must be where that centre
    // ends up, which differs from the object's origin when the object turns.
    const Vector3 centre = body->centreOfMass();
    const Vector3 offset = glm::inverse(now) * (centre - transform().position());
    // Drag already counts in speedAlong.
    body->velocity = (place.position + place.rotation * offset - centre) / (physicsStep * left(body->drag));
    // Dividing by the share that drag leaves makes up for it in advance: if 0.9 is left, a turn of
    // 90 degrees per second is requested as 100.
    body->angularVelocity = turnBetween(now, place.rotation) / (physicsStep * left(body->angularDrag));
}

// ---- Automatic movement

void Moveable_Drag::AutoMoveAlongTrack(float positionAlong, float speed, bool removePlayerControl,
                                       uint32_t layerMask, int snapID) {
    if (dragMode != DragMode::LockToTrack || !track) {
        VekDebug::LogWarning(
            "Cannot move " + object().name() + " along a track, because no track has been assigned to it", this);
        return;
    }
    // A negative speed cancels a running move where it is, while a speed of 0 below completes the
    // new one at once.
    if (speed < 0) return StopAutoMove(false);
    if (removePlayerControl && IsHeld()) LetGo(true);
    activeAutoMove = {positionAlong, speed, layerMask, snapID};
    if (speed == 0) EndAutoMove(true);
}

bool Moveable_Drag::IsAutoMoving(bool beAccurate) const {
    // Unless accuracy is asked for, the last centimetre no longer counts as moving.
    return activeAutoMove && track &&
           (beAccurate || std::abs(WayTo(activeAutoMove->target)) * track->Length() > 10 * littleWay);
}

void Moveable_Drag::StopAutoMove(bool snapToTarget) {
    if (!activeAutoMove || !track) return;
    // Copied out and cleared in one go, since Finish still needs the target and the layers.
    const AutoMove move = *std::exchange(activeAutoMove, std::nullopt);
    if (snapToTarget) Finish(move);
    pointerAlong = trackValue + float(revolutions);
    speedAlong = 0;
    GoTo(PlaceAt(trackValue), true);
}

/// Completes the move instantly, but stops where it would have been blocked.
void Moveable_Drag::Finish(const AutoMove& move) {
    const float length = track->Length();
    // Each step is as long as one physics step of the real move, but at least 0.002 of the track,
    // so that a slow move takes no more than about 500 checks for one length.
    const float step = std::max(SpeedOf(move.speed) * physicsStep / length, 0.002f);
    for (float way = WayTo(move.target); move.layerMask && std::abs(way) * length > littleWay;
         way = WayTo(move.target)) {
        if (IsBlocked(move, way)) return;
        Put(std::clamp(way, -step, step));
        // IsBlocked looks ahead from the object's current extent, so the object has to be moved
        // along before the next check.
        GoTo(PlaceAt(trackValue), true);
    }
    Put(WayTo(move.target));
}

void Moveable_Drag::UpdateAutoMove(float speedBefore) {
    AutoMove& move = *activeAutoMove;
    const float way = WayTo(move.target), length = track->Length();
    // On a 100 m track, 1 mm is only 0.00001 of the length, so the second test ends the move at 1
    // cm instead.
    if (std::abs(way) * length < littleWay || std::abs(way) < smallestPart) return EndAutoMove(true);
    // Less than a twentieth of the requested speed was achieved, so something is in the way. The
    // first step, with no speed requested yet, doesn't count.
    const bool standsStill = speedBefore != 0 && std::abs(speedAlong) < std::abs(speedBefore) / 20;
    move.stuckSteps = standsStill ? move.stuckSteps + 1 : 0;
    if (move.stuckSteps > longestStandstill || IsBlocked(move, way)) return EndAutoMove(false);
    const float fastest = SpeedOf(move.speed) / length;
    // With steps of 0.02 s, each one covers at most 0.24 of what remains, so it approaches the
    // target without overshooting.
    speedAlong = std::clamp(way * 12, -fastest, fastest);  // slows down near the target
}

bool Moveable_Drag::IsBlocked(const AutoMove& move, float way) const {
    if (!move.layerMask) return false;
    const Engine::Bounds extent = Extent();
    const Vector3 ahead = MiddleAt(trackValue + std::copysign(0.001f, way)) - extent.centre();
    // If the middle stays in place there is no direction to look in, and a zero vector can't be
    // normalised.
    if (glm::length(ahead) < 1e-6f) return false;
    const Vector3 direction = glm::normalize(ahead);
    // The first part is how far the box extends from its centre in this direction, the second how
    // far one step goes.
    const float reach = glm::dot(extent.size() / 2.0f, glm::abs(direction)) + SpeedOf(move.speed) * physicsStep;
    for (const Engine::Bodies::Hit& hit : Engine::Bodies::allOnRay(extent.centre(), direction, reach,
                                                                   move.layerMask, Engine::Bodies::Triggers::Pass))
        if (hit.shape->object().getAbove<Moveable_Drag>() != this && hit.shape != maxCollider &&
            hit.shape != minCollider)
            return true;
    return false;
}

void Moveable_Drag::EndAutoMove(bool hasArrived) {
    // Read first, because StopAutoMove clears the move.
    const int snapID = activeAutoMove->snapID;
    StopAutoMove(hasArrived);
    if (snapID < 0) return;
    // Recorded even for a blocked move. UpdateOnTrack forgets it when the object has moved on by
    // more than 0.005 of the track.
    snappedTo = snapID;
    snappedAt = trackValue;
    TrackSnapData* region = hasArrived ? track->GetSnapData(snapID) : nullptr;
    // The flag is used up only if the object arrived at an existing region, and then the event and
    // the cutscene run once.
    if (!region || !std::exchange(canCallSnapEvents, false)) return;
    EventManager::Call_OnDraggableSnap(this, track.get(), region);
    region->RunSnapCutscene(track->actionListSource);
}

}
