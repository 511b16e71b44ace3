/*
 * Turns a shape's fields into a figure in the world in two cached steps: `own`, in the object's
 * space, is rebuilt after changed() or enabling, and `placed` after a move as well. While the
 * shape is off it doesn't follow its transform and hears of no moves, so figure() then places it
 * on every call.
 */
#include "engine/shapes/TouchShape.h"

#include <algorithm>

#include "engine/shapes/ShapeKeeper.h"

namespace Engine {

void TouchShape::onEnabled() {
    made = false;
    ShapeKeeper::join(*this);
    transform().follow(*this);
}

void TouchShape::onDisabled() {
    transform().unfollow(*this);
    ShapeKeeper::leave(*this);
}

void TouchShape::onMoved() {
    ShapeKeeper::replace(*this);
}

void TouchShape::changed() {
    made = false;
    if (index >= 0) ShapeKeeper::replace(*this);
}

Body* TouchShape::body() const {
    return ShapeKeeper::carrierOf(object());
}

Area TouchShape::bounds() const {
    const Vector2 place = transform().position();
    // figure() must run before `placed` is read, as it may refresh it.
    return figure().isEmpty() ? Area{place, place} : placed.bounds();
}

const Figure& TouchShape::figure() const {
    if (index < 0 || waiting) place();
    return placed;
}

Area areaOf(const SceneObject& object) {
    const Vector2 place = object.transform().position();
    Area area;
    for (const auto& component : object.components())
        if (const auto* shape = dynamic_cast<TouchShape*>(component.get()); shape && shape->isEnabled())
            area.add(shape->bounds());
    // The area is still inside out, as it started, if nothing was added.
    return area.max.x < area.min.x ? Area{place, place} : area;
}

void TouchShape::place() const {
    if (!made) own = figureOfFields();
    made = true;
    const Matrix& world = transform().localToWorld();
    const Vector2 x = world[0], y = world[1], origin = Vector2(world[3]) + x * offset.x + y * offset.y;
    if (x.x * y.y == x.y * y.x) {  // scaled to nothing, or seen edge-on
        placed = {};
        return;
    }
    placed.take(
        own, [&](Vector2 p) { return origin + x * p.x + y * p.y; }, std::max(glm::length(x), glm::length(y)));
}

Figure BoxShape::figureOfFields() const {
    return Figure(Area{-size * 0.5f, size * 0.5f});
}

Figure CircleShape::figureOfFields() const {
    return Figure({0, 0}, std::abs(radius));
}

Figure PolygonShape::figureOfFields() const {
    const std::span all(paths);
    const size_t own = std::min(ownPaths, all.size());
    Figure figure(all.first(own));
    // Cutting one path at a time keeps overlapping cuts from cancelling out, as they would by the
    // odd count within one figure. With 4 paths and ownPaths 1, path 0 loses paths 1, 2 and 3 in
    // turn.
    for (size_t i = own; i < all.size(); ++i) figure = figure.without(Figure(all.subspan(i, 1)));
    return figure;
}

}
