#pragma once
#include <optional>

#include "engine/picture/Renderer.h"
#include "vekworks/moveable/DragBase.h"
#include "vekworks/moveable/DragTrack.h"

namespace Engine {
class Collider3D;
}

namespace Vek {

class ActionList;
class ActionListAsset;

ENUMERATION(DragMode, LockToTrack, RotateOnly, MoveAlongPlane)
ENUMERATION(AlignDragMovement, AlignToCamera, AlignToPlane)
ENUMERATION(DragTrackDirection, NoRestriction, ForwardOnly, BackwardOnly)

/// An object that the player drags along a track, turns, or moves in a plane. With a RigidBody on the same object,
/// it collides with other bodies.
class Moveable_Drag : public DragBase {
public:
    COMPONENT(Moveable_Drag)

    FIELD(DragMode, dragMode, DragMode::LockToTrack);
    FIELD(bool, moveWithRigidbody, true);
    FIELD(float, simulatedMass, 1);  // used without a rigid body

    // For tracks
    FIELD(Engine::Ref<DragTrack>, track);
    FIELD(DragTrackDirection, dragTrackDirection, DragTrackDirection::NoRestriction);
    FIELD(bool, setOnStart, true);    // starts at trackValueOnStart, otherwise at the nearest point of the track
    FIELD(float, trackValueOnStart);  // 0 to 1
    FIELD(bool, retainOriginalTransform);  // keeps its initial offset from the track
    FIELD(bool, applyGravity);             // falls along the track when not held

    // For planes
    FIELD(AlignDragMovement, alignMovement, AlignDragMovement::AlignToCamera);
    FIELD(Engine::Ref<Engine::Transform>, plane);  // its up direction is perpendicular to the plane
    FIELD(bool, noGravityWhenHeld, true);
    FIELD(float, toruqeDamping, 10);  // how quickly it stops turning

    // Lists that run when it is first moved after being grabbed, and when it is dropped
    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);
    FIELD(Engine::Ref<ActionList>, interactionOnMove);
    FIELD(Engine::Ref<ActionList>, interactionOnDrop);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnMove);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnDrop);
    FIELD(int, moveParameterID, -1);  // parameter of the list that receives this object
    FIELD(int, dropParameterID, -1);

    float trackValue = 0;                                      // 0 to 1
    int revolutions = 0;                                       // full turns on a looping track
    int regionID = -1;                                         // the region of the track that it is in
    Engine::Ref<Engine::Collider3D> maxCollider, minCollider;  // at the ends of its track

    bool UsesRigidbody() const;
    float ColliderWidth() const;

    void Grab(Engine::Vector3 grabPosition) override;
    void LetGo(bool ignoreInteractions = false) override;
    void ApplyDragForce(Engine::Vector3 force, Engine::Vector2 mousePosition, float distance) override;
    void DrawGrabIcon() override;
    void _FixedUpdate() override;
    void onCreated() override;
    void onStart() override;
    void onDisabled() override;

    // ---- On a track (MoveableOnTrack.cpp)

    /// Includes full turns, if the track limits them.
    float GetPositionAlong() const;
    void SnapToTrack(DragTrack* newTrack, float positionAlong);
    void SnapToTrack(DragTrack* newTrack, int regionID);
    struct Position {
        float value;  // 0 to 1
        int turns;
    };
    /// The position for saving: the current one, or the target of an automatic move.
    Position PositionToKeep() const;
    void RestorePosition(float value, int turns);

    /// Moves to a position, in the same form as from GetPositionAlong. A speed of 0 is instant. Otherwise it moves
    /// until it arrives or is blocked by an object on one of the layers. With a region's ID, it snaps to that
    /// region at the end. A speed below 0 stops an automatic move.
    void AutoMoveAlongTrack(float positionAlong, float speed, bool removePlayerControl, uint32_t layerMask = 0,
                            int snapID = -1);
    void StopAutoMove(bool snapToTarget = true);
    /// Without `beAccurate`, false as soon as it is almost there.
    bool IsAutoMoving(bool beAccurate = true) const;
    bool HasSnappedTo(const TrackSnapData& region) const { return snappedTo == region.id; }

    /// Its place on the track, without the offset from it.
    DragTrack::Place TrackPlace() const;
    /// Where its object would be at this position.
    DragTrack::Place PlaceAt(float proportion) const;
    Engine::Vector3 GrabbedPointAt(float proportion) const;
    /// The path of the grabbed point from one end to the other, assuming that it is straight.
    Engine::Vector3 GrabbedWay() const;
    float Reach() const;  // from the object's position

private:
    struct AutoMove {
        float target, speed;
        uint32_t layerMask;
        int snapID;
        int stuckSteps = 0;
    };

    float Mass() const;
    void MoveFree(Engine::Vector2 mousePosition, float distance);
    void TurnFree(Engine::Vector3 force);
    Engine::Routine TellDrop();
    void RunInteraction(ActionList* list, ActionListAsset* asset, int parameterID);

    void UpdateOnTrack();
    void DragOnTrack(Engine::Vector3 force, Engine::Vector2 mousePosition);
    void FollowPointer(Engine::Vector2 mousePosition, float fastest);
    Position After(float way) const;
    void Put(float way);
    void PutAt(float position);
    float WayTo(float position) const;
    void Drive();
    void GoTo(const DragTrack::Place& place, bool atOnce);
    void Fall();
    void Finish(const AutoMove& move);
    void UpdateAutoMove(float speedBefore);
    bool IsBlocked(const AutoMove& move, float way) const;
    void EndAutoMove(bool hasArrived);
    Engine::Bounds Extent() const;
    Engine::Vector3 MiddleAt(float proportion) const;

    mutable float colliderWidth = 0;
    bool hadGravity = false;
    bool isMoveTold = true;                   // whether the list for moving has run since it was grabbed
    Engine::Vector3 turning{0};               // degrees per second around each axis
    Engine::Vector3 grabPositionRelative{0};  // in local space

    // For tracks
    bool isConnected = false;
    DragTrack::Place kept;   // offset from the track
    float speedAlong = 0;    // in track lengths per second
    float pointerAlong = 0;  // the position at the pointer, including full turns
    bool hasHitEnd = false;
    std::optional<AutoMove> activeAutoMove;
    int snappedTo = -1;  // region id, until it leaves that region
    float snappedAt = 0;
    bool canCallSnapEvents = true;
};

}
