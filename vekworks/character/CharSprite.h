#pragma once
#include "vekworks/character/SpriteSide.h"

namespace Engine {
class SceneObject;
class Transform;
}

namespace Vek {

class FollowSortingMap;

/// The picture of a drawn figure, an object below it: turned to the viewer, and as large and as deep as its place in the
/// scene makes it.
class CharSprite : public SpriteSide {
public:
    FIELD(Engine::Ref<Engine::Transform>, spriteChild);
    FIELD(RotateSprite3D, rotateSprite3D, RotateSprite3D::CameraFacingDirection);
    FIELD(bool, lockScale);
    FIELD(float, spriteScale, 1);

    FollowSortingMap* GetFollowSortingMap() const { return followSortingMap; }
    void ReleaseSorting();

protected:
    /// As it was made.
    void BeginSprite(const Engine::SceneObject& figure);
    /// The side that is seen of a figure that looks this way.
    void PrepareSpriteChild(Engine::Vector3 forward, bool isCustom);
    /// A flat one lies in the picture; any other turns with the figure where the camera looks down.
    void UpdateSpriteChild(Engine::Vector3 place, Engine::Quaternion rotation, bool isFlat);
    void UpdateScale(Engine::Transform& figure);
    float SpeedInPicture() const { return sortingMapScale; }  // slower where everything is smaller

private:
    Engine::Ref<FollowSortingMap> followSortingMap;
    float sortingMapScale = 1;
    Engine::Vector3 originalScale{1};
};

}
