#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/shapes/Figure.h"

namespace Engine {

class Body;

/// The 2D shape of an object, in the x-y plane, for collisions and taps. It follows its object, is on its object's
/// layer, and can be hit only while it is enabled (see Shapes for the queries).
class TouchShape : public Component, private Transform::Follower {
public:
    COMPONENT(TouchShape)
    FIELD(bool, trigger, false);  // lets bodies through and reports them (see Touches.h)
    FIELD(Vector2, offset, 0, 0);

    /// Call this after changing the offset, size, radius or paths.
    void changed();

    bool contains(Vector2 point) const { return figure().contains(point); }
    Vector2 nearest(Vector2 point) const { return figure().nearest(point); }  // the point itself if it is inside
    Area bounds() const;           // just the object's position if the shape is empty
    const Figure& figure() const;  // in the world, at its current place, even while it is off

    Body* body() const;  // that moves it: on its own object or a parent

    void onEnabled() override;
    void onDisabled() override;

protected:
    virtual Figure figureOfFields() const = 0;  // in the object's own space

private:
    friend class ShapeKeeper;
    friend class Body;
    friend class Touches;
    void onMoved() override;
    void place() const;

    mutable Figure own, placed;
    mutable bool made = false;
    Body* carrier = nullptr;
    int index = -1;  // in the keeper's list; -1 while it is off
    int leaf = -1;
    bool waiting = false;  // its place must be updated
};

/// Around all enabled shapes of an object, or just its position if it has none.
Area areaOf(const SceneObject& object);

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
    FIELD(float, radius, 0.5f);  // scales with the larger axis of its object's scale

protected:
    Figure figureOfFields() const override;
};

/// One shape made of any number of closed paths. A point is inside if an odd number of paths surround it, so a path
/// inside another is a hole, and one inside the hole is an island.
class PolygonShape : public TouchShape {
public:
    COMPONENT(PolygonShape)
    FIELD(std::vector<Outline>, paths);
    /// Paths from this index on are cut out of the others, however far they reach.
    size_t ownPaths = std::numeric_limits<size_t>::max();

protected:
    Figure figureOfFields() const override;
};

}
