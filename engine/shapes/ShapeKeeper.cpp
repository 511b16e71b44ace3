/*
 * Keeps the lists of enabled shapes and bodies, and a search tree that is brought up to date only
 * on demand. Joining, moving and editing put a shape in `waiting` once; tree() empties that queue
 * before handing the tree out, so many moves between two queries cost one update.
 */
#include "engine/shapes/ShapeKeeper.h"

#include "engine/scene/Guarded.h"
#include "engine/shapes/Body.h"

namespace Engine {

std::vector<TouchShape*> ShapeKeeper::all, ShapeKeeper::waiting;
std::vector<Body*> ShapeKeeper::allBodies;
AreaTree ShapeKeeper::places;

void ShapeKeeper::join(TouchShape& shape) {
    shape.index = static_cast<int>(all.size());
    all.push_back(&shape);
    replace(shape);
}

void ShapeKeeper::leave(TouchShape& shape) {
    if (shape.leaf >= 0) places.remove(std::exchange(shape.leaf, -1));
    if (std::exchange(shape.waiting, false)) std::erase(waiting, &shape);
    // The last shape fills the gap, which changes the order. If the leaver is itself the last, it
    // is written over itself, so its index may be reset only at the end.
    all[shape.index] = all.back();
    all[shape.index]->index = shape.index;
    all.pop_back();
    shape.index = -1;
}

void ShapeKeeper::replace(TouchShape& shape) {
    if (!std::exchange(shape.waiting, true)) waiting.push_back(&shape);
}

const AreaTree& ShapeKeeper::tree() {
    for (TouchShape* shape : waiting) {
        guarded(*shape, [](const TouchShape& one) { one.place(); });
        shape->waiting = false;
        shape->carrier = carrierOf(shape->object());  // its object may have a new parent
        if (shape->leaf >= 0) places.remove(shape->leaf);
        shape->leaf = shape->placed.isEmpty() ? -1 : places.add(*shape, shape->placed.bounds());
    }
    waiting.clear();
    return places;
}

void ShapeKeeper::join(Body& body) {
    allBodies.push_back(&body);
    findCarriers();
}

void ShapeKeeper::leave(Body& body) {
    std::erase(allBodies, &body);
    findCarriers();
}

void ShapeKeeper::findCarriers() {
    for (TouchShape* shape : all) shape->carrier = carrierOf(shape->object());
}

Body* ShapeKeeper::carrierOf(const SceneObject& object) {
    if (allBodies.empty()) return nullptr;
    // Starts at the object itself, so the nearest body up the parents wins.
    for (const SceneObject* above = &object; above; above = above->parent())
        for (Body* body : allBodies)
            if (&body->object() == above) return body;
    return nullptr;
}

}
