#include "game/hud/HintWay.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/hud/AnyHint.h"
#include "game/hud/InGameInfoCell.h"
#include "game/hud/InGameManage.h"

using namespace Engine;

void HintWay::GlideTo(Vector2 to, float leastNow, bool slides) {
    const Vector3 now = hint.transform().localPosition();
    const bool isSlidingIn = phase == SlidingIn && to.x == 0;
    if (!place && isSlidingIn) {
        hint.transform().setLocalPosition({now.x, to.y, 0});
    } else if (!place || place->y != to.y || (!slides && place->x != to.x)) {
        hint.transform().setLocalPosition({hint.IsInView() ? to.x : now.x, to.y, 0});
        shown = 0;
    }
    place = to;
    least = leastNow;
}

bool HintWay::IsComing() const {
    return !place || phase == SlidingIn || !hint.IsInView() || hint.transform().localPosition().x > place->x + 1;
}

bool HintWay::Go() {
    if (phase == SlidingIn) return SlideIn();
    if (phase == Gliding) Glide();
    return false;
}

/// Starts at the template's position, or fades in beside another one.
bool HintWay::SlideIn() {
    elapsedTime += Time::delta();
    const float t = elapsedTime / duration, end = place ? place->x : 0;
    Vector3 now = hint.transform().localPosition();
    now.x += (end > 0 ? 1 : moveCurve.at(t)) * (end - now.x);
    if (t >= 1) {
        phase = Gliding;
        now.x = end;
    }
    hint.transform().setLocalPosition(now);
    return phase == Gliding;
}

void HintWay::Glide() {
    if (!place || nudging.isAlive()) return;
    Vector3 now = hint.transform().localPosition();
    const bool isInView = hint.IsInView();
    now.x = lerp(now.x, isInView ? place->x : 0, nearing(18, Time::delta()));
    if (isInView) now.x = std::max(now.x, least);
    hint.transform().setLocalPosition(now);
}

void HintWay::Nudge() {
    nudging = ::Nudge(hint);
}

float HintWay::PartInView() const {
    const RectTransform* rect = hint.plate.rectTransform;
    const RectTransform* panel = hint.inGameManage ? hint.inGameManage->panel.layout_Panel.get() : nullptr;
    const float x = hint.transform().localPosition().x + (panel ? panel->anchoredPosition().x : 0);
    return rect ? clamp01(1 + x / rect->size().x) : 1;
}

void HintWay::Fade() {
    auto* group = hint.get<CanvasGroup>();
    if (!group) return;
    shown = lerp(shown, phase == FadingOut ? 0 : 1, nearing(12, Time::delta()));
    const float part = PartInView();
    group->alpha = part * part * shown;
    group->blocksPointer = hint.IsInView();
}

/// The way it came. Beside another one it fades, or it would pass over that and take its taps.
void HintWay::Leave() {
    phase = place && place->x > 0 ? FadingOut : SlidingOut;
    constexpr float time = 0.3f;
    RectTransform* rect = hint.plate.rectTransform;
    const Sequence sequence;
    if (phase == FadingOut)
        sequence.wait(time);
    else if (rect)
        sequence.append(anchorTo<0>(*rect, -hint.plate.LongestWidth(), time).ease(Ease::OutExpo));
    sequence.boundTo(&hint).onEnd([this] { destroy(&hint.object()); });
}
