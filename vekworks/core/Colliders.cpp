/*
 * Lets callers check and switch an object's Collider3D and TouchShape without knowing which of
 * them it has, and finds the object that a touched one belongs to. An object with neither is left
 * as it is.
 */
#include "vekworks/core/Colliders.h"

#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/RigidBody.h"
#include "engine/shapes/Body.h"
#include "engine/shapes/TouchShape.h"

namespace Vek::Colliders {

bool exist(const Engine::Component& beside) {
    return beside.get<Engine::Collider3D>() || beside.get<Engine::TouchShape>();
}

bool areOn(const Engine::Component& beside) {
    const auto* collider = beside.get<Engine::Collider3D>();
    const auto* shape = beside.get<Engine::TouchShape>();
    return (collider && collider->isEnabled()) || (shape && shape->isEnabled());
}

void turn(const Engine::Component& beside, bool on) {
    if (auto* collider = beside.get<Engine::Collider3D>()) collider->setEnabled(on);
    if (auto* shape = beside.get<Engine::TouchShape>()) shape->setEnabled(on);
}

Engine::SceneObject* thingOf(Engine::SceneObject& touched) {
    const auto* collider = touched.get<Engine::Collider3D>();
    const auto* shape = touched.get<Engine::TouchShape>();
    // The shape is only asked if there is no 3D collider.
    if (collider ? collider->trigger : shape && shape->trigger) return nullptr;
    // Starts at the touched object itself, so the nearest body on the way up wins.
    for (Engine::SceneObject* one = &touched; one; one = one->parent())
        if (one->get<Engine::RigidBody>() || one->get<Engine::CharacterBody>() || one->get<Engine::Body>())
            return one;
    return &touched;
}

}
