/*
 * Keeps the list of enabled cameras and converts between the scene, the viewport and the screen.
 * An overlay takes target, viewport and drawing turn from its base camera, so these go through
 * base(). Points pass through view() and projection() to viewport fractions and then through
 * pixelViewport() to pixels; the reverse functions undo these steps in the opposite order.
 */
#include "engine/picture/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/FieldCopier.h"
#include "engine/platform/Screen.h"

namespace Engine {

namespace {
std::vector<Camera*> cameras;
}

void Camera::onEnabled() {
    const auto younger = [](const Camera* a, const Camera* b) { return a->instanceID() < b->instanceID(); };
    // Inserts by ID, so a camera that is enabled again returns to its old place: 5 goes between 3
    // and 8.
    cameras.insert(std::ranges::upper_bound(cameras, this, younger), this);
}
void Camera::onDisabled() {
    std::erase(cameras, this);
}
const std::vector<Camera*>& Camera::all() {
    return cameras;
}

void Camera::copyFrom(const Camera& other) {
    // The field copier would overwrite the overlays, so they are set aside and put back
    // afterwards. The projection is no field and is copied by hand.
    auto own = std::move(overlays);
    FieldCopier().copy(this, &other, fieldsOf<Camera>());
    overlays = std::move(own);
    hasOwnProjection = other.hasOwnProjection;
    ownProjection = other.ownProjection;
}

// The first enabled camera that lists this overlay. An overlay that none lists counts as its own
// base.
const Camera& Camera::base() const {
    if (kind == Kind::Overlay)
        for (const Camera* camera : cameras)
            if (std::ranges::find(camera->overlays, this) != camera->overlays.end()) return *camera;
    return *this;
}

std::tuple<float, int, ptrdiff_t> Camera::turn() const {
    const Camera& first = base();
    const auto own = std::ranges::find(first.overlays, this);
    // Depth comes first, then the ID keeps a base and its overlays together. A base with depth 1
    // and ID 7 gets (1, 7, 0), its overlays (1, 7, 1) and (1, 7, 2).
    return {first.depth, first.instanceID(), &first == this ? 0 : own - first.overlays.begin() + 1};
}

Vector2 Camera::targetSize() const {
    if (const RenderTexture* texture = base().target) return {texture->width(), texture->height()};
    return {Screen::width(), Screen::height()};
}

Rect Camera::pixelViewport() const {
    const Vector2 size = targetSize();
    const Rect part = base().viewport;
    // Clamped to the target. Rounding the edges leaves no gap between adjacent views.
    const auto edge = [](float part, float length) { return std::round(clamp01(part) * length); };
    const float left = edge(part.x, size.x), bottom = edge(part.y, size.y);
    // The size is the difference of rounded edges, not a rounded size. On a target 101 wide, two
    // halves meet at 51 and are 51 and 50 wide.
    return {left, bottom, edge(part.x + part.width, size.x) - left, edge(part.y + part.height, size.y) - bottom};
}

float Camera::aspect() const {
    const Rect pixels = pixelViewport();
    return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Matrix Camera::projection() const {
    if (hasOwnProjection) return ownProjection;
    const float length = farPlane - nearPlane;
    // Matrices are indexed by column, then row.
    Matrix result(0);
    if (orthographic) {
        // With a size of 5 and an aspect of 2, the view reaches 10 units to each side, so this is
        // 0.1.
        result[0][0] = 1 / (orthographicSize * aspect());
        result[1][1] = 1 / orthographicSize;
        result[2][2] = -2 / length;
        result[3][2] = -(farPlane + nearPlane) / length;
        result[3][3] = 1;
        return result;
    }
    const float up = std::tan(glm::radians(fieldOfView / 2));
    result[0][0] = 1 / (up * aspect());
    result[1][1] = 1 / up;
    if (physicalLens && sensorSize.x > 0 && sensorSize.y > 0) {  // the sensor's width covers the view's width
        const float sensorAspect = sensorSize.x / sensorSize.y;
        // The field of view spans the sensor's height. At 60 degrees and 36 x 24 mm, half the
        // width at distance 1 is 0.577 * 1.5 = 0.866, so this is about 1.155; the height then
        // follows from the view's aspect.
        result[0][0] = 1 / (up * sensorAspect);
        result[1][1] = result[0][0] * aspect();
        result[2][0] = 2 * lensShift.x;
        // The shift is a fraction of the sensor's height, which differs from the view's height by
        // this ratio. The factor 2 is the extent of clip space.
        result[2][1] = 2 * lensShift.y * aspect() / sensorAspect;
    }
    result[2][2] = -(farPlane + nearPlane) / length;
    // Makes w the distance in front of the camera, which is -z here.
    result[2][3] = -1;
    result[3][2] = -2 * farPlane * nearPlane / length;
    return result;
}

void Camera::setProjection(const Matrix& projection) {
    hasOwnProjection = true;
    ownProjection = projection;
}

/// The view matrix, looking along -z. The camera's own scale is ignored.
Matrix Camera::view() const {
    // The conjugate of a unit quaternion is its inverse.
    const Matrix turned = glm::mat4_cast(glm::conjugate(transform().rotation()));
    Matrix result = turned;
    result[3] = turned * Vector4(-transform().position(), 1);
    // Objects look along +z, but the projection expects what lies ahead at negative z.
    for (int column = 0; column < 4; ++column) result[column].z = -result[column].z;
    return result;
}

Matrix Camera::worldToClip() const {
    return projection() * view();
}

Vector3 Camera::worldToViewport(Vector3 point) const {
    const Vector4 seen = view() * Vector4(point, 1);
    const Vector4 clip = projection() * seen;
    // A point level with the camera has w = 0 in perspective; the tiny value avoids a division by
    // zero. Behind the camera, x and y come out mirrored, which a negative z reveals.
    const float w = clip.w == 0 ? 1e-6f : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -seen.z};
}

Vector3 Camera::viewportToWorld(Vector3 point) const {
    const Matrix p = projection();
    const float z = -point.z;
    // Solves the projection for x and y at a known depth. This relies on w depending on z alone
    // and on x and y not mixing, as in the matrices that projection() builds.
    const float w = p[2][3] * z + p[3][3];
    const Vector2 clip = (Vector2(point) * 2.0f - 1.0f) * w;
    const Vector3 seen((clip.x - p[2][0] * z - p[3][0]) / p[0][0], (clip.y - p[2][1] * z - p[3][1]) / p[1][1],
                       point.z);
    return transform().position() + transform().rotation() * seen;
}

Vector3 Camera::worldToScreen(Vector3 point) const {
    const Rect pixels = pixelViewport();
    const Vector3 at = worldToViewport(point);
    return {pixels.x + at.x * pixels.width, pixels.y + at.y * pixels.height, at.z};
}

Vector3 Camera::screenToWorld(Vector3 point) const {
    const Rect pixels = pixelViewport();
    // At least one pixel, so that an empty viewport doesn't divide by zero.
    return viewportToWorld({(point.x - pixels.x) / std::max(pixels.width, 1.0f),
                            (point.y - pixels.y) / std::max(pixels.height, 1.0f), point.z});
}

Camera::Ray Camera::screenRay(Vector2 point) const {
    // Two points on the same pixel give the direction for both projections: parallel rays in
    // orthographic, diverging ones in perspective. The planes must differ, or there is no
    // direction to normalize.
    const Vector3 from = screenToWorld({point, nearPlane}), to = screenToWorld({point, farPlane});
    return {from, glm::normalize(to - from)};
}

}
