#include "game/effects/CardTurnAnimation.h"

#include "engine/motion/Tweens.h"
#include "game/common/InPauses.h"

using namespace Engine;

void CardTurnAnimation::CardTurn() {
    CardTurnCancel();
    RectTransform& card = *_transform;
    const Vector3 leap = card.localScale() * 0.15f;
    _sequence = AlsoInPauses(Sequence()
                                 .append(turnTo(card, {0, 90, 0}, 0.25f))
                                 .call([this] {
                                     if (_image) _image->sprite = _turnEndSprite;
                                 })
                                 .append(turnTo(card, {0, 180, 0}, 0.25f))
                                 .join(scaleTo(card, leap, 0.2f).punch(1))
                                 .boundTo(this));
}
