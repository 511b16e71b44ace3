#include "game/conversation/ConversationQuestionCursor.h"

#include "engine/motion/Tweens.h"

using namespace Engine;

void ConversationQuestionCursor::ShowCursor(Vector3 pos) {
    HideCursor();
    rectTr->setPosition(pos);
    rectTr->setSizeDelta({0, 0});
    showCursorSequence = Sequence()
                             .insert(0, fadeTo(*group, 1, 0.15f).ease(Ease::InCirc))
                             .insert(0, sizeTo(*rectTr, endSize, 0.15f).ease(Ease::OutCubic))
                             .unscaled();
}

void ConversationQuestionCursor::Follow(Vector3 pos, Vector2 size) {
    rectTr->setPosition(pos);
    endSize = size;
    if (!showCursorSequence.isAlive()) rectTr->setSizeDelta(size);
}

void ConversationQuestionCursor::HideCursor() {
    showCursorSequence.kill();
    group->alpha = 0;
    followed = nullptr;
}
