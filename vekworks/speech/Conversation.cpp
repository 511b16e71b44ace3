#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

// What happens, in this order:
//
//     Interact     shows the options
//     Prepare      the answer, a list, as soon as an option is chosen: by Choose for options that disappear then, or by a view
//     RunAnswer    a moment later
//     EndAnswer    shows the options again, or ends the conversation
//     End
//     GoOn         with whatever has waited for the end

namespace {

/// The chosen answer is about to begin.
bool isPending(const Conversation& talk) {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->pendingOptionConversation == &talk;
}

void endPending(const Conversation& talk) {
    if (isPending(talk)) KickStarter::playerInput()->pendingOptionConversation = nullptr;
}

bool isPlayerFree() {
    return KickStarter::settingsManager().allowGameplayDuringConversations;
}

/// Without a list, only a conversation can follow.
std::shared_ptr<ActiveList> noList() {
    return ActiveList::ToBegin(nullptr, nullptr);
}

}

// ---- On and off

void Conversation::Interact(ActionList* actionList, const ActionConversation* actionConversation) {
    StopTimer();
    question = nullptr;
    isLeaving = false;
    if (actionList && actionConversation) TakeOver(*actionList, *actionConversation);
    EventManager::Call_OnStartConversation(this);

    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    const int count = GetCount();
    if (!count) return End();
    if (autoPlay && count == 1) return PlayOnly(*GetOption(0));
    input->activeConversation = this;
    StartTimer();
    Ask();
}

void Conversation::TurnOff() {
    if (IsPresent()) End();
}

void Conversation::End(Conversation* next) {
    StopTimer();
    isLeaving = false;
    // In the background, an answer keeps nobody waiting. One that is only decided is still to come.
    if (answer && !answer->PausesGameplay() && !IsPrepared()) answer = nullptr;
    const auto ended = question;
    EventManager::Call_OnEndConversation(this);
    if (question == ended) {  // otherwise a listener has already begun it again
        question = nullptr;
        if (IsPresent()) KickStarter::playerInput()->activeConversation = nullptr;
    }
    if (IsAnswering()) Autosave::OnChange();
    Autosave::OnChance();
    if (next) next->Interact();
    GoOn();
}

bool Conversation::IsPresent() const {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->activeConversation == this;
}

bool Conversation::IsActive(bool includeResponses) const {
    return IsPresent() || isPending(*this) || (includeResponses && IsAnswering());
}

// ---- The question

/// The list that has led here ends. What is left of it goes on with the choice, or after the end.
void Conversation::TakeOver(ActionList& list, const ActionConversation& action) {
    const ActionListManager* lists = KickStarter::actionListManager();
    std::shared_ptr<ActiveList> run = lists ? lists->RecordOf(&list) : nullptr;
    if (!run) run = std::make_shared<ActiveList>(&list, true, 0);
    const int index = list.IndexOf(&action);
    KeepRest(run, index, action);
    if (!action.overrideOptions) return;
    question = run->At(index);
    list.ResetList();
}

/// What was to follow the list comes last.
void Conversation::KeepRest(const std::shared_ptr<ActiveList>& run, int index, const ActionConversation& action) {
    const bool waits = action.willWait && !action.overrideOptions && !action.endings.empty() && !isPlayerFree();
    const auto rest = waits ? run->Behind(index, action.endings.front()) : noList();
    Conversation* next = run->TakeConversationOnEnd();
    const bool onlyReturns = run == answer && !action.overrideOptions && !rest->FirstAction();
    if (onlyReturns && (!next || next == this)) return;  // another list that waits for the end still does
    if (next) rest->SetConversationOnEnd(next);
    waiting = next || rest->FirstAction() ? rest : nullptr;
    ActionListManager* lists = KickStarter::actionListManager();
    if (waiting && lists) Engine::Tasks::start(GoOnAfterTalk(this, waiting), lists);
}

/// From now on, a loaded game asks again, unless the player is free.
void Conversation::Ask() {
    if (!question) {
        question = noList();
        if (!isPlayerFree()) question->SetConversationOnEnd(this);
    }
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->resumption.PutBlockingFirst();
}

bool Conversation::HasActionListOverride() const {
    return question && question->FirstAction();
}

// ---- Timer

/// For options that are visible, also while the object is off.
void Conversation::StartTimer() {
    StopTimer();
    if (!isTimed || !IsPresent()) return;
    startTime = Engine::Time::now();
    countdown = Engine::callAfter(timer, this, [this] { RunDefault(); });
}

void Conversation::StopTimer() {
    countdown.kill();
}

