/*
 * Reads the place and facing of a spot in the scene from the transform on each call, so a marker
 * that was moved or turned counts at once.
 */
#include "vekworks/scenery/Marker.h"

#include "engine/picture/Renderer.h"
#include "vekworks/character/Char.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

void Marker::onCreated() {
    if (auto* renderer = get<Engine::Renderer>()) renderer->setEnabled(false);
}

Vector3 Marker::Position() const {
    return transform().position();
}

float Marker::ForwardAngle() const {
    return SceneSettings::IsEngine2D() ? -transform().euler().z : transform().euler().y;
}

Engine::Quaternion Marker::Rotation() const {
    // In 2D the turn on the screen becomes a turn about the vertical axis: a z angle of -90 gives
    // a ForwardAngle of 90, so ForwardDirection points to the right.
    return SceneSettings::IsEngine2D() ? Engine::rotationOf({0, ForwardAngle(), 0}) : transform().rotation();
}

Engine::Quaternion Marker::RotationFor(const Engine::SceneObject& object) const {
    return object.get<Char>() ? Rotation() : transform().rotation();
}

Vector3 Marker::ForwardDirection() const {
    return Rotation() * Vector3(0, 0, 1);
}

}
