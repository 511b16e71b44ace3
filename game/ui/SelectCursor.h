#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "game/input/InputSourceSeeker.h"

/// Placed on a control: adjusts the selection frame around it.
class CursorInformation : public Engine::Component {
public:
    COMPONENT(CursorInformation)
    FIELD(Engine::Vector3, cursorOffset, 0, 0, 0);  // in the control's own units
    FIELD(Engine::Vector2, cursorSize, 100, 100);

    Engine::Vector3 CursorPosition() const { return transform().toWorld(cursorOffset); }
    Engine::Vector2 CursorSize() const { return cursorSize; }
};

/// The frame around whatever keys and pads have selected. It is hidden when playing by touch.
class SelectCursor : public Engine::Component {
public:
    COMPONENT(SelectCursor)
    using NeedsTransform = Engine::RectTransform;
    FIELD(Engine::Ref<Engine::CanvasGroup>, cursor);

    void MoveCursorToObject(const Engine::SceneObject* selected);
    void HideCursor();
    /// Makes it larger than its target needs, by this factor.
    void SizeTween(float sizeUpRate, float duration);
    void KillCursorPositionTween() { cursorPositionTween.kill(); }
    void KillCursorSizeTween() { cursorSizeTween.kill(); }

    bool ChaseTargetEnable() const { return chaseTargetEnable; }
    void setChaseTargetEnable(bool isOn);  // while off, it doesn't follow the selection

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;

private:
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void MoveToSelection();

    Engine::Ref<Engine::RectTransform> cursorRectTr;
    Engine::Ref<Engine::SceneObject> selection;  // as last seen
    Engine::Vector3 selectionPlace{0, 0, 0};     // it may still be moving
    bool chaseTargetEnable = true;
    Engine::Tween cursorSizeTween, cursorPositionTween;
    Engine::Vector2 defaultSize{0, 0};
    Engine::Vector2 overrideDefaultSize{0, 0};  // of the current target
};
