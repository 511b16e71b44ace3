#include "game/conversation/ConversationLock.h"

#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"

using namespace Engine;

void ConversationLock::ShowLock() {
    const bool isFirstLock = NumberOf(lockPicture) == 1;
    if (lock1) lock1->alpha = isFirstLock ? 1 : 0;
    if (lock2) lock2->alpha = isFirstLock ? 0 : 1;
    if (shackle) {
        Tweens::kill(shackle);
        shackle->setAnchoredPosition({0, 0});
        shackle->setLocalEuler({0, 0, 0});
    }
    isClear = false;
}

void ConversationLock::SetNumber(const std::string& number, ConversationManager_Modify& menu, bool isBack) {
    numberLockAnswer.clear();  // a wheel that is being reset still reports digits
    for (const auto& wheel : numberScroller) {
        if (!wheel) continue;
        const int index = wheel->nowIndex;
        wheel->Init(&menu);
        wheel->Reset();
        if (isBack) wheel->ShowDigit(index);
    }
    numberLockAnswer = number;
}

bool ConversationLock::TryLock() {
    std::string number;
    for (const auto& wheel : numberScroller) {
        if (wheel && wheel->IsTurning()) return false;  // it checks again when it stops
        if (wheel) number += char('0' + (wheel->nowIndex % 10 + 10) % 10);
    }
    if (isClear || number != numberLockAnswer) return false;
    isClear = true;
    VekSoundSupporter::PlayCue("BrainSubmit");
    if (shackle) {
        Tweens::kill(shackle, true);
        anchorTo<1>(*shackle, 30, 0.2f).ease(Ease::OutBack);
        turnTo(*shackle, {0, 0, -12}, 0.3f).ease(Ease::OutBack);
    }
    return true;
}

/// It holds, and rattles.
void ConversationLock::TugShackle() const {
    if (isClear) return;
    VekSoundSupporter::PlayCue("NankinNumberScroll");
    Tweens::kill(shackle, true);
    anchorTo<1>(*shackle, 24, 0.4f).punch(4, 0.3f);
}
