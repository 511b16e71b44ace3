/*
 * Ties a shape to ShapeKeeper while it is on, and works out its figure in the world only when
 * needed. Moves and edits queue the shape through replace(); figure() then calls place(), which
 * rebuilds the outline only after an edit or enabling.
 */
#include "engine/shapes/Shape.h"

#include <algorithm>

#include "engine/shapes/ShapeKeeper.h"

namespace Engine {

void Shape::onEnabled() {
    outlined = false;
    ShapeKeeper::join(*this);
    transform().follow(*this);
}

void Shape::onDisabled() {
    transform().unfollow(*this);
    ShapeKeeper::leave(*this);
}

void Shape::onMoved() {
    ShapeKeeper::replace(*this);
}

void Shape::changed() {
    outlined = false;
    if (index >= 0) ShapeKeeper::replace(*this);
}

Body* Shape::body() const {
    return ShapeKeeper::carrierOf(object());
}

const Figure& Shape::figure() const {
    if (index < 0 || waiting) place();
    return placed;
}

void Shape::place() const {
    if (!outlined) own = outline();
    outlined = true;
    const Matrix& world = transform().localToWorld();
    // The offset goes through both axes too, so it turns and scales with the object.
    const Vector2 x = world[0], y = world[1], origin = Vector2(world[3]) + x * offset.x + y * offset.y;
    placed.take(
        own, [&](Vector2 p) { return origin + x * p.x + y * p.y; }, std::max(glm::length(x), glm::length(y)));
}

Figure BoxShape::outline() const {
    return Figure(Bounds{-size * 0.5f, size * 0.5f});
}

Figure CircleShape::outline() const {
    return Figure({0, 0}, std::abs(radius));
}

Figure PolygonShape::outline() const {
    return Figure(paths);
}

}
