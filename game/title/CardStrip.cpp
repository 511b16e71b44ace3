#include "game/title/CardStrip.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventSystem.h"

using namespace Engine;

void CardStrip::onCreated() {
    if (_rectTransform) home = _rectTransform->anchoredPosition().x;
}

void CardStrip::Slide(int cards) {
    if (IsSlideTweenerActive()) return;
    const int next = std::clamp(currentIndex + cards, 0, std::max(count() - 1, 0));
    if (next == currentIndex) return;
    currentIndex = next;
    if (_rectTransform) _slideTweener = anchorTo<0>(*_rectTransform, home - float(currentIndex) * _interval, 0.1f);
    ElementSelect();
}

void CardStrip::PutAt(int card) {
    currentIndex = std::clamp(card, 0, std::max(count() - 1, 0));
    if (_rectTransform)
        _rectTransform->setAnchoredPosition(
            {home - float(currentIndex) * _interval, _rectTransform->anchoredPosition().y});
}

bool CardStrip::IsHeld() const {
    return _rectTransform && !IsSlideTweenerActive() &&
           std::abs(_rectTransform->anchoredPosition().x - home + float(currentIndex) * _interval) > 20;
}

void CardStrip::ElementSelect() {
    for (int card = 0; card < count(); ++card)
        if (card != currentIndex) Light(card, false);
    if (currentIndex < count()) Light(currentIndex, true);
}

/// Keeps the focus on the highlighted card, even if a finger has touched another one or nothing.
void CardStrip::onFrame() {
    EventSystem* events = EventSystem::current();
    Button* lit = currentIndex < count() ? button(currentIndex) : nullptr;
    if (!events || !lit) return;
    const SceneObject* selected = events->selected();
    bool isOtherCard = false;
    for (int card = 0; selected && card < count(); ++card)
        isOtherCard |= card != currentIndex && button(card) && selected == &button(card)->object();
    if (!selected || isOtherCard) lit->select();
}

void CardStrip::onAfterFrame() {
    const auto put = [this](RectTransform* beside, int card) {
        if (beside && _rectTransform)
            beside->setAnchoredPosition(
                {_rectTransform->anchoredPosition().x + float(card) * _interval, beside->anchoredPosition().y});
    };
    put(before, 0);
    put(after, std::max(count() - 1, 0));
    for (RectTransform* one : aroundLit) put(one, currentIndex);
}
