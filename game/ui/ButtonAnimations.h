#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

// How buttons move under the finger, in pauses too.

/// Shrinks a little while it is pressed.
class ButtonOnClickAnimation : public Engine::Component {
public:
    COMPONENT(ButtonOnClickAnimation)
    FIELD(Engine::Ref<Engine::RectTransform>, animationTargetTransform);
    FIELD(Engine::Ref<Engine::Button>, button);
    void onStart() override;
};

/// Slides to another place while it is pressed.
class BackButtonOnClickAnimation : public Engine::Component {
public:
    COMPONENT(BackButtonOnClickAnimation)
    FIELD(Engine::Ref<Engine::RectTransform>, animationTarget);
    FIELD(Engine::Vector2, targetPointerDownPos, 0, 0);
    FIELD(Engine::Vector2, targetPointerUpPos, 0, 0);
    FIELD(Engine::Ref<Engine::Button>, button);
    void onStart() override;
};

class TitleButton;

/// Title buttons of which one at most is focused.
class TitleButtonGroupManager : public Engine::Component {
public:
    COMPONENT(TitleButtonGroupManager)
    void Register(TitleButton* button);
    void Focus(const TitleButton* focused);  // none blurs all

private:
    std::vector<Engine::Ref<TitleButton>> buttons;
};

/// Its focused look is drawn from left to right.
class TitleButton : public Engine::Component, public Engine::HoverTarget, public Engine::SelectionTarget {
public:
    COMPONENT(TitleButton)
    FIELD(Engine::Ref<Engine::Image>, clipping);  // what is drawn
    FIELD(Engine::Ref<Engine::CanvasGroup>, _onFocusGroup);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _onBlurGroup);

    void Focus();
    void Blur();

    void onStart() override;
    void onPointerEnter(Engine::PointerEvent& event) override;
    void onSelected() override;
    void onDeselected() override;

private:
    void Show(bool focused);
    Engine::Ref<TitleButtonGroupManager> groupManager;
    Engine::Tween currentTween;
};
