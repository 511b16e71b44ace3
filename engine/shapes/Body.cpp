/*
 * Moves bodies in the plane and leaves z alone. In a step, a kinematic body jumps to its target,
 * while another gains velocity from gravity and pushes and then slides. slide() tests the body's
 * solid shapes against the tree of ShapeKeeper, goes up to the first obstacle and spends the rest
 * of the way along its surface.
 */
#include "engine/shapes/Body.h"

#include "engine/shapes/ShapeKeeper.h"

namespace Engine {

namespace {
constexpr Vector2 gravity{0, -9.81f};
constexpr float gap = 0.001f;  // distance kept from obstacles

/// The figure without a rim as wide as the gap. So a body that stands on something doesn't overlap it, however its place
/// was rounded.
void takeCore(Figure& core, const Figure& whole) {
    const Vector2 middle = whole.bounds().centre();
    // A figure 1 wide is scaled by 0.998 and so loses 0.001 on each side. One narrower than 0.002
    // shrinks to its middle instead of turning inside out.
    const Vector2 scale = glm::max(1.0f - 2 * gap / whole.bounds().size(), Vector2(0));
    core.take(
        whole, [&](Vector2 point) { return middle + (point - middle) * scale; }, std::min(scale.x, scale.y));
}
}

void Body::onEnabled() {
    ShapeKeeper::join(*this);
}
void Body::onDisabled() {
    ShapeKeeper::leave(*this);
}

void Body::step(float seconds) {
    // Both are taken before the check for frozen, so they count for one step and don't pile up.
    const std::optional<Vector2> goal = std::exchange(target, std::nullopt);
    const Vector2 force = std::exchange(pushed, {0, 0});
    if (frozen) {
        velocity = {0, 0};
        return;
    }
    const Vector3 position = transform().position();
    if (kinematic) {
        if (goal) transform().setPosition({*goal, position.z});
        return;
    }
    velocity += gravity * gravityScale * seconds;
    if (mass > 0) velocity += force / mass * seconds;
    // A goal replaces the way that the velocity would give in this step.
    slide(goal ? *goal - Vector2(position) : velocity * seconds);
}

void Body::slide(Vector2 way) {
    static Figure core;  // keeps its memory
    for (int turns = 0; turns < 4 && way != Vector2(0, 0); ++turns) {
        Figure::Stop stop{1};
        const AreaTree& tree = ShapeKeeper::tree();
        for (const TouchShape* own : ShapeKeeper::shapes()) {
            if (own->carrier != this || own->trigger || own->leaf < 0) continue;
            takeCore(core, own->placed);
            const auto look = [&](const TouchShape& other) {
                if (other.trigger || other.carrier == this) return;
                if (core.touches(other.placed)) return;  // it may leave what it overlaps
                const Figure::Stop its = core.runs(way, other.placed, 2 * gap);
                if (its.part < stop.part) stop = its;
            };
            Area swept = own->placed.bounds();
            swept.add(Area{swept.min + way, swept.max + way});
            // As wide as the distance that runs() keeps, so that obstacles just beyond the end are
            // found too.
            swept.grow(2 * gap);
            tree.search(swept, look);
        }
        const Vector2 step = way * static_cast<float>(stop.part);
        transform().setPosition(transform().position() + Vector3(step, 0));
        way -= step;
        // On a floor with normal (0, 1), a remaining way of (1, -1) becomes (1, 0). Without a stop
        // nothing remains, and the loop ends.
        way -= stop.normal * glm::dot(way, stop.normal);
        // The minimum keeps any speed that leads away from the surface.
        velocity -= stop.normal * std::min(0.0f, glm::dot(velocity, stop.normal));
    }
}

}
