// A lock with a number, in the conversation menu.
#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

void ConversationManager_Modify::ShowLock() {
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

bool ConversationManager_Modify::SetUpLock(Vek::Conversation& conversation) {
    const std::vector<Vek::ButtonDialog>& options = conversation.options;
    if (options.size() < 2) {
        Vek::VekDebug::LogError("The lock '" + conversation.object().name() +
                                    "' needs two options: one with its number, and one for who gives up.",
                                &conversation);
        return false;
    }
    numberLockAnswer.clear();                            // a wheel that is being reset still reports digits
    const bool isBack = std::exchange(isGoingOn, true);  // from the log or another screen that pauses the game
    for (const auto& wheel : numberScroller) {
        if (!wheel) continue;
        const int index = wheel->nowIndex;
        wheel->Init(this);
        wheel->Reset();
        if (isBack) wheel->ShowDigit(index);
    }
    numberLockAnswer = options[0].label;
    okDialogue = ConversationOption(conversation, options[0]);
    ngDialogue = ConversationOption(conversation, options[1]);
    return true;
}

void ConversationManager_Modify::CheckNumLock() {
    if (isClear || !IsNumberLock() || !okDialogue.IsOffered()) return;  // too late after giving up
    std::string number;
    for (const auto& wheel : numberScroller)
        if (wheel) number += char('0' + (wheel->nowIndex % 10 + 10) % 10);
    if (number != numberLockAnswer) return;
    isClear = true;
    isGoingOn = false;
    VekSoundSupporter::PlayCue("BrainSubmit");
    if (shackle) {
        Tweens::kill(shackle, true);
        anchorTo<1>(*shackle, 30, 0.2f).ease(Ease::OutBack);
        turnTo(*shackle, {0, 0, -12}, 0.3f).ease(Ease::OutBack);
    }
    Succeed();
}

/// It holds, and rattles.
void ConversationManager_Modify::TugShackle() {
    if (isClear) return;
    VekSoundSupporter::PlayCue("NankinNumberScroll");
    Tweens::kill(shackle, true);
    anchorTo<1>(*shackle, 24, 0.4f).punch(4, 0.3f);
}

void ConversationManager_Modify::GiveUpLock() {
    if (InTransition() || (IsNumberLock() && isClear)) return;
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 0);
    Close();
    ngDialogue.Run();
}
