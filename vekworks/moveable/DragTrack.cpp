/*
 * Holds what the track shapes share: finding the position under the pointer, reacting to regions,
 * and setting up the ends. The shapes supply the geometry through virtual methods, while the state
 * of an object, such as its trackValue and regionID, lives in the Moveable_Drag that is passed in.
 * UpdateDraggable checks sounds, then snapping, then connections, in which the object may leave
 * the track. Connect has to make the end colliders before it limits collisions, because the second
 * step refers to them.
 */
#include "vekworks/moveable/DragTrack.h"

#include "engine/bodies/Bodies.h"
#include "engine/picture/Camera.h"
#include "engine/scene/SceneReader.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/moveable/Moveable_Drag.h"
#include "vekworks/options/Options.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

DragTrack::Place DragTrack::PlaceAlong(float /*proportion*/, const Moveable_Drag& /*draggable*/) const {
    return {transform().position(), transform().rotation()};
}

Vector3 DragTrack::DirectionAt(float proportion) const {
    constexpr float little = 0.001f;
    // Samples on both sides, 0.002 of the track apart. At the ends one sample lies outside 0 to 1,
    // so GetGizmoPosition has to accept such values. A track without length gives a zero vector.
    const Vector3 way = GetGizmoPosition(proportion + little) - GetGizmoPosition(proportion - little);
    const float length = glm::length(way);
    return length > 0 ? way / length : Vector3(0);
}

// ---- Dragging

float DragTrack::GetForceDotProduct(Vector3 force, const Moveable_Drag& draggable) const {
    const Vector3 way = draggable.GrabbedWay();
    const float length = glm::length(way);
    // Only the direction of the grabbed way counts: a force of (3, 4, 0) and a way of (2, 0, 0)
    // give 3. A way too short to have a clear direction gives 0.
    return length > 0.0001f ? glm::dot(force, way / length) : 0;
}

float DragTrack::GetScreenPointProportionAlong(Vector2 point, float near, const Moveable_Drag& draggable) const {
    const auto distance = [&](float proportion) {
        return ScreenDistance(draggable.GrabbedPointAt(proportion), point);
    };
    // Limits the search, so that the object doesn't jump to the other end or the opposite side.
    const float reach = Loops() || preventEndToEndJumping ? 0.25f : 1;
    // On a loop the range may cross the joint: near 0.9 it runs from 0.65 to 1.15. The result can
    // then be below 0 or above 1, and the caller has to allow for that.
    const float from = Loops() ? near - reach : std::max(near - reach, 0.0f);
    const float to = Loops() ? near + reach : std::min(near + reach, 1.0f);
    constexpr int parts = 32;
    // Starting from `near` and accepting only shorter distances keeps the object still when
    // nothing is better. Without a camera all distances are 0, so `near` itself is returned.
    float best = near, shortest = distance(near);
    for (int i = 0; i <= parts; ++i) {
        const float proportion = Engine::lerp(from, to, float(i) / parts);
        if (const float way = distance(proportion); way < shortest) {
            shortest = way;
            best = proportion;
        }
    }
    // Refines the best of the 33 samples by trying both sides and halving the step. This only
    // improves the minimum that the samples found; it doesn't look for another one.
    for (float step = (to - from) / parts / 2; step > 1e-5f; step /= 2)
        for (const float proportion : {best - step, best + step})
            if (proportion >= from && proportion <= to)
                if (const float way = distance(proportion); way < shortest) {
                    shortest = way;
                    best = proportion;
                }
    return best;
}

float DragTrack::ScreenDistance(Vector3 place, Vector2 point) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    // Divides both directions by the height, so the result doesn't depend on the resolution: 108
    // pixels on a screen 1080 high are 0.1.
    return camera ? glm::distance(Vector2(camera->worldToScreen(place)), point) / float(VekScreen::height()) : 0;
}

float DragTrack::GetMinDistanceToScreenPoint(Vector2 point) const {
    constexpr int parts = 32;
    float shortest = std::numeric_limits<float>::infinity();
    // Measures 33 points, both ends included, so the result is approximate between them.
    for (int i = 0; i <= parts; ++i)
        shortest = std::min(shortest, ScreenDistance(GetGizmoPosition(float(i) / parts), point));
    return shortest;
}

