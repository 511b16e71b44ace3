#pragma once
#include "vekworks/camera/BackgroundLimits.h"
#include "vekworks/camera/CursorInfluenceCamera.h"
#include "vekworks/core/LerpUtils.h"

namespace Vek {

/// Follows its target across a 2D scene. An orthographic camera moves; a perspective one shifts its vanishing
/// point. Either way, the perspective offset says how far, in scene units or on the near plane.
class GameCamera2D : public CursorInfluenceCamera {
public:
    COMPONENT(GameCamera2D)

    FIELD(bool, lockHorizontal, true);
    FIELD(bool, lockVertical, true);
    FIELD(bool, limitHorizontal);
    FIELD(bool, limitVertical);
    FIELD(Engine::Ref<Engine::SpriteRenderer>, backgroundConstraint);  // sets the limits below
    FIELD(bool, autoScaleToFitBackgroundConstraint);
    FIELD(Engine::Vector2, constrainHorizontal, 0, 0);  // lowest and highest offset
    FIELD(Engine::Vector2, constrainVertical, 0, 0);
    FIELD(Engine::Vector2, freedom, 0, 0);             // how far the target can go before the camera follows
    FIELD(float, dampSpeed, 0.9f);                     // speed of a LerpUtils::FloatLerp; 0 follows immediately
    FIELD(Engine::Vector2, directionInfluence, 0, 0);  // looks ahead in the direction that the target faces
    FIELD(Engine::Vector2, afterOffset, 0, 0);         // added to where it would go
    FIELD(bool, doSnapping);
    FIELD(float, unitSnap, 0.1f);

    /// Records where offsets are measured from: only the first time, unless forced.
    void SetOriginalPosition();
    void ForceRecordOriginalPosition();
    void UpdateBackgroundConstraint();
    void MoveCamera();
    void SetDesired();  // calculates where to move; MoveCamera goes there
    void SetProjection();
    void SnapToOffset();
    void SetCorrectRotation();
    bool IsCorrectRotation() const;
    Engine::Vector2 GetSnapOffset() const;
    void SetPerspectiveOffset(Engine::Vector2 offset) { perspectiveOffset = offset; }
    Engine::Vector2 GetOffsetForPosition(Engine::Vector3 position) const;

    bool Is2D() const override { return true; }
    void _Update() override;
    void MoveCameraInstant() override;
    Engine::Vector2 GetPerspectiveOffset() const override { return GetSnapOffset(); }
    Engine::Camera::Sorting TransparencySortMode() const override { return Engine::Camera::Sorting::Orthographic; }

    void onCreated() override;
    void onEnabled() override;
    void onStart() override;

private:
    void OnTeleport(Engine::SceneObject* teleported);
    void OnUpdatePlayableScreenArea() { UpdateBackgroundConstraint(); }

    Engine::Vector2 perspectiveOffset{0}, desiredOffset{0};
    Engine::Vector3 originalPosition{0};
    bool haveSetOriginalPosition = false;
    BackgroundLimits limits;
    LerpUtils::FloatLerp xLerp, yLerp;
};

}
