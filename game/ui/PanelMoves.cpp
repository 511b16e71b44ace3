/*
 * Starts moves, fades and turns of things on the screen; a call sets up a tween and returns while
 * it runs. PanelScrollTop measures panel and canvas in onStart, and ScrollStart needs those
 * numbers. SavingUIAnimation and LocalMoveList note where they began, the one to be put back
 * there, the other to stray around it. CardTurnAnimation holds on to its sequence so that it can
 * be stopped.
 */
#include "game/ui/PanelMoves.h"

#include "engine/core/Random.h"
#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/platform/Screen.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Engine;

namespace {

RectTransform& rectOf(const Component& component) {
    return static_cast<RectTransform&>(component.transform());
}
RectTransform* rectOf(const SceneObject* object) {
    return object ? object->get<RectTransform>() : nullptr;
}

Tween closeAcross(RectTransform& panel, float seconds) {
    return sizeTo<0>(panel, 0, seconds).ease(Ease::InSine);
}

}

void PanelScrollTop::onStart() {
    const RectTransform* canvas = rectOf(_canvas);
    scroll_height = canvas ? canvas->sizeDelta().y : float(Screen::height());
    height = rectOf(*this).sizeDelta().y;
    // A panel without a height of its own counts as one canvas high.
    if (height == 0) height = scroll_height;
}

void PanelScrollTop::ScrollStart() {
    const RectTransform* canvas = rectOf(_canvas);
    const RectTransform* end = rectOf(end_target);
    // A panel of 3000 in a canvas of 1080 goes to y 4080, its own length and one canvas more.
    float y = height + scroll_height;
    // With the same canvas, an end target at y -2000 and a scale of 1, y is 540 + 2000 = 2540.
    if (IsEndTarget && end)
        y = (canvas ? canvas->sizeDelta().y : scroll_height) / 2 -
            end->anchoredPosition().y * transform().localScale().y;
    anchorTo(rectOf(*this), {0, y}, descTime).ease(Ease::Linear);
}

void PanelScrollTop::StartAlpha() {
    auto* group = get<CanvasGroup>();
    if (!group) return;
    fadeTo(*group, 1, descTime);
    // Input is accepted from the start of the fade, not from its end.
    group->interactable = group->blocksPointer = true;
}

void PanelScrollTop::AssistMenu() {
    const Vek::MainCamera* camera = Vek::KickStarter::mainCamera();
    // The menu isn't opened during a camera fade, nor while any of its darkness remains.
    if (!camera || camera->isFading() || camera->GetFadeAlpha() > 0) return;
    if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName("Msgbox")) menu->TurnOn(false);
}

void CanvasPanelMove::MoveX() {
    anchorTo<0>(rectOf(*this), move_x, duration).ease(Ease::Linear).snapped();
}
void CanvasPanelMove::SizeXZero() {
    closeAcross(rectOf(*this), duration);
}
void CanvasPanelMoveY::MoveX() {
    anchorTo<1>(rectOf(*this), move_y, duration).ease(Ease::Linear).snapped();
}
void CanvasPanelMoveY::SizeXZero() {
    closeAcross(rectOf(*this), duration);
}

void FadeUtil::StartFadeCanvasGroup() {
    if (auto* group = TargetObj ? TargetObj->get<CanvasGroup>() : nullptr) fadeTo(*group, endValue, duration);
}
// Here `duration` is the wait before the scaling, which itself takes half a second.
void FadeUtil::StartScale() {
    if (target()) scaleTo(*target(), 1.1f, 0.5f).delay(duration).ease(Ease::OutBounce);
}
void FadeUtil::StartScaleTitle() {
    if (target()) scaleTo(*target(), 1.1f, 0.5f).delay(duration).ease(Ease::OutBack, 2);
}

void CameraFadeSplit::ShrinkAndDeactivateCamera() {
    if (auto* rect = get<RectTransform>()) anchorTo(*rect, {0, 0}, animationDuration).ease(Ease::InOutQuad);
}

void SavingUIAnimation::onEnabled() {
    originalPosition = transform().localPosition();
    originalRotation = transform().localRotation();
}

void SavingUIAnimation::ResetPositionAndRotation() {
    transform().setLocalPosition(originalPosition);
    transform().setLocalRotation(originalRotation);
}

void SavingUIAnimation::onStart() {
    Sequence turning;
    // With a dummy, one round lasts 0.2 + 0.8 seconds. The loops add up, so the dummy stands at
    // 180 degrees after the first round and at 360 after the second.
    if (dummy) turning.append(spinTo(*dummy, {0, 0, 180}, 0.2f).relative());
    turning.append(spinTo(transform(), {0, 0, -360}, 0.8f).relative().ease(Ease::InBack))
        .loops(Tween::endless, Tween::Loop::Incremental)
        .boundTo(this);
}

void LocalMoveList::onStart() {
    start_pos = transform().localPosition();
    Stream(everyFrame()).throttle(updateTime).listen(this, [this] {
        if (!isActive()) return;
        const Vector2 stray(float(Random::range(minX, maxX)), float(Random::range(minY, maxY)));
        // Each stray is added to the starting place, not to the current one, so the object can't
        // drift away.
        transform().setLocalPosition(Vector3(start_pos + stray, 0));
    });
}

void CardTurnAnimation::CardTurn() {
    // An earlier turn must end first, or two sequences would turn the same card.
    CardTurnCancel();
    if (!_transform) return;
    RectTransform& card = *_transform;
    const Vector3 leap = card.localScale() * 0.15f;
    _sequence = Sequence()
                    .append(turnTo(card, {0, 90, 0}, 0.25f))
                    .call([this] {
                        // At 90 degrees the card is seen edge-on, so the change of face goes
                        // unnoticed.
                        if (_image) _image->sprite = _turnEndSprite;
                    })
                    .append(turnTo(card, {0, 180, 0}, 0.25f))
                    .join(scaleTo(card, leap, 0.2f).punch(1))
                    .boundTo(this);
}
