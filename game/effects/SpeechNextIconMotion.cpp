#include "game/effects/SpeechNextIconMotion.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void SpeechNextIconMotion::onStart() {
    _tween = anchorTo<1>(*_iconRect, _endPosY, _duration)
                 .relative()
                 .ease(Ease::OutQuint)
                 .loops(Tween::endless, Tween::Loop::Yoyo);
}
