#pragma once
#include "vekworks/camera/BackgroundLimits.h"
#include "vekworks/camera/_Camera.h"

namespace Vek {

ENUMERATION(RotationLock, Free, Locked, Limited)

/// Lets the player drag the view across a 2D scene. When released, it glides to a stop.
class GameCamera2DDrag : public _Camera {
public:
    COMPONENT(GameCamera2DDrag)

    FIELD(RotationLock, xLock, RotationLock::Free);
    FIELD(RotationLock, yLock, RotationLock::Free);
    // The default speeds suit a perspective camera. An orthographic one needs thousands to follow the finger.
    FIELD(float, xSpeed, 5);
    FIELD(float, ySpeed, 5);
    FIELD(float, xAcceleration, 5);
    FIELD(float, xDeceleration, 5);
    FIELD(float, yAcceleration, 5);
    FIELD(float, yDeceleration, 5);
    FIELD(bool, invertX);
    FIELD(bool, invertY);
    // Used if the axis is limited
    FIELD(float, minX);
    FIELD(float, maxX);
    FIELD(float, minY);
    FIELD(float, maxY);
    FIELD(float, xOffset);  // added to the position
    FIELD(float, yOffset);
    FIELD(Engine::Ref<Engine::SpriteRenderer>, backgroundConstraint);  // sets the limits above
    FIELD(bool, autoScaleToFitBackgroundConstraint);

    void SetOriginalPosition() { originalPosition = transform().position(); }
    void UpdateBackgroundConstraint();
    void SetProjection();
    void SetPosition(Engine::Vector2 position) { place = position; }
    Engine::Vector2 GetPosition() const { return place; }
    virtual Engine::Vector2 GetInputVector() const;

    bool Is2D() const override { return isEngine2D; }
    void _Update() override;
    Engine::Vector2 GetPerspectiveOffset() const override { return perspectiveOffset; }

    void onCreated() override;
    void onEnabled() override;

private:
    struct Axis {
        RotationLock lock;
        float speed, acceleration, deceleration;
        bool isInverted;
        float lowest, highest, offset;
    };
    void Move(int which, const Axis& axis);
    void Glide(int which, const Axis& axis);
    void OnUpdatePlayableScreenArea() { UpdateBackgroundConstraint(); }

    Engine::Vector2 speed{0}, place{0}, perspectiveOffset{0};
    Engine::Vector3 originalPosition{0};
    bool isEngine2D = false;
    BackgroundLimits limits;
};

}
