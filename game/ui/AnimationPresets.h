#pragma once
#include "engine/motion/Tweens.h"
#include "engine/ui/Graphic.h"

// Movements that a screen has among its fields, so that an author can set them, and plays on a part of itself. Each
// begins anew whenever it is played.

struct FadeAnimation {
    FIELD(float, BeginAlpha, 0);
    FIELD(float, EndAlpha, 1);
    FIELD(Engine::Ease, Ease, Engine::Ease::Linear);
    FIELD(float, Duration);  // seconds, as are all others
    FIELD(float, Delay);
    FIELD(bool, IsIndependentUpdate);  // in pauses too
    Engine::Tween tween;

    void Animate(Engine::Graphic* graphic);
};

struct MoveAnimation {
    FIELD(Engine::Vector2, BeginPos, 0, 0);
    FIELD(Engine::Vector2, EndPos, 0, 0);
    FIELD(Engine::Ease, Ease, Engine::Ease::Linear);
    FIELD(float, Duration);
    FIELD(float, Delay);
    FIELD(bool, IsIndependentUpdate);
    Engine::Tween tween;

    void Animate(Engine::RectTransform* rect);
};

/// Turns for ever.
struct RotateAnimation {
    FIELD(float, BeginZ);  // degrees
    FIELD(float, Speed);   // degrees a second
    FIELD(Engine::Ease, Ease, Engine::Ease::Linear);
    FIELD(float, Delay);
    FIELD(bool, IsIndependentUpdate);
    Engine::Tween tween;

    void Animate(Engine::RectTransform* rect);
};

struct ScaleAnimation {
    FIELD(Engine::Vector3, BeginScale, 0, 0, 0);
    FIELD(Engine::Vector3, EndScale, 1, 1, 1);
    FIELD(Engine::Ease, Ease, Engine::Ease::Linear);
    FIELD(float, Duration);
    FIELD(float, Delay);
    FIELD(bool, IsIndependentUpdate);
    Engine::Tween tween;

    void Animate(Engine::Transform* transform);
};
