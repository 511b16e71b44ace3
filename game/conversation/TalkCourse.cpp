#include "game/conversation/TalkCourse.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "game/data/Variables.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

void TalkCourse::Listen() {
    Vek::EventManager::OnClickConversation.add(&menu, [this](Vek::Conversation* conversation, int /*ID*/) {
        const bool isAsked = conversation == lastConversation && stage == TalkStage::Choosing;
        if (isAsked) Commit();  // by the timer or the framework's keys
    });
    Vek::EventManager::OnEndConversation.add(&menu, [this](Vek::Conversation* ended) {
        if (ended == lastConversation) stage = TalkStage::Over;    // the next one may have begun
        if (ended->HasActionListOverride()) ForgetQuestion(true);  // its list is over, and can't do this itself
    });
}

TalkStage TalkCourse::Ask(Vek::Conversation& conversation) {
    const bool isSame = std::exchange(lastConversation, &conversation) == &conversation;
    const TalkStage before = std::exchange(stage, TalkStage::Choosing);
    return isSame ? before : TalkStage::Over;
}

void TalkCourse::Answer(const ConversationOption& option) {
    Commit();  // first: a short list may end the talk at once
    option.Run();
    menu.startRoutine(ReopenAfter(option));
}

Routine TalkCourse::ReopenAfter(ConversationOption option) {
    co_await nextFrame();
    co_await until([&option] {  // its list may run another one
        return !option.IsRunning() && Vek::Present::state() != Vek::GameState::Cutscene;
    });
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    Vek::Menu* opened =
        input && input->activeConversation ? Vek::PlayerMenus::GetMenuWithName("Conversation") : nullptr;
    if (!opened || stage != TalkStage::Answered) co_return;
    opened->TurnOff(false);
    opened->TurnOn(false);
}

void TalkCourse::Solve(const ConversationOption& option) {
    stage = TalkStage::Solved;
    option.Decide();
    tick = callAfter(1.5f, &menu, [this, option] {
        option.IsOffered() ? Answer(option) : option.Run();  // the player may have left
    });
}

void TalkCourse::Forget() {
    tick.kill();
    stage = TalkStage::Over;
}
