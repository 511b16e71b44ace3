#pragma once
#include "engine/motion/Tweens.h"
#include "engine/ui/Graphic.h"

// Animations that a screen has as fields, so that authors can adjust them, and plays on one of its parts. Playing
// one again restarts it.

struct FadeAnimation {
    FIELD(float, BeginAlpha, 0);
    FIELD(float, EndAlpha, 1);
    FIELD(Engine::Ease, Ease, Engine::Ease::Linear);
    FIELD(float, Duration);  // seconds, like all other times
    FIELD(float, Delay);
    FIELD(bool, IsIndependentUpdate);  // ignores pauses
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

/// Rotates forever.
struct RotateAnimation {
    FIELD(float, BeginZ);  // degrees
    FIELD(float, Speed);   // degrees per second; the other way below 0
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
