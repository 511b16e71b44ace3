#pragma once
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/moveable/TrackSnapData.h"

namespace Vek {

/// A track that a Moveable_Drag moves along; DragTracks.h has the different types. Positions on it are from 0 to 1.
class DragTrack : public Engine::Component {
public:
    COMPONENT(DragTrack)

    struct Material {
        FIELD(float, friction, 0.6f);
        FIELD(float, bounce);  // 1 keeps all speed
    };
    FIELD(Material, colliderMaterial);  // for the ends of the track
    FIELD(DragMovementCalculation, dragMovementCalculation, DragMovementCalculation::DragVector);
    FIELD(bool, doSnapping);
    FIELD(std::vector<TrackSnapData>, allTrackSnapData);
    FIELD(float, snapSpeed, 100);
    FIELD(bool, onlySnapOnPlayerRelease);  // otherwise also when it comes near without being dragged
    FIELD(bool, preventEndToEndJumping);   // if the ends are close together
    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);  // for the lists of its regions
    // For authoring tools.
    FIELD(float, discSize, 0.2f);
    FIELD(Engine::Colour, handleColour);

    // ---- Shape

    struct Place {
        Engine::Vector3 position{0};
        Engine::Quaternion rotation{1, 0, 0, 0};
    };
    /// The world position and rotation of an object at this point of the track.
    virtual Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const;
    /// The object's position along the track, according to where it is now.
    virtual float GetDecimalAlong(const Moveable_Drag& /*draggable*/) const { return 0; }
    /// The point of the track itself.
    virtual Engine::Vector3 GetGizmoPosition(float /*proportion*/) const { return transform().position(); }
    virtual float Length() const { return 0; }  // in metres
    virtual bool Loops() const { return false; }
    virtual int LastRevolution() const { return 0; }  // number of turns after which a loop ends; 0 for none
    virtual bool TypeSupportsSnapConnections() const { return false; }
    virtual bool UsesEndColliders() const { return false; }
    virtual bool IconIsStationary() const { return false; }  // for objects that turn in place under the pointer
    Engine::Vector3 DirectionAt(float proportion) const;

    // ---- The object on the track

    void Connect(Moveable_Drag& draggable);
    void OnDisconnect(Moveable_Drag& draggable);
    /// Called in each physics step, after the object has moved.
    void UpdateDraggable(Moveable_Drag& draggable);
    void OnLetGo(Moveable_Drag& draggable);
    /// The point at which a drag acts, if the object was grabbed at this position.
    virtual Engine::Vector3 GrabPoint(Engine::Vector3 grabPosition) const { return grabPosition; }
    /// The part of the force that acts along the track.
    float GetForceDotProduct(Engine::Vector3 force, const Moveable_Drag& draggable) const;
    /// The position at which the grabbed point is closest to a screen point, searching around `near`.
    float GetScreenPointProportionAlong(Engine::Vector2 point, float near, const Moveable_Drag& draggable) const;

    // ---- Regions

    TrackSnapData* GetSnapData(int regionID);  // null if unknown
    const TrackSnapData* GetSnapData(int regionID) const {
        return const_cast<DragTrack*>(this)->GetSnapData(regionID);
    }
    float GetRegionPositionAlong(int regionID) const;
    bool IsWithinTrackRegion(float trackValue, int regionID) const;
    /// The region at this position, or null.
    const TrackSnapData* RegionAt(float trackValue) const;
    /// Where regions overlap, this takes the one farthest back on the track.
    void SnapToNearest(Moveable_Drag& draggable) const;

    /// As a fraction of the screen's height.
    float GetMinDistanceToScreenPoint(Engine::Vector2 point) const;
    static float ScreenDistance(Engine::Vector3 place, Engine::Vector2 point);

private:
    void DoRegionAudioCheck(Moveable_Drag& draggable) const;
    void DoSnapCheck(Moveable_Drag& draggable) const;
    void DoConnectionCheck(Moveable_Drag& draggable) const;
    void AssignColliders(Moveable_Drag& draggable);
    void LimitCollisions(Moveable_Drag& draggable) const;
};

}