float Conversation::GetTimeRemaining() const {
    if (timer <= 0) return 0;
    return std::clamp(float((startTime + timer - Engine::Time::now()) / timer), 0.0f, 1.0f);
}

void Conversation::RunDefault() {
    if (!IsPresent()) return;
    if (defaultOption < 0 || defaultOption >= int(options.size())) return TurnOff();
    RunOption(defaultOption, true);
}

// ---- Choosing

void Conversation::RunOption(int slot, bool force) {
    const int index = ConvertSlotToOption(slot, force);
    if (index >= 0) Choose(options[size_t(index)]);
}

void Conversation::RunOptionWithID(int ID, bool force) {
    ButtonDialog* option = GetOptionWithID(ID);
    if (option && (option->isOn || force)) Choose(*option);
}

void Conversation::Choose(ButtonDialog& option) {
    if (isPending(*this)) return;  // two fingers can be as fast as that
    StopTimer();
    if (PlayerInput* input = KickStarter::playerInput()) input->activeConversation = nullptr;
    if (!object().isActive() || interactionSource == InteractionSource::CustomScript) return RunOption(option);
    Prepare(option, false);
    startRoutine(AnswerAfterDelay(IndexOf(option)));
}

Engine::Routine Conversation::AnswerAfterDelay(int index) {
    if (PlayerInput* input = KickStarter::playerInput()) input->pendingOptionConversation = this;
    const Dialog* dialog = KickStarter::dialog();
    const float delay = dialog ? dialog->conversationDelay : 0;
    for (float passed = 0; passed < delay; passed += Engine::Time::delta()) co_await Engine::endOfFrame();
    if (index < int(options.size())) Answer(options[size_t(index)]);
    endPending(*this);
}

void Conversation::RunOption(ButtonDialog& option) {
    Prepare(option, false);
    Answer(option);
}

/// The one option that there is, unless it was already chosen just now and took no time. It would repeat endlessly and block
/// the game.
void Conversation::PlayOnly(ButtonDialog& option) {
    const int64_t lastFrame = std::exchange(autoPlayFrame, Engine::Time::frame());
    const bool isEndless = std::exchange(autoPlayID, option.ID) == option.ID && autoPlayFrame - lastFrame <= 1;
    if (isEndless) {
        VekDebug::LogWarning("Conversation '" + object().name() + "' ends, because its only option '" +
                                 option.label + "' takes no time and would be played without end.",
                             this);
        return End();
    }
    if (IsPresent()) KickStarter::playerInput()->activeConversation = nullptr;
    RunOption(option);
}

void Conversation::Decide(ButtonDialog& option) {
    StopTimer();
    Prepare(option, true);
}

