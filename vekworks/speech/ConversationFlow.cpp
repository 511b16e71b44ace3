#include "vekworks/speech/ConversationFlow.h"

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

namespace {

bool isPlayerFree() {
    return KickStarter::settingsManager().allowGameplayDuringConversations;
}

std::shared_ptr<ActiveList> nothing() {
    return ActiveList::ToBegin(nullptr, nullptr);
}

}

// ---- The question

void ConversationFlow::Begin(ActionList* list, const ActionConversation* action) {
    question = nullptr;
    isLeaving = false;
    if (!list || !action) return;
    const ActionListManager* lists = KickStarter::actionListManager();
    std::shared_ptr<ActiveList> run = lists ? lists->RecordOf(list) : nullptr;
    if (!run) run = std::make_shared<ActiveList>(list, true, 0);
    const int index = list->IndexOf(action);
    KeepRest(run, index, *action);
    if (!action->overrideOptions) return;
    question = run->At(index);
    list->ResetList();
}

/// While the player is free, a loaded game doesn't ask again.
void ConversationFlow::Ask() {
    if (!question) {
        question = nothing();
        if (!isPlayerFree()) question->SetConversationOnEnd(&talk);
    }
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->resumption.PutBlockingFirst();
}

bool ConversationFlow::IsAskedByList() const {
    return question && question->FirstAction();
}

// ---- The answer

namespace {

/// Null if it has none that could run.
std::shared_ptr<ActiveList> ownList(const ButtonDialog& option, InteractionSource source) {
    DialogueOption* list = option.dialogueOption;
    ActionListAsset* asset = option.assetFile;
    if (source == InteractionSource::InScene && list && list->isActive()) return ActiveList::ToBegin(list, nullptr);
    if (source == InteractionSource::AssetFile && asset && !asset->actions.empty())
        return ActiveList::ToBegin(nullptr, asset);
    return nullptr;
}

}

bool ConversationFlow::Prepare(const ButtonDialog& option, Conversation* next, bool staysOpen) {
    CallOffAnswer();
    if (IsAskedByList()) {
        auto& asking = dynamic_cast<ActionConversation&>(*question->FirstAction());
        answer = question->Behind(question->startIndex, asking.EndingFor(talk, talk.IndexOf(option)));
        isLeaving = true;
        return true;
    }
    const auto list = ownList(option, talk.interactionSource);
    if (!list) return false;
    answer = list;
    isLeaving = next != &talk;
    if (!staysOpen) question = nullptr;
    if (staysOpen && !isLeaving) {  // another one that the list leads to by itself still follows
        Conversation* own = answer->GetConversationOnEnd();
        next = own == &talk ? nullptr : own;
    }
    answer->SetConversationOnEnd(next);
    answer->holdsGame = staysOpen && !isPlayerFree();
    return true;
}

bool ConversationFlow::IsPrepared() const {
    return answer && answer->IsToGoOn();
}

void ConversationFlow::CallOffAnswer() {
    if (IsPrepared()) answer = nullptr;
}

void ConversationFlow::Answer() {
    if (!IsAskedByList()) {
        const auto run = answer;  // which can lead to another one
        return run->GoOn();
    }
    // The list runs its action again, which follows the choice. Only a loaded game begins behind that.
    answer = nullptr;
    const auto asking = std::exchange(question, nullptr);
    if (const auto next = std::exchange(waiting, nullptr))
        asking->SetConversationOnEnd(next->TakeConversationOnEnd());
    asking->GoOn();
}

bool ConversationFlow::IsAnswering() const {
    return answer && answer->IsNecessary();
}

bool ConversationFlow::EndAnswer() {
    if (!answer || IsAnswering()) return false;
    answer = nullptr;
    return true;
}

// ---- The end

void ConversationFlow::Leave() {
    isLeaving = false;
    // In the background, an answer keeps nobody waiting. One that is only decided is still to come.
    if (answer && !answer->PausesGameplay() && !answer->IsToGoOn()) answer = nullptr;
}

/// What was to follow the list comes last.
void ConversationFlow::KeepRest(const std::shared_ptr<ActiveList>& run, int index,
                                const ActionConversation& action) {
    const bool waits = action.willWait && !action.overrideOptions && !action.endings.empty() && !isPlayerFree();
    const auto rest = waits ? run->Behind(index, action.endings.front()) : nothing();
    Conversation* next = run->TakeConversationOnEnd();
    const bool onlyReturns = run == answer && !action.overrideOptions && !rest->FirstAction();
    if (onlyReturns && (!next || next == &talk)) return;  // another list that waits for the end still does
    if (next) rest->SetConversationOnEnd(next);
    waiting = next || rest->FirstAction() ? rest : nullptr;
    ActionListManager* lists = KickStarter::actionListManager();
    if (waiting && lists) Engine::Tasks::start(GoOnAfterTalk(&talk, *this, waiting), lists);
}

void ConversationFlow::GoOn() {
    const PlayerInput* input = KickStarter::playerInput();
    if (IsAnswering() || (input && input->activeConversation)) return;  // GoOnAfterTalk will
    if (const auto next = std::exchange(waiting, nullptr)) next->GoOn();
}

namespace {

bool isTalkOn() {
    const PlayerInput* input = KickStarter::playerInput();
    const ActionListManager* lists = KickStarter::actionListManager();
    return (input && input->IsInConversation(true)) || (lists && lists->IsGameplayBlocked());
}

}

/// For whatever ends without telling: another conversation that has replaced this one, a function, or the object of this one,
/// which can be off or destroyed by then. `flow` is gone with it.
Engine::Routine ConversationFlow::GoOnAfterTalk(Engine::Ref<Conversation> talk, ConversationFlow& flow,
                                                std::shared_ptr<ActiveList> list) {
    const auto hasGoneOn = [&] { return talk && flow.waiting != list; };
    co_await Engine::endOfFrame();
    co_await Engine::until([&] { return hasGoneOn() || !(isTalkOn() || (talk && flow.IsAnswering())); });
    if (hasGoneOn() || !list->IsToGoOn()) co_return;
    if (talk) flow.waiting = nullptr;
    list->GoOn();
}

void ConversationFlow::Forget() {
    question = answer = waiting = nullptr;
    isLeaving = false;
}

/// Saves contain it from now on, and it ends with all other lists.
void ConversationFlow::HandOver() {
    if (waiting) ActiveList::AddToManager(waiting);
}

// ---- Saving

std::vector<std::shared_ptr<ActiveList>> ConversationFlow::WhatFollows() const {
    std::vector<std::shared_ptr<ActiveList>> lists;
    for (const auto& one : {talk.IsActive() && !isLeaving ? question : nullptr, answer, waiting})
        if (one && one->IsToGoOn()) lists.push_back(one);
    return lists;
}

}
