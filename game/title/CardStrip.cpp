#include "game/title/CardStrip.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventSystem.h"

using namespace Engine;

void Card::SelectElement() {
    Shade(true);
    _button->select();
}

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
    for (int index = 0; index < count(); ++index)
        if (Card* other = index == currentIndex ? nullptr : card(index)) other->DeSelectElement();
    if (Card* lit = currentIndex < count() ? card(currentIndex) : nullptr) lit->SelectElement();
}

bool CardStrip::HasFocus(int index) const {
    const Card* one = card(index);
    return one && one->_button->isSelected();
}

/// Keeps the focus on the highlighted card, even if a finger has touched another one or nothing.
void CardStrip::onFrame() {
    const EventSystem* events = EventSystem::current();
    const Card* lit = currentIndex < count() ? card(currentIndex) : nullptr;
    if (!events || !lit || HasFocus(currentIndex)) return;
    bool isLost = !events->selected();
    for (int index = 0; index < count(); ++index) isLost |= HasFocus(index);
    if (isLost) lit->_button->select();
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