// ---- Regions

TrackSnapData* DragTrack::GetSnapData(int regionID) {
    return firstWith(allTrackSnapData, regionID, &TrackSnapData::id);
}

// An unknown ID is reported and gives 0, which is also a valid position. Use GetSnapData to tell
// the two apart.
float DragTrack::GetRegionPositionAlong(int regionID) const {
    if (const TrackSnapData* region = GetSnapData(regionID)) return region->positionAlong;
    VekDebug::LogWarning(
        "Could not find snap point with ID " + std::to_string(regionID) + " on Track " + object().name(),
        const_cast<DragTrack*>(this));
    return 0;
}

bool DragTrack::IsWithinTrackRegion(float trackValue, int regionID) const {
    const TrackSnapData* region = GetSnapData(regionID);
    return region && region->IsWithinRegion(trackValue);
}

// Where regions overlap, the first in the list wins. The pointer leads into allTrackSnapData and
// must not be kept while that list changes.
const TrackSnapData* DragTrack::RegionAt(float trackValue) const {
    const auto found = std::ranges::find_if(
        allTrackSnapData, [&](const TrackSnapData& one) { return one.IsWithinRegion(trackValue); });
    return found == allTrackSnapData.end() ? nullptr : &*found;
}

void DragTrack::UpdateDraggable(Moveable_Drag& draggable) {
    DoRegionAudioCheck(draggable);
    if (!onlySnapOnPlayerRelease) DoSnapCheck(draggable);
    DoConnectionCheck(draggable);
}

void DragTrack::OnLetGo(Moveable_Drag& draggable) {
    DoSnapCheck(draggable);
}

void DragTrack::DoRegionAudioCheck(Moveable_Drag& draggable) const {
    // The object keeps its region until it leaves it, so entering an overlapping one meanwhile
    // changes nothing and plays no sound.
    if (draggable.regionID >= 0 && IsWithinTrackRegion(draggable.trackValue, draggable.regionID)) return;
    const TrackSnapData* region = RegionAt(draggable.trackValue);
    // Remembered even if the region has no sound, so that each entry is handled once; -1 stands
    // for no region.
    draggable.regionID = region ? region->id : -1;
    if (region && region->soundOnEnter)
        Engine::AudioSource::playAtPoint(region->soundOnEnter, region->GetWorldPosition(*this),
                                         Options::GetSFXVolume());
}

void DragTrack::DoSnapCheck(Moveable_Drag& draggable) const {
    // The held state must already be cleared when OnLetGo comes here, or releasing the object
    // wouldn't snap it.
    if (doSnapping && !draggable.IsHeld() && !draggable.IsAutoMoving()) SnapToNearest(draggable);
}

void DragTrack::SnapToNearest(Moveable_Drag& draggable) const {
    const float value = draggable.trackValue;
    const TrackSnapData* nearest = nullptr;
    for (const TrackSnapData& region : allTrackSnapData)
        if (region.IsWithinRegion(value) &&
            (!nearest || region.GetDistanceFrom(value) < nearest->GetDistanceFrom(value)))
            nearest = &region;
    // UpdateDraggable can come here in each physics step, so a region that the object has already
    // snapped to must not start another move.
    if (nearest && !draggable.HasSnappedTo(*nearest)) nearest->MoveTo(draggable, snapSpeed);
}

/// Objects only change tracks while the player drags them.
void DragTrack::DoConnectionCheck(Moveable_Drag& draggable) const {
    const PlayerInput* input = KickStarter::playerInput();
    if (!TypeSupportsSnapConnections() || !input || !draggable.IsHeld()) return;
    const float value = draggable.trackValue;
    for (const TrackSnapData& region : allTrackSnapData) {
        if (!region.IsWithinRegion(value) || std::abs(region.GetDistanceFrom(value)) > 0.01f) continue;
        region.EvaluateConnectionPoints(*this, draggable, input->GetDragForce(&draggable));
        // The object is on another track now, so `value` and the remaining regions no longer apply
        // to it.
        if (draggable.track != this) return;
    }
}

