// Directions on the screen and in the scene.
#include <algorithm>
#include <cmath>

#include "engine/picture/Camera.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/ScreenRay.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

// In degrees, from -180 to 180, and positive if `to` lies counterclockwise of `from` with y
// pointing up. From (1, 0) to (0, 1) the dot product is 0 and the cross product 1, which gives 90;
// the other way round gives -90.
float AdvGame::SignedAngle(Vector2 from, Vector2 to) {
    const float lengths = std::sqrt(glm::dot(from, from) * glm::dot(to, to));
    // A vector without length has no direction, and dividing by it would give no number.
    if (lengths < 1e-15f) return 0;
    // Rounding can push the quotient slightly past 1 for parallel vectors, and acos would then
    // return NaN.
    const float angle = glm::degrees(std::acos(std::clamp(glm::dot(from, to) / lengths, -1.0f, 1.0f)));
    return from.x * to.y - from.y * to.x < 0 ? -angle : angle;
}

Vector3 AdvGame::GetScreenDirection(Vector3 originWorldPosition, Vector3 targetWorldPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return {0, 0, 0};
    const Vector3 way = camera->worldToScreen(targetWorldPosition) - camera->worldToScreen(originWorldPosition);
    // The screen's y becomes z, so that the result lies on the ground plane. Its length is the
    // distance on the screen; it isn't normalised.
    return {way.x, 0, way.y};
}

namespace {

Vector3 directionOf(Vector3 vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vector3(0, 0, 0);
}

// Drops the height before normalising, so a camera that is tilted down still gives a direction of
// length 1 along the ground. One that points straight up or down gives zero.
Vector3 level(Vector3 vector) {
    return directionOf({vector.x, 0, vector.z});
}

/// Directions in the scene that count as up and right on the screen.
struct Axes {
    Vector3 forward{0, 0, 1}, right{1, 0, 0};
};

Axes axesOfCamera(bool isTopDown, bool is2D) {
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    // Without a camera, the defaults of Axes apply: z is up on the screen and x is right.
    if (!camera) return {};
    Axes axes{.right = level(camera->right())};
    if (isTopDown)
        axes.forward = -camera->forward();
    else
        axes.forward = is2D ? camera->up() : level(camera->forward());
    // In first person the axes stay exact. Otherwise, in 3D with forward (0, 0, 1) and right (1,
    // 0, 0), right becomes (1, 0, -0.01), so UpRight is (1, 0, 0.99) before normalising and leans
    // towards right.
    if (KickStarter::settingsManager().IsInFirstPerson()) return axes;
    // Avoids an angle exactly between two sprite directions.
    if (is2D)
        axes.right.z -= 0.01f;
    else
        axes.right -= axes.forward * 0.01f;
    return axes;
}

}

Vector3 AdvGame::GetScreenNavMesh(Vector3 worldPosition) {
    const Engine::Camera* camera = KickStarter::CameraMain();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!camera) return worldPosition;
    // Finds the point of the navigation mesh that appears at the same place on the screen. The
    // mask limits the ray to the layer of the mesh, and a miss returns the position unchanged.
    const Engine::Bodies::Hit hit =
        ScreenRay::nearest(camera->worldToScreen(worldPosition), settings.navMeshRaycastLength,
                           Engine::Layers::mask({settings.navMeshLayer}));
    return hit ? hit.point : worldPosition;
}

Vector3 AdvGame::GetCharLookVector(CharDirection direction, const Char* character) {
    const bool isTopDown = SceneSettings::IsTopDown();
    const bool is2D = SceneSettings::CameraPerspective() == CameraPerspective::TwoD;
    // With a character, the directions are relative to its own facing, so Left is its left;
    // without one they follow the screen.
    const auto [forward, right] = character ? Axes{character->TransformForward(), character->TransformRight()}
                                            : axesOfCamera(isTopDown, is2D);
    Vector3 result = forward;
    switch (direction) {
        case CharDirection::Up:
            break;
        case CharDirection::Down:
            result = -forward;
            break;
        case CharDirection::Left:
            result = -right;
            break;
        case CharDirection::Right:
            result = right;
            break;
        case CharDirection::UpLeft:
            // The sum of two directions at right angles is about 1.41 long, so diagonals are
            // normalised: (-1, 0, 1) becomes about (-0.71, 0, 0.71).
            result = directionOf(forward - right);
            break;
        case CharDirection::DownLeft:
            result = directionOf(-forward - right);
            break;
        case CharDirection::UpRight:
            result = directionOf(right + forward);
            break;
        case CharDirection::DownRight:
            result = directionOf(right - forward);
            break;
    }
    // In this view, up on the screen is the camera's y, but directions in the scene use z for it:
    // (0, 1, 0) becomes (0, 0, 1).
    if (is2D && !isTopDown && !character) return directionOf({result.x, 0, result.y});
    return result;
}

Engine::Matrix AdvGame::SetVanishingPoint(const Engine::Camera& camera, Vector2 perspectiveOffset,
                                          bool accountForFOV) {
    const Engine::Matrix present = camera.projection();
    float m00 = present[0][0], m11 = present[1][1];
    if (accountForFOV) {
        // Takes the zoom from the camera's field of view, which is vertical, instead of its
        // present projection.
        m11 = 1 / std::tan(glm::radians(camera.fieldOfView) / 2);
        m00 = m11 / camera.aspect();
    }
    // Size of the view at the near plane. With a field of view of 90, an aspect of 2 and a near
    // plane of 0.1, m11 is 1 and m00 is 0.5, so it is 0.4 wide and 0.2 high. An offset of 0.1 in x
    // then moves the edges from -0.2 and 0.2 to -0.1 and 0.3.
    const float width = 2 * camera.nearPlane / m00, height = 2 * camera.nearPlane / m11;
    const float left = perspectiveOffset.x - width / 2, bottom = perspectiveOffset.y - height / 2;
    return glm::frustum(left, left + width, bottom, bottom + height, camera.nearPlane, camera.farPlane);
}

}
