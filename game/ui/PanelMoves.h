#pragma once
#include "engine/motion/Tween.h"
#include "engine/picture/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

// Moves and fades that buttons, animations and timelines start.

/// Scrolls a long panel through its canvas, as credits do.
class PanelScrollTop : public Engine::Component {
public:
    COMPONENT(PanelScrollTop)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, descTime, 1);
    FIELD(Engine::Ref<Engine::SceneObject>, end_target);  // where it ends,
    FIELD(bool, IsEndTarget);                             // if that is to count
    FIELD(Engine::Ref<Engine::SceneObject>, _canvas);

    void ScrollStart();
    void StartAlpha();
    void AssistMenu();
    void onStart() override;

private:
    float height = 0, scroll_height = 0;
};

class CanvasPanelMove : public Engine::Component {
public:
    COMPONENT(CanvasPanelMove)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, duration, 1);
    FIELD(float, move_x);
    void MoveX();
    void SizeXZero();
};

class CanvasPanelMoveY : public Engine::Component {
public:
    COMPONENT(CanvasPanelMoveY)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, duration, 1);
    FIELD(float, move_y);
    void MoveX();  // along y
    void SizeXZero();
};

class FadeUtil : public Engine::Component {
public:
    COMPONENT(FadeUtil)
    FIELD(Engine::Ref<Engine::SceneObject>, TargetObj);
    FIELD(float, endValue, 1);
    FIELD(float, duration, 0.5f);
    void StartFadeCanvasGroup();
    void StartScale();
    void StartScaleTitle();

private:
    Engine::Transform* target() const { return TargetObj ? &TargetObj->transform() : nullptr; }
};

class CameraFadeSplit : public Engine::Component {
public:
    COMPONENT(CameraFadeSplit)
    FIELD(float, animationDuration, 1);
    void ShrinkAndDeactivateCamera();
};

/// Turns while the game is being saved.
class SavingUIAnimation : public Engine::Component {
public:
    COMPONENT(SavingUIAnimation)
    FIELD(Engine::Ref<Engine::RectTransform>, dummy);  // turns against it
    void ResetPositionAndRotation();
    void onEnabled() override;
    void onStart() override;

private:
    Engine::Vector3 originalPosition{0};
    Engine::Quaternion originalRotation{1, 0, 0, 0};
};

/// Wanders about its place by whole units.
class LocalMoveList : public Engine::Component {
public:
    COMPONENT(LocalMoveList)
    FIELD(int, minX, 0);
    FIELD(int, maxX, 10);
    FIELD(int, minY, 0);
    FIELD(int, maxY, 10);
    FIELD(float, updateTime, 1);
    void onStart() override;

private:
    Engine::Vector2 start_pos{0};
};

/// Turns a card over.
class CardTurnAnimation : public Engine::Component {
public:
    COMPONENT(CardTurnAnimation)
    FIELD(Engine::Ref<Engine::Image>, _image);
    FIELD(Engine::Ref<Engine::RectTransform>, _transform);
    FIELD(Engine::Ref<Engine::Sprite>, _turnEndSprite);  // its other face, which is seen from behind
    void CardTurn();
    void CardTurnCancel() { _sequence.kill(); }  // where it is

private:
    Engine::Tween _sequence;
};
