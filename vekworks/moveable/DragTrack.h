#pragma once
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/moveable/TrackSnapData.h"

namespace Vek {

/// What a Moveable_Drag moves along; DragTracks.h has its kinds. A place on it is a proportion, from 0 to 1.
class DragTrack : public Engine::Component {
public:
    COMPONENT(DragTrack)

    struct Material {
        FIELD(float, friction, 0.6f);
        FIELD(float, bounce);  // 1 gives back all speed
    };
    FIELD(Material, colliderMaterial);  // of its ends
    FIELD(DragMovementCalculation, dragMovementCalculation, DragMovementCalculation::DragVector);
    FIELD(bool, doSnapping);
    FIELD(std::vector<TrackSnapData>, allTrackSnapData);
    FIELD(float, snapSpeed, 100);
    FIELD(bool, onlySnapOnPlayerRelease);                                  // else whatever comes near does
    FIELD(bool, preventEndToEndJumping);                                   // where its ends are close to each other
    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);  // of its regions' lists
    // For tools that draw it.
    FIELD(float, discSize, 0.2f);
    FIELD(Engine::Colour, handleColour);

    // ---- Its form

    struct Place {
        Engine::Vector3 position{0};
        Engine::Quaternion rotation{1, 0, 0, 0};
    };
    /// Of a thing that is so far along, in the world.
    virtual Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const;
    /// How far along a thing is where it stands now.
    virtual float GetDecimalAlong(const Moveable_Drag& /*draggable*/) const { return 0; }
    virtual Engine::Vector3 GetGizmoPosition(float /*proportion*/) const { return transform().position(); }
    virtual float Length() const { return 0; }  // metres
    virtual bool Loops() const { return false; }
    virtual int LastRevolution() const { return 0; }  // of a loop that ends after so many turns; 0 for none
    virtual bool TypeSupportsSnapConnections() const { return false; }
    virtual bool UsesEndColliders() const { return false; }
    virtual bool IconIsStationary() const { return false; }  // the thing turns below the hand
    Engine::Vector3 DirectionAt(float proportion) const;

    // ---- A thing on it

    void Connect(Moveable_Drag& draggable);
    void OnDisconnect(Moveable_Drag& draggable);
    /// In each physics step, once the thing has come along.
    void UpdateDraggable(Moveable_Drag& draggable);
    void OnLetGo(Moveable_Drag& draggable);
    /// Where a drag takes hold of it that was grabbed there.
    virtual Engine::Vector3 GrabPoint(Engine::Vector3 grabPosition) const { return grabPosition; }
    /// What of a force leads along the track.
    float GetForceDotProduct(Engine::Vector3 force, const Moveable_Drag& draggable) const;
    /// Where the grabbed point comes closest to a point of the screen, in the surroundings of a proportion.
    float GetScreenPointProportionAlong(Engine::Vector2 point, float near, const Moveable_Drag& draggable) const;

    // ---- Regions

    TrackSnapData* GetSnapData(int regionID);  // none for an unknown one
    const TrackSnapData* GetSnapData(int regionID) const {
        return const_cast<DragTrack*>(this)->GetSnapData(regionID);
    }
    float GetRegionPositionAlong(int regionID) const;
    bool IsWithinTrackRegion(float trackValue, int regionID) const;
    /// The region that a thing is in there, none outside of all.
    const TrackSnapData* RegionAt(float trackValue) const;
    void SnapToNearest(Moveable_Drag& draggable) const;

    /// In heights of the screen.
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
