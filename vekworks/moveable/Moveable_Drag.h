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

/// Something the player drags: along a track, round and round, or about in a plane. With a RigidBody beside it, it
/// pushes other bodies and is stopped by them.
class Moveable_Drag : public DragBase {
public:
    COMPONENT(Moveable_Drag)

    FIELD(DragMode, dragMode, DragMode::LockToTrack);
    FIELD(bool, moveWithRigidbody, true);
    FIELD(float, simulatedMass, 1);  // without a body

    // On a track
    FIELD(Engine::Ref<DragTrack>, track);
    FIELD(DragTrackDirection, dragTrackDirection, DragTrackDirection::NoRestriction);
    FIELD(bool, setOnStart, true);    // it begins at trackValueOnStart, else as near as it can to where it lies
    FIELD(float, trackValueOnStart);  // from 0 to 1
    FIELD(bool, retainOriginalTransform);  // where it lies beside the track at the start, it stays beside it
    FIELD(bool, applyGravity);             // it falls along the track unless it is held

    // In a plane
    FIELD(AlignDragMovement, alignMovement, AlignDragMovement::AlignToCamera);
    FIELD(Engine::Ref<Engine::Transform>, plane);  // its up direction stands on the plane
    FIELD(bool, noGravityWhenHeld, true);
    FIELD(float, toruqeDamping, 10);  // how soon it stops turning

    // What happens when it is moved, once for each time it is grabbed, and when it is let go
    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);
    FIELD(Engine::Ref<ActionList>, interactionOnMove);
    FIELD(Engine::Ref<ActionList>, interactionOnDrop);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnMove);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnDrop);
    FIELD(int, moveParameterID, -1);  // of the list: is given this object
    FIELD(int, dropParameterID, -1);

    float trackValue = 0;                                      // from 0 to 1
    int revolutions = 0;                                       // whole turns on a track that loops
    int regionID = -1;                                         // of the track, that it is in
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

    /// With whole turns, where a track ends after some.
    float GetPositionAlong() const;
    void SnapToTrack(DragTrack* newTrack, float positionAlong);
    void SnapToTrack(DragTrack* newTrack, int regionID);
    struct Position {
        float value;  // from 0 to 1
        int turns;
    };
    /// For a save: where it is, or where a list is taking it.
    Position PositionToKeep() const;
    void RestorePosition(float value, int turns);

    /// To a position as GetPositionAlong gives it: at once with a speed of 0, else until it arrives or can't go on.
    /// What lies before it on one of the layers stops it. With a region's ID it snaps to that. A speed below 0 ends
    /// such a move where it is.
    void AutoMoveAlongTrack(float positionAlong, float speed, bool removePlayerControl, uint32_t layerMask = 0,
                            int snapID = -1);
    void StopAutoMove(bool snapToTarget = true);
    /// Not `beAccurate`: it may have a last little way to go.
    bool IsAutoMoving(bool beAccurate = true) const;
    bool HasSnappedTo(const TrackSnapData& region) const { return snappedTo == region.id; }

    /// Where on its track it stands, whatever it keeps beside that.
    DragTrack::Place TrackPlace() const;
    /// Where its object is when it is so far along.
    DragTrack::Place PlaceAt(float proportion) const;
    Engine::Vector3 GrabbedPointAt(float proportion) const;
    /// The way of the grabbed point from end to end, if it went on as it does here.
    Engine::Vector3 GrabbedWay() const;
    float Reach() const;  // from its object's place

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
    bool isMoveTold = true;                   // since it was grabbed
    Engine::Vector3 turning{0};               // degrees a second about each axis
    Engine::Vector3 grabPositionRelative{0};  // in its turned object

    // On a track
    bool isConnected = false;
    DragTrack::Place kept;   // beside the track
    float speedAlong = 0;    // in lengths of the track, a second
    float pointerAlong = 0;  // where the pointer would have it, whole turns included
    bool hasHitEnd = false;
    std::optional<AutoMove> activeAutoMove;
    int snappedTo = -1;  // region, for as long as it stays there
    float snappedAt = 0;
    bool canCallSnapEvents = true;
};

}
