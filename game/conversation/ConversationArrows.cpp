#include "game/conversation/ConversationArrows.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void ConversationArrows::Init() {
    if (!rectTr || !group || std::exchange(initialized, true)) return;
    endSize = rectTr->sizeDelta();
    loopSequence = Sequence()
                       .wait(0.8f)
                       .append(sizeTo(*rectTr, endSize * 1.02f, 0.5f))
                       .append(sizeTo(*rectTr, endSize, 0.5f))
                       .loops(Tween::endless)
                       .unscaled();
    loopSequence.pause();
}

void ConversationArrows::Show() {
    Hide();
    if (!initialized) return;
    showSequence = Sequence()
                       .insert(0, sizeTo(*rectTr, endSize * 1.04f, 0.5f).ease(Ease::OutQuint))
                       .insert(0, fadeTo(*group, 1, 0.6f).ease(Ease::InQuint))
                       .append(sizeTo(*rectTr, endSize, 0.1f))
                       .ease(Ease::OutQuint)
                       .unscaled()
                       .onEnd([this] { loopSequence.restart(); });
}

void ConversationArrows::Hide() {
    Init();
    if (!initialized) return;
    showSequence.kill();
    loopSequence.pause();
    group->alpha = 0;
}
