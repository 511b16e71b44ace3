/*
 * Gives straight, curved and hinge tracks their geometry. PlaceAlong turns a position into a world
 * place and GetDecimalAlong works back from the object's present place, so both must use the same
 * axes: straight tracks run along local up, and round ones turn about local forward, starting from
 * local right. A curved track carries the object round the circle, while a hinge leaves it at the
 * centre and only turns it.
 */
#include "vekworks/moveable/DragTracks.h"

#include "engine/picture/Camera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/moveable/Moveable_Drag.h"

namespace Vek {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

constexpr Vector3 rightwards{1, 0, 0}, upwards{0, 1, 0}, forwards{0, 0, 1};

Quaternion turn(float degrees, Vector3 axis) {
    return glm::angleAxis(glm::radians(degrees), axis);
}

/// Converts an angle to a position on a track of this length. An angle outside the track gives the nearer end.
float proportion(float degrees, float wholeAngle) {
    if (wholeAngle <= 0) return 0;
    // Wraps the angle into 0 to 360. On a track of 90 degrees, -10 becomes 350, which is nearer
    // the start and gives 0, while 100 gives 1.
    degrees -= 360 * std::floor(degrees / 360);
    if (degrees > wholeAngle) return degrees - wholeAngle < 360 - degrees ? 1 : 0;
    return degrees / wholeAngle;
}

}

// ---- Straight

DragTrack::Place DragTrack_Straight::PlaceAlong(float proportion, const Moveable_Drag& draggable) const {
    // A screw makes screwThread full turns over the track. A roll turns by distance over radius: 1
    // metre at a width of 0.5 is 4 radians, or about 229 degrees.
    Quaternion turned{1, 0, 0, 0};
    if (rotationType == DragRotationType::Screw)
        turned = turn(360 * screwThread * proportion, upwards);
    else if (rotationType == DragRotationType::Roll && draggable.ColliderWidth() > 0)
        turned = turn(glm::degrees(maxDistance * proportion / (draggable.ColliderWidth() / 2)), rightwards);
    return {GetGizmoPosition(proportion), transform().rotation() * turned};
}

float DragTrack_Straight::GetDecimalAlong(const Moveable_Drag& draggable) const {
    if (maxDistance == 0) return 0;
    const Vector3 way = draggable.TrackPlace().position - transform().position();
    // Any offset sideways from the track drops out of the dot product, and places beyond the ends
    // are clamped to them.
    return Engine::clamp01(glm::dot(way, transform().up()) / maxDistance);
}

Vector3 DragTrack_Straight::GetGizmoPosition(float proportion) const {
    return transform().position() + transform().up() * maxDistance * proportion;
}

// ---- Round

Quaternion RoundTrack::RotationAlong(float proportion) const {
    return transform().rotation() * turn(Angle() * proportion, forwards);
}

Vector3 RoundTrack::GetGizmoPosition(float proportion) const {
    return transform().position() + RotationAlong(proportion) * rightwards * radius;
}

// ---- Curved

DragTrack::Place DragTrack_Curved::PlaceAlong(float proportion, const Moveable_Drag& /*draggable*/) const {
    return {GetGizmoPosition(proportion), RotationAlong(proportion)};
}

float DragTrack_Curved::GetDecimalAlong(const Moveable_Drag& draggable) const {
    const Vector3 way =
        glm::inverse(transform().rotation()) * (draggable.TrackPlace().position - transform().position());
    return proportion(glm::degrees(std::atan2(way.y, way.x)), Angle());
}

// ---- Hinge

DragTrack::Place DragTrack_Hinge::PlaceAlong(float proportion, const Moveable_Drag& /*draggable*/) const {
    return {transform().position(), RotationAlong(proportion)};
}

float DragTrack_Hinge::GetDecimalAlong(const Moveable_Drag& draggable) const {
    const Quaternion turned = glm::inverse(transform().rotation()) * draggable.TrackPlace().rotation;
    // A turn by an angle about z has the sine of half of it in z and the cosine in w. The negated
    // quaternion means the same rotation and gives an angle 360 degrees off, which the wrapping in
    // proportion removes.
    return proportion(glm::degrees(2 * std::atan2(turned.z, turned.w)), Angle());
}

Vector3 DragTrack_Hinge::GrabPoint(Vector3 grabPosition) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!alignDragToFront || !camera) return grabPosition;
    const Vector3 centre = transform().position(), axis = transform().forward();
    const auto across = [&](Vector3 way) { return way - axis * glm::dot(way, axis); };
    const Vector3 front = across(camera->transform().position() - centre), out = across(grabPosition - centre);
    // Seen straight along the axis, no side faces the camera, and normalizing would divide by
    // almost zero.
    if (glm::length(front) < 0.001f) return grabPosition;
    // Swings the point round the axis to the side that faces the camera, keeping its distance from
    // the axis and its height along it.
    return grabPosition - out + glm::normalize(front) * glm::length(out);
}

}
