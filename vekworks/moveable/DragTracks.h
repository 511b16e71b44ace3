#pragma once
#include "vekworks/moveable/DragTrack.h"

// The kinds of tracks.
namespace Vek {

ENUMERATION(DragRotationType, None, Roll, Screw)

/// A rail from its object upwards.
class DragTrack_Straight : public DragTrack {
public:
    COMPONENT(DragTrack_Straight)
    FIELD(float, maxDistance, 2);
    FIELD(DragRotationType, rotationType, DragRotationType::None);
    FIELD(float, screwThread, 1);  // turns from end to end
    FIELD(bool, dragMustScrew);    // it is the turning that moves it
    FIELD(bool, generateColliders, true);

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    Engine::Vector3 GetGizmoPosition(float proportion) const override;
    float Length() const override { return std::abs(maxDistance); }
    bool TypeSupportsSnapConnections() const override { return true; }
    bool UsesEndColliders() const override { return generateColliders; }
    bool IconIsStationary() const override { return rotationType != DragRotationType::None && !dragMustScrew; }
};

/// What goes round its object, against the clock for who looks along its forward direction, from its right side on.
class RoundTrack : public DragTrack {
public:
    FIELD(float, maxAngle, 60);  // degrees
    FIELD(float, radius, 2);     // of what turns: at its rim a speed is as fast as on any track
    FIELD(bool, doLoop);         // all the way round, on and on

    Engine::Vector3 GetGizmoPosition(float proportion) const override;
    float Length() const override { return glm::radians(Angle()) * std::abs(radius); }
    bool Loops() const override { return doLoop; }

protected:
    float Angle() const { return doLoop ? 360 : maxAngle; }
    /// Of what has come so far round.
    Engine::Quaternion RotationAlong(float proportion) const;
};

/// An arc.
class DragTrack_Curved : public RoundTrack {
public:
    COMPONENT(DragTrack_Curved)
    FIELD(bool, generateColliders, true);

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    bool TypeSupportsSnapConnections() const override { return true; }
    bool UsesEndColliders() const override { return generateColliders && !doLoop; }
};

/// Turns a thing where it stands: a door, a lever, a valve.
class DragTrack_Hinge : public RoundTrack {
public:
    COMPONENT(DragTrack_Hinge)
    FIELD(bool, limitRevolutions);
    FIELD(int, maxRevolutions);     // after which it stops
    FIELD(bool, alignDragToFront);  // a drag turns it as if it pulled at the side that is seen, wherever that is

    Place PlaceAlong(float proportion, const Moveable_Drag& draggable) const override;
    float GetDecimalAlong(const Moveable_Drag& draggable) const override;
    Engine::Vector3 GrabPoint(Engine::Vector3 grabPosition) const override;
    int LastRevolution() const override { return doLoop && limitRevolutions ? std::max(maxRevolutions, 0) : 0; }
};

}
