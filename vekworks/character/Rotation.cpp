/*
 * Reads and sets rotations through a character's stored direction where there is one, and through
 * the transform otherwise. Characters work in world space, so the parent's rotation is converted
 * here.
 */
#include "vekworks/character/Rotation.h"

#include "vekworks/character/Char.h"

namespace Vek {

using Engine::Quaternion;

namespace {

// The identity stands in when there is no parent to consider, so callers need no special case.
Quaternion aboveOf(const Engine::SceneObject& object, bool inWorldSpace) {
    const Engine::SceneObject* parent = inWorldSpace ? nullptr : object.parent();
    return parent ? parent->transform().rotation() : Quaternion(1, 0, 0, 0);
}

}

Quaternion rotationOf(const Engine::SceneObject& object, bool inWorldSpace) {
    // Under a parent turned by 90 degrees, a character facing 120 in the world gets 30 as its
    // local angle.
    if (const Char* character = object.get<Char>())
        return glm::inverse(aboveOf(object, inWorldSpace)) * character->TransformRotation();
    return inWorldSpace ? object.transform().rotation() : object.transform().localRotation();
}

void setRotation(Engine::SceneObject& object, Quaternion rotation, bool inWorldSpace) {
    if (Char* character = object.get<Char>())
        character->SetRotation(aboveOf(object, inWorldSpace) * rotation);
    else if (inWorldSpace)
        object.transform().setRotation(rotation);
    else
        object.transform().setLocalRotation(rotation);
}

}