bool Conversation::RunListOf(ButtonDialog& option) {
    if (HasActionListOverride()) {
        Choose(option);
        return true;
    }
    Decide(option);
    if (IsPrepared()) {
        RunAnswer();  // leads to what follows it by itself
        return true;
    }
    const bool hasRun = interactionSource == InteractionSource::CustomScript && option.CallFunction();
    if (Conversation* next = After(option); next != this) {
        if (IsPresent())
            End(next);
        else if (next)
            next->Interact();
        return true;
    }
    if (!hasRun)
        VekDebug::LogWarning(
            "The option \"" + option.label + "\" has no list that could run, so nothing follows it", this);
    StartTimer();  // the player can choose again
    return hasRun;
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

/// From now on, a loaded game goes on with the answer, so nobody has to choose twice.
void Conversation::Prepare(ButtonDialog& option, bool staysOpen) {
    if (option.autoTurnOff) option.isOn = false;
    if (!staysOpen && !option.afterChoosen) option.hasBeenChosen = true;
    if (IsPrepared()) answer = nullptr;
    if (HasActionListOverride()) {
        auto& asking = dynamic_cast<ActionConversation&>(*question->FirstAction());
        answer = question->Behind(question->startIndex, asking.EndingFor(*this, IndexOf(option)));
        isLeaving = true;
    } else if (const auto list = ownList(option, interactionSource)) {
        answer = list;
        Conversation* next = After(option);
        isLeaving = next != this;
        if (!staysOpen) question = nullptr;
        if (staysOpen && !isLeaving) {  // another one that the list leads to by itself still follows
            Conversation* own = list->GetConversationOnEnd();
            next = own == this ? nullptr : own;
        }
        list->SetConversationOnEnd(next);
        list->holdsGame = staysOpen && !isPlayerFree();
    }
    if (!IsPrepared() || isPlayerFree()) return;
    Autosave::OnChange();
    Autosave::OnChance();
}

bool Conversation::IsPrepared() const {
    return answer && answer->IsToGoOn();
}

bool Conversation::IsAnswerDue() const {
    return answer && answer->IsNecessary();
}

/// The conversation that follows the answer; null if the talk is over.
Conversation* Conversation::After(const ButtonDialog& option) {
    if (option.conversationAction == ConversationAction::RunOtherConversation) return option.newConversation;
    return option.conversationAction == ConversationAction::ReturnToConversation ? this : nullptr;
}

void Conversation::Answer(const ButtonDialog& option) {
    const int ID = option.ID;
    lastOption = HasActionListOverride() ? IndexOf(option) : -1;
    if (IsPrepared()) {
        RunAnswer();
    } else if (interactionSource == InteractionSource::CustomScript) {
        question = nullptr;
        option.CallFunction();  // leads to what follows by itself, and no event tells that it is over
    } else {
        VekDebug::Log("No DialogueOption object found on Conversation '" + object().name() + "'", this);
        End(After(option));
    }
    EventManager::Call_OnClickConversation(this, ID);
}

void Conversation::RunAnswer() {
    if (HasActionListOverride()) return GoOnWithChoice();
    const auto run = answer;  // which can lead to another one
    run->GoOn();
    EndAnswer();  // a list without actions raises no event
}

/// The list that has asked runs its action again, which follows the choice. Only a loaded game begins behind that.
void Conversation::GoOnWithChoice() {
    answer = nullptr;
    const auto list = std::exchange(question, nullptr);
    if (const auto next = std::exchange(waiting, nullptr))
        list->SetConversationOnEnd(next->TakeConversationOnEnd());
    list->GoOn();
}

/// Once it is over: shows the options again, or ends the conversation.
void Conversation::EndAnswer() {
    if (!answer || IsAnswerDue()) return;
    answer = nullptr;
    Autosave::OnChange();
    if (isLeaving && (isActive() || IsPresent())) return End();
    if (!IsPresent()) return GoOn();
    StartTimer();  // the options are visible again
}

// ---- What has waited for the end

/// Unless somebody has more to say. Then it goes on by GoOnAfterTalk.
void Conversation::GoOn() {
    const PlayerInput* input = KickStarter::playerInput();
    if (IsAnswerDue() || (input && input->activeConversation)) return;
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
/// which can be off or destroyed by then.
Engine::Routine Conversation::GoOnAfterTalk(Engine::Ref<Conversation> talk, std::shared_ptr<ActiveList> list) {
    const auto stillWaits = [&] { return talk ? talk->waiting == list : list->IsToGoOn(); };
    co_await Engine::endOfFrame();
    co_await Engine::until([&] { return !stillWaits() || !(isTalkOn() || (talk && talk->IsAnswerDue())); });
    if (!stillWaits()) co_return;
    if (talk) talk->waiting = nullptr;
    list->GoOn();
}

std::vector<std::shared_ptr<ActiveList>> Conversation::WhatFollows() const {
    std::vector<std::shared_ptr<ActiveList>> lists;
    for (const auto& one : {IsActive() && !isLeaving ? question : nullptr, answer, waiting})
        if (one && one->IsToGoOn()) lists.push_back(one);
    return lists;
}

// ---- Calling off

/// Otherwise the game would stay blocked, and every later save would go on with an answer that never came.
void Conversation::CallOffAnswer() {
    if (IsPrepared()) answer = nullptr;
    endPending(*this);
}

void Conversation::Forget() {
    stopAllRoutines();
    endPending(*this);
    question = answer = waiting = nullptr;
    isLeaving = false;
}

void Conversation::ForgetGame() {
    StopTimer();
    Forget();
}

void Conversation::CallOffLists() {
    Forget();
    if (!IsPresent()) return;
    Ask();
    if (!countdown.isAlive()) StartTimer();  // the options are visible again
}

// ---- Events

void Conversation::onStart() {
    ConversationOptions::onStart();
    // Also while it is off: a list that waits for its end would never go on.
    EventManager::OnEndActionList.add(this, &Conversation::OnEndActionList);
    EventManager::OnFinishLoading.add(this, &Conversation::ForgetGame);
    EventManager::OnRestartGame.add(this, &Conversation::ForgetGame);
}

/// This ends the routine that would begin the answer.
void Conversation::onDisabled() {
    CallOffAnswer();
}

/// Saves still contain what has waited for the end, and it ends with all other lists.
void Conversation::onDestroyed() {
    if (waiting && object().scene().isLoaded()) ActiveList::AddToManager(waiting);
}

}
