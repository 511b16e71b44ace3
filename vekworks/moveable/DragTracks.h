#pragma once
#include "vekworks/moveable/DragTrack.h"

// The types of tracks.
namespace Vek {

ENUMERATION(DragRotationType, None, Roll, Screw)

/// A straight track that starts at its object and goes along its up direction.
class DragTrack_Straight : public DragTrack {
public:
    COMPONENT(DragTrack_Straight)
    FIELD(float, maxDistance, 2);
    FIELD(DragRotationType, rotationType, DragRotationType::None);
    FIELD(float, screwThread, 1);  // number of turns from end to end
    FIELD(bool, dragMustScrew);    // it only moves by being turned
    FIELD(bool, generateColliders, true);

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    Engine::Vector3 GetGizmoPosition(float proportion) const override;
    float Length() const override { return std::abs(maxDistance); }
    bool TypeSupportsSnapConnections() const override { return true; }
    bool UsesEndColliders() const override { return generateColliders; }
    bool IconIsStationary() const override { return rotationType != DragRotationType::None && !dragMustScrew; }
};

/// Base class for circular tracks around the object. They start at its right side and go anticlockwise, as seen
/// when looking along its forward direction.
class RoundTrack : public DragTrack {
public:
    FIELD(float, maxAngle, 60);  // in degrees
    FIELD(float, radius, 2);     // relates the speed of dragging to the speed of turning
    FIELD(bool, doLoop);         // a full circle without ends

    Engine::Vector3 GetGizmoPosition(float proportion) const override;
    float Length() const override { return glm::radians(Angle()) * std::abs(radius); }
    bool Loops() const override { return doLoop; }

protected:
    float Angle() const { return doLoop ? 360 : maxAngle; }
    /// The rotation at this point of the track.
    Engine::Quaternion RotationAlong(float proportion) const;
};

/// A circular arc.
class DragTrack_Curved : public RoundTrack {
public:
    COMPONENT(DragTrack_Curved)
    FIELD(bool, generateColliders, true);

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    bool TypeSupportsSnapConnections() const override { return true; }
    bool UsesEndColliders() const override { return generateColliders && !doLoop; }
};

/// Turns an object in place, such as a door, a lever or a valve.
class DragTrack_Hinge : public RoundTrack {
public:
    COMPONENT(DragTrack_Hinge)
    FIELD(bool, limitRevolutions);
    FIELD(int, maxRevolutions);     // number of turns before it stops
    FIELD(bool, alignDragToFront);  // dragging always acts on the visible side, wherever that is

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    Engine::Vector3 GrabPoint(Engine::Vector3 grabPosition) const override;
    int LastRevolution() const override { return doLoop && limitRevolutions ? std::max(maxRevolutions, 0) : 0; }
};

}
