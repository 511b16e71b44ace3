#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/shapes/Figure.h"

namespace Engine {

class Body;

/// What can be touched of an object, in the x-y plane. It lies where its object lies, is found on its object's
/// layer, and only while it is enabled (see Shapes for the questions to ask).
class TouchShape : public Component, private Transform::Follower {
public:
    COMPONENT(TouchShape)
    FIELD(bool, trigger, false);  // lets bodies through and tells of them (see Touches.h)
    FIELD(Vector2, offset, 0, 0);

    /// To be called after a change of its offset, size, radius or paths.
    void changed();

    bool contains(Vector2 point) const { return figure().contains(point); }
    Vector2 nearest(Vector2 point) const { return figure().nearest(point); }  // the point itself from inside
    Area bounds() const;           // its object's place when there is nothing to touch
    const Figure& figure() const;  // in the world, as it is now, even while it is switched off

    Body* body() const;  // what carries it: on its own object or above

    void onEnabled() override;
    void onDisabled() override;

protected:
    virtual Figure figureOfFields() const = 0;  // around the offset, in the object's own space

private:
    friend class ShapeKeeper;
    friend class Body;
    friend class Touches;
    void onMoved() override;
    void place() const;

    mutable Figure own, placed;
    mutable bool made = false;
    Body* carrier = nullptr;
    int index = -1;  // among the keeper's shapes; -1 while it cannot be touched
    int leaf = -1;
    bool waiting = false;  // to be placed anew
};

class BoxShape : public TouchShape {
public:
    COMPONENT(BoxShape)
    FIELD(Vector2, size, 1, 1);

protected:
    Figure figureOfFields() const override;
};

class CircleShape : public TouchShape {
public:
    COMPONENT(CircleShape)
    FIELD(float, radius, 0.5f);  // grows with the larger scale of its object

protected:
    Figure figureOfFields() const override;
};

/// One shape of any number of closed paths. What an odd number of them surrounds is filled, so a path inside
/// another is a hole, and one inside the hole an island.
class PolygonShape : public TouchShape {
public:
    COMPONENT(PolygonShape)
    FIELD(std::vector<Outline>, paths);
    /// Each path after so many is cut out of the others, however far it reaches.
    size_t ownPaths = std::numeric_limits<size_t>::max();

protected:
    Figure figureOfFields() const override;
};

}
