/*
 * Tells whether an object exists but carries neither a Player nor a Remember; null doesn't count
 * as forgotten.
 */
#include "vekworks/save/remember/Remember.h"

#include "engine/scene/SceneObject.h"
#include "vekworks/character/Player.h"

namespace Vek {

bool isForgotten(const Engine::SceneObject* object) {
    return object && !object->get<Player>() && !object->get<Remember>();
}

bool isForgotten(const Engine::Component* component) {
    return component && isForgotten(&component->object());
}

}
