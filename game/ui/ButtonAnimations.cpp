#include "game/ui/ButtonAnimations.h"

#include "engine/core/ClassOf.h"
#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/EventTrigger.h"

using namespace Engine;

void ButtonOnClickAnimation::onStart() {
    EventTrigger& trigger = EventTrigger::of(button->object());
    const auto press = [this](bool isDown) {
        return [this, isDown](PointerEvent&) {
            isPressed = isDown;
            if (animationTargetTransform) scaleTo(*animationTargetTransform, isDown ? 0.9f : 1, 0.1f).unscaled();
        };
    };
    trigger.onDown.add(this, press(true));
    trigger.onUp.add(this, press(false));
}

/// Its screen may close while a finger holds it, and then no release comes.
void ButtonOnClickAnimation::onDisabled() {
    if (!std::exchange(isPressed, false) || !animationTargetTransform) return;
    Tweens::kill(animationTargetTransform.get());
    animationTargetTransform->setLocalScale(Vector3(1));
}

void BackButtonOnClickAnimation::onStart() {
    constexpr double atMostEvery = 0.15;  // seconds
    EventTrigger& trigger = EventTrigger::of(button->object());
    const auto slideTo = [this](Vector2 to) {
        if (animationTarget) anchorTo(*animationTarget, to, 0.15f).unscaled();
    };
    Stream(trigger.onDown).throttle(atMostEvery, &Time::real).listen(this, [this, slideTo](PointerEvent&) {
        releasing.kill();
        isPressed = true;
        slideTo(targetPointerDownPos);
    });
    // A release that comes too soon after the last one has to wait: without it the button would stay pressed.
    trigger.onUp.add(this, [this, slideTo](PointerEvent&) {
        releasing.kill();
        releasing = callAfter(float(std::max(releasedAt + atMostEvery - Time::real(), 0.0)), this, [this, slideTo] {
                        releasedAt = Time::real();
                        isPressed = false;
                        slideTo(targetPointerUpPos);
                    }).unscaled();
    });
}

void BackButtonOnClickAnimation::onDisabled() {
    releasing.kill();
    if (!std::exchange(isPressed, false) || !animationTarget) return;
    Tweens::kill(animationTarget.get());
    animationTarget->setAnchoredPosition(targetPointerUpPos);
}

void TitleButtonGroupManager::Register(TitleButton* button) {
    if (std::ranges::find(buttons, button, &Ref<TitleButton>::get) == buttons.end()) buttons.push_back(button);
}

void TitleButtonGroupManager::Focus(const TitleButton* focused) {
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (!buttons[i]) continue;
        if (buttons[i] == focused)
            buttons[i]->Focus();
        else
            buttons[i]->Blur();
    }
}

void TitleButton::onStart() {
    groupManager = object().getAbove<TitleButtonGroupManager>();
    if (groupManager) groupManager->Register(this);
    if (clipping) clipping->filled = 0;
}

void TitleButton::onPointerEnter(PointerEvent& /*event*/) {
    EventSystem* events = EventSystem::current();
    if (events && events->selected() == &object()) return;  // its highlight would flash
    if (groupManager) groupManager->Focus(this);
    if (events) {
        events->select(nullptr);
        events->select(&object());
    }
}

void TitleButton::onSelected() {
    if (groupManager) groupManager->Focus(this);
}

void TitleButton::onDeselected() {
    const auto* button = get<Button>();
    const bool isChosen = button && !button->interactable;  // it stays lit while the title fades out
    if (groupManager && !isChosen) groupManager->Focus(nullptr);
}

void TitleButton::Show(bool focused) {
    currentTween.kill();
    if (_onFocusGroup) _onFocusGroup->alpha = focused ? 1 : 0;
    if (_onBlurGroup) _onBlurGroup->alpha = focused ? 0 : 1;
}

void TitleButton::Focus() {
    Show(true);
    if (clipping) currentTween = tween<&Image::filled>(*clipping, 1, 0.2f).ease(Ease::OutSine).unscaled();
}

void TitleButton::Blur() {
    Show(false);
    if (clipping) clipping->filled = 0;
}
