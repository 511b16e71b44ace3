/*
 * Keeps a character's sprite child turned, mirrored and scaled to suit the view. BeginSprite must
 * run first, as it stores the scale and finds the sorting map follower that the scaling relies on.
 * PrepareSpriteChild then picks the side to show, UpdateSpriteChild mirrors and rotates the child,
 * and UpdateScale sizes the whole figure.
 */
#include "vekworks/character/CharSprite.h"

#include "engine/scene/SceneObject.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

void CharSprite::BeginSprite(const Engine::SceneObject& figure) {
    // UpdateScale multiplies this value, so it has to be read before any scaling, or the factors
    // would add up.
    originalScale = figure.transform().localScale();
    followSortingMap = figure.getBelow<FollowSortingMap>(true);
    spriteDirectionData_.CalcDirections();
}

void CharSprite::PrepareSpriteChild(Vector3 forward, bool isCustom) {
    if (!spriteChild) return;
    Vector3 back{0, 0, 1}, right{1, 0, 0};
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    if (!SceneSettings::IsTopDown() && !SceneSettings::IsEngine2D() && camera) {
        right = glm::normalize(camera->right());
        // A camera whose right is (1, 0, 0) gives (0, 0, 1), the same as the default. A character
        // facing that way shows its back.
        back = glm::normalize(glm::cross(right, Vector3(0, 1, 0)));  // also if it looks straight down
    }
    // The direction must not be zero, since it has no unit vector.
    forward = glm::normalize(forward);
    UpdateSide(glm::dot(back, forward), glm::dot(right, forward), isCustom);
}

void CharSprite::UpdateSpriteChild(Vector3 place, Engine::Quaternion rotation, bool isFlat) {
    if (!spriteChild) return;
    Engine::Transform& child = *spriteChild;
    if (frameFlipping != Vek_2DFrameFlipping::None) {
        const Vector3 scale = child.localScale();
        // The sign of x should be negative just when the sprite is mirrored. If it already fits,
        // the scale is left alone.
        if ((scale.x > 0) == IsMirrored()) child.setLocalScale({-scale.x, scale.y, scale.z});
    }

    const Vector3 own = child.localEuler();
    const Engine::Transform* camera = KickStarter::CameraMainTransform();
    Engine::Quaternion wanted = child.rotation();
    if (SceneSettings::IsTopDown()) {
        wanted = isFlat ? Engine::rotationOf({90, 0, own.z}) : Engine::rotationOf({90, 0, 0}) * rotation;
    } else if (SceneSettings::IsEngine2D()) {
        wanted = Engine::rotationOf({0, 0, own.z});
    } else if (camera && rotateSprite3D == RotateSprite3D::CameraFacingDirection) {
        wanted = Engine::rotationOf({own.x, camera->euler().y, own.z});
    } else if (camera && rotateSprite3D == RotateSprite3D::RelativePositionToCamera) {
        // For a way of (3, 0, 3) the sprite turns by 45 degrees about Y and isn't tilted.
        const Vector3 way = place - camera->position();
        wanted = Engine::rotationOf({glm::degrees(-std::atan2(way.y, glm::length(Vector2(way.x, way.z)))),
                                     glm::degrees(std::atan2(way.x, way.z)), 0});
    } else if (camera) {
        wanted = camera->rotation();
    }
    // A quaternion and its negative are the same rotation, hence the absolute value. Without a
    // camera in a 3D scene, wanted is still the present rotation and nothing is set.
    if (std::abs(glm::dot(wanted, child.rotation())) < 0.9999999f) child.setRotation(wanted);
}

void CharSprite::UpdateScale(Engine::Transform& figure) {
    if (!followSortingMap) return;
    if (!lockScale) spriteScale = followSortingMap->GetLocalScale();
    // When a scale of 0.5 drops to 0, wasScaled allows one more write, which restores the original
    // scale. After that the figure's scale isn't touched.
    const bool wasScaled = std::exchange(isScaled, spriteScale > 0);
    const Vector3 scale = originalScale * (isScaled ? spriteScale : 1);
    if ((isScaled || wasScaled) && figure.localScale() != scale) figure.setLocalScale(scale);
    sortingMapScale = lockScale ? spriteScale : followSortingMap->GetLocalSpeed();
}

void CharSprite::ReleaseSorting() {
    if (followSortingMap) followSortingMap->ReleaseSorting();
}

}
