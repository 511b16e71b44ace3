#pragma once
#include "vekworks/character/SpriteSide.h"

namespace Engine {
class SceneObject;
class Transform;
}

namespace Vek {

class FollowSortingMap;

/// The sprite of a 2D character, on a child object. It faces the viewer, and its size and sorting depend on its
/// position in the scene.
class CharSprite : public SpriteSide {
public:
    FIELD(Engine::Ref<Engine::Transform>, spriteChild);
    FIELD(RotateSprite3D, rotateSprite3D, RotateSprite3D::CameraFacingDirection);
    FIELD(bool, lockScale);
    FIELD(float, spriteScale, 1);

    FollowSortingMap* GetFollowSortingMap() const { return followSortingMap; }
    void ReleaseSorting();

protected:
    /// Stores the authored state.
    void BeginSprite(const Engine::SceneObject& figure);
    /// Chooses the sprite direction for the way the character faces.
    void PrepareSpriteChild(Engine::Vector3 forward, bool isCustom);
    /// Turns the sprite to the viewer, in a 3D scene as rotateSprite3D says. Seen from straight above, it turns with
    /// the character, unless `isFlat` is set.
    void UpdateSpriteChild(Engine::Vector3 place, Engine::Quaternion rotation, bool isFlat);
    void UpdateScale(Engine::Transform& figure);
    float SpeedInPicture() const { return sortingMapScale; }  // slower where characters are drawn smaller

private:
    Engine::Ref<FollowSortingMap> followSortingMap;
    float sortingMapScale = 1;
    bool isScaled = false;  // by a lock or a map; without them it returns to its original scale
    Engine::Vector3 originalScale{1};
};

}
