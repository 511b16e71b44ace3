#include "game/conversation/ConversationLock.h"

#include <algorithm>
#include <stdexcept>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

void ConversationLock::Wire() {
    std::erase_if(numberScroller, [](const auto& wheel) { return !wheel; });  // which has been told
    menu.Wire(btnCloseNumlock, [this] { GiveUp(); });
    if (const Image* picture = shackle ? shackle->object().getBelow<Image>() : nullptr)
        EventTrigger::of(picture->object()).onDown.add(&menu, [this](PointerEvent&) { TugShackle(); });
}

bool ConversationLock::Fill(Vek::Conversation& conversation, TalkStage before) {
    ShowClosed();
    const std::vector<Vek::ButtonDialog>& options = conversation.options;
    if (options.size() < 2)
        throw std::runtime_error("The lock '" + conversation.object().name() +
                                 "' needs two options: one with its number, and one for who gives up.");
    const bool isBack = before == TalkStage::Choosing;
    if (!isBack) rowStart = rowLength = 0;
    numberLockAnswer.clear();  // a wheel that is being reset still reports digits
    for (const auto& wheel : numberScroller) {
        const int index = wheel->nowIndex;
        wheel->Init(&menu);
        wheel->Reset();
        if (isBack) wheel->ShowDigit(index);
    }
    numberLockAnswer = options[0].label;
    menu.okDialogue = ConversationOption(conversation, options[0]);
    menu.ngDialogue = ConversationOption(conversation, options[1]);
    if (isBack) Try();  // the last wheel may have been turning when the other screen opened
    return true;
}

void ConversationLock::ShowClosed() const {
    const bool isFirstLock = NumberOf(picture) == 1;
    if (lock1) lock1->alpha = isFirstLock ? 1 : 0;
    if (lock2) lock2->alpha = isFirstLock ? 0 : 1;
    if (!shackle) return;
    Tweens::kill(shackle);
    shackle->setAnchoredPosition({0, 0});
    shackle->setLocalEuler({0, 0, 0});
}

std::string ConversationLock::Number() const {
    std::string number;
    for (const auto& wheel : numberScroller) number += char('0' + wheel->Digit());
    return number;
}

void ConversationLock::Try() {
    if (std::ranges::any_of(numberScroller, &ConversationNumberScroller::IsTurning)) return;  // it comes again
    if (!menu.IsChoosing() || !menu.okDialogue.IsOffered() || Number() != numberLockAnswer) return;
    VekSoundSupporter::PlayCue("BrainSubmit");
    if (shackle) {
        Tweens::kill(shackle, true);
        anchorTo<1>(*shackle, 30, 0.2f).ease(Ease::OutBack);
        turnTo(*shackle, {0, 0, -12}, 0.3f).ease(Ease::OutBack);
    }
    menu.Solve();
}

void ConversationLock::GiveUp() {
    Vek::GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 0);
    menu.Close();
    menu.ngDialogue.Run();
}

/// It holds, and rattles.
void ConversationLock::TugShackle() const {
    if (!menu.IsChoosing()) return;
    VekSoundSupporter::PlayCue("NankinNumberScroll");
    Tweens::kill(shackle, true);
    anchorTo<1>(*shackle, 24, 0.4f).punch(4, 0.3f);
}

// ---- Typing

int ConversationLock::NextTyped() const {
    return numberScroller.empty() ? 0 : (rowStart + rowLength) % int(numberScroller.size());
}

int ConversationLock::Type(int digit, int wheel) {
    std::string number = Number();
    if (wheel >= int(number.size())) return 0;
    if (wheel != NextTyped()) {
        rowStart = wheel;
        rowLength = 0;
    }
    number[size_t(wheel)] = char('0' + digit);
    if (++rowLength == int(number.size())) {
        if (number != numberLockAnswer) std::ranges::rotate(number, number.begin() + rowStart);
        rowStart = rowLength = 0;
    }
    for (size_t i = 0; i < number.size(); ++i) numberScroller[i]->TurnTo(number[i] - '0');
    if (rowLength == 0) Try();  // it may have stood there already
    return NextTyped();
}
