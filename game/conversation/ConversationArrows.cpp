#include "game/conversation/ConversationArrows.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void ConversationArrows::Init() {
    if (!rectTr || !group || std::exchange(initialized, true)) return;
    endSize = rectTr->sizeDelta();
    const auto swellTo = [this](float size) { return tween<&ConversationArrows::swelling>(*this, size, 0.5f); };
    loopSequence = Sequence().wait(0.8f).append(swellTo(1.02f)).append(swellTo(1)).loops(Tween::endless).unscaled();
    loopSequence.pause();
}

void ConversationArrows::Show() {
    if (isShown) return;
    Hide();
    isShown = initialized;
    if (!initialized) return;
    showSequence = Sequence()
                       .insert(0, tween<&ConversationArrows::swelling>(*this, 1.04f, 0.5f).ease(Ease::OutQuint))
                       .insert(0, fadeTo(*group, 1, 0.6f).ease(Ease::InQuint))
                       .append(tween<&ConversationArrows::swelling>(*this, 1, 0.1f))
                       .ease(Ease::OutQuint)
                       .unscaled()
                       .onEnd([this] { loopSequence.restart(); });
}

void ConversationArrows::Hide() {
    isShown = false;
    Init();
    if (!initialized) return;
    showSequence.kill();
    loopSequence.pause();
    group->alpha = 0;
}

void ConversationArrows::Reach(float first, float last) {
    const RectTransform* parent = rectTr ? rectTr->parent() : nullptr;
    if (!line || !parent) return;
    Init();
    float top = first + room;
    const float bottom = last - room;
    if (corner) {  // in some languages it stands on this side
        const auto corners = corner->worldCorners();
        const Vector3 from = parent->toLocal(corners[0]), to = parent->toLocal(corners[2]);
        const Rect own = parent->rect();
        if (from.x < own.x + own.width && to.x > own.x) top = std::min(top, from.y - room);
    }
    for (RectTransform* one : {rectTr.get(), line.get()}) one->setAnchoredPosition({0, (top + bottom) / 2});
    endSize.y = top - bottom;
    line->setSizeDelta({line->sizeDelta().x, endSize.y});
}

void ConversationArrows::onAfterFrame() {
    if (initialized) rectTr->setSizeDelta(endSize * swelling);
}