// ---- Track ends

void DragTrack::Connect(Moveable_Drag& draggable) {
    // Without a rigidbody the object gets neither end colliders nor changed collisions.
    if (!draggable.UsesRigidbody()) return;
    AssignColliders(draggable);
    LimitCollisions(draggable);
}

void DragTrack::OnDisconnect(Moveable_Drag& draggable) {
    for (Engine::Ref<Engine::Collider3D>* end : {&draggable.maxCollider, &draggable.minCollider}) {
        // Destroys the whole object that AssignColliders copied, not just its collider.
        if (*end) Engine::destroy(&(*end)->object());
        *end = nullptr;
    }
}

void DragTrack::AssignColliders(Moveable_Drag& draggable) {
    // Removes the previous ends first, so connecting twice doesn't leave a second pair in the
    // scene.
    OnDisconnect(draggable);
    const Engine::Template* original = UsesEndColliders() ? Resource::DragCollider() : nullptr;
    if (!original) return;
    const auto make = [&](const char* name, float end, float outwards) -> Engine::Collider3D* {
        Engine::SceneObject& made = Engine::SceneObject::copy(original->object());
        const Vector3 direction = DirectionAt(end) * outwards;
        made.setName(draggable.object().name() + name);
        // Moves each end away from the track by the object's reach. On a straight track of 2
        // metres with a reach of 0.5, the ends sit at 2.5 and -0.5 metres.
        made.transform().setPosition(draggable.PlaceAt(end).position + direction * draggable.Reach());
        // The quarter turn about x lays the copy's z axis along the track's y axis, which is the
        // way a straight track runs.
        made.transform().setRotation(transform().rotation() *
                                     glm::angleAxis(glm::radians(90.0f), Vector3(1, 0, 0)));
        made.setParent(&object());
        auto* collider = made.get<Engine::Collider3D>();
        if (!collider) return nullptr;
        collider->friction = colliderMaterial.friction;
        collider->bounce = colliderMaterial.bounce;
        return collider;
    };
    draggable.maxCollider = make("_UpperLimit", 1, 1);
    draggable.minCollider = make("_LowerLimit", 0, -1);
}

/// A track's end colliders only affect its own object. On the track, the object only collides with what can be
/// pushed away.
void DragTrack::LimitCollisions(Moveable_Drag& draggable) const {
    const auto isOwn = [&](const Engine::Collider3D& one) {
        return one.object().getAbove<Moveable_Drag>() == &draggable;
    };
    // The pairs are set once, from the colliders that exist now. One that is added later isn't
    // covered until Connect runs again.
    const std::vector<Engine::Collider3D*> all = Engine::Scenes::findAll<Engine::Collider3D>();
    for (Engine::Collider3D* one : all) {
        if (one->trigger) continue;
        if (!isOwn(*one)) {
            // The end colliders belong to the track and usually come through here themselves, so
            // each must be kept from ignoring itself.
            for (Engine::Collider3D* end : {draggable.maxCollider.get(), draggable.minCollider.get()})
                if (end && end != one) end->ignore(*one);
            continue;
        }
        for (Engine::Collider3D* other : all) {
            // Skipping the two ends leaves them solid for this object, which is what stops it
            // there.
            if (other->trigger || isOwn(*other) || other == draggable.maxCollider || other == draggable.minCollider)
                continue;
            // Without the test for a player, a scene that has none would compare null with null
            // and treat every collider as the player's.
            const bool isPlayer =
                KickStarter::player() && other->object().getAbove<Player>() == KickStarter::player();
            // The first case that fits decides. Whatever is neither the player nor draggable is
            // ignored if it has no body, so the object passes through fixed scenery.
            if (isPlayer)
                one->ignore(*other, draggable.ignorePlayerCollider);
            else if (other->object().getAbove<DragBase>())
                one->ignore(*other, draggable.ignoreMoveableRigidbodies);
            else
                one->ignore(*other, !other->body());
        }
    }
}

}
