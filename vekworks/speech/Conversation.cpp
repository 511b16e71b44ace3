#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/ConversationActions.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

namespace {

bool isTalkOn() {
    const PlayerInput* input = KickStarter::playerInput();
    const ActionListManager* lists = KickStarter::actionListManager();
    return (input && input->IsInConversation(true)) || (lists && lists->IsGameplayBlocked());
}

/// A loaded game goes on with the answer, so nobody has to choose twice.
void saveAnswer() {
    if (KickStarter::settingsManager().allowGameplayDuringConversations) return;
    Autosave::OnChange();
    Autosave::OnChance();
}

/// False if the option has no function to call.
bool callScript(const ButtonDialog& option) {
    Engine::SceneObject* object = option.customScriptObject;
    return object && !option.customScriptFunction.empty() && object->send(option.customScriptFunction);
}

}

// ---- On and off

void Conversation::Interact(ActionList* actionList, const ActionConversation* actionConversation) {
    StopTimer();
    question = nullptr;
    isLeaving = false;
    if (actionList && actionConversation) Await(*actionList, *actionConversation);
    EventManager::Call_OnStartConversation(this);

    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    const int count = GetCount();
    if (!count) return End();
    if (autoPlay && count == 1) return PlayOnly(*GetOption(0));
    input->activeConversation = this;
    if (isTimed) StartTimer();
    if (!question) question = OwnQuestion();
    if (ActionListManager* lists = KickStarter::actionListManager()) lists->resumption.PutBlockingFirst();
}

/// Without a list that goes on with the choice. While the player is free, a loaded game doesn't ask again.
std::shared_ptr<ActiveList> Conversation::OwnQuestion() {
    auto asking = ActiveList::ToBegin(nullptr, nullptr);
    if (!KickStarter::settingsManager().allowGameplayDuringConversations) asking->SetConversationOnEnd(this);
    return asking;
}

/// The list ends here. What is left of it goes on with the choice or after the conversation, and only then what was to
/// follow it.
void Conversation::Await(ActionList& list, const ActionConversation& action) {
    ActionListManager* lists = KickStarter::actionListManager();
    std::shared_ptr<ActiveList> run = lists ? lists->RecordOf(&list) : nullptr;
    if (!run) run = std::make_shared<ActiveList>(&list, true, 0);
    const int index = list.IndexOf(&action);
    const bool isWaiting = action.willWait && !action.overrideOptions && !action.endings.empty() &&
                           !KickStarter::settingsManager().allowGameplayDuringConversations;
    const auto rest =
        isWaiting ? run->Behind(index, action.endings.front()) : ActiveList::ToBegin(nullptr, nullptr);
    Conversation* next = run->TakeConversationOnEnd();
    const bool onlyReturns = run == answer && !action.overrideOptions && !rest->FirstAction();
    if (onlyReturns && (!next || next == this)) return;  // another list that waits for the end still does
    if (next) rest->SetConversationOnEnd(next);
    waiting = next || rest->FirstAction() ? rest : nullptr;
    if (waiting && lists) Engine::Tasks::start(GoOnAfterTalk(this, waiting), lists);
    if (!action.overrideOptions) return;
    question = run->At(index);
    list.ResetList();
}

/// True if the option was chosen automatically and took no time. It would then repeat endlessly and block the game.
bool Conversation::WasJustPlayed(const ButtonDialog& option) const {
    return option.ID == autoPlayID && Engine::Time::frame() - autoPlayFrame <= 1;
}

void Conversation::PlayOnly(ButtonDialog& option) {
    const bool isEndless = WasJustPlayed(option);
    autoPlayID = option.ID;
    autoPlayFrame = Engine::Time::frame();
    if (isEndless) {
        VekDebug::LogWarning("Conversation '" + object().name() + "' ends, because its only option '" +
                                 option.label + "' takes no time and would be played without end.",
                             this);
        return End();
    }
    if (IsPresent()) KickStarter::playerInput()->activeConversation = nullptr;
    RunOption(option);
}

void Conversation::TurnOff() {
    if (IsPresent()) End();
}

void Conversation::End(Conversation* next) {
    StopTimer();
    isLeaving = false;
    // In the background, it keeps nobody waiting. One that is only decided is still to come.
    if (answer && !answer->PausesGameplay() && !answer->IsToGoOn()) answer = nullptr;
    const auto ended = question;
    EventManager::Call_OnEndConversation(this);
    if (question == ended) {  // otherwise a listener has already begun it again
        question = nullptr;
        if (IsPresent()) KickStarter::playerInput()->activeConversation = nullptr;
    }
    if (IsAnswering()) Autosave::OnChange();
    Autosave::OnChance();
    if (next) next->Interact();
    GoOnWithWaiting();
}

bool Conversation::IsPresent() const {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->activeConversation == this;
}

bool Conversation::IsActive(bool includeResponses) const {
    const PlayerInput* input = KickStarter::playerInput();
    if (IsPresent() || (input && input->pendingOptionConversation == this)) return true;
    return includeResponses && IsAnswering();
}

bool Conversation::IsAnswering() const {
    return std::ranges::any_of(options, [this](const ButtonDialog& option) { return IsAnswering(option); });
}

bool Conversation::IsAnswering(const ButtonDialog& option) const {
    const ActionListManager* lists = KickStarter::actionListManager();
    if (interactionSource == InteractionSource::InScene)
        return option.dialogueOption && lists && lists->IsListRunning(option.dialogueOption);
    return interactionSource == InteractionSource::AssetFile && option.assetFile &&
           KickStarter::actionListAssetManager().IsListRunning(option.assetFile);
}

// ---- Timer

void Conversation::StartTimer() {
    StopTimer();
    startTime = Engine::Time::now();
    countdown = Engine::Tasks::start(RunDefaultInTime(), this);  // the options also stay while its object is off
}

Engine::Routine Conversation::RunDefaultInTime() {
    co_await Engine::seconds(timer);
    RunDefault();
}

void Conversation::StopTimer() {
    countdown.stop();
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
    ChooseWithDelay(ConvertSlotToOption(slot, force));
}

void Conversation::RunOptionWithID(int ID, bool force) {
    const ButtonDialog* option = GetOptionWithID(ID);
    if (option && (option->isOn || force)) ChooseWithDelay(IndexOf(*option));
}

void Conversation::ChooseWithDelay(int index) {
    PlayerInput* input = KickStarter::playerInput();
    const bool isChosen = input && input->pendingOptionConversation == this;  // two fingers can be as fast as that
    if (index < 0 || isChosen) return;
    StopTimer();
    if (input) input->activeConversation = nullptr;
    if (HasActionListOverride()) {
        PrepareAnswer(options[size_t(index)], false);
        saveAnswer();
    }
    if (object().isActive() && interactionSource != InteractionSource::CustomScript)
        startRoutine(RunAfterDelay(index));
    else
        RunOption(options[size_t(index)]);
}

Engine::Routine Conversation::RunAfterDelay(int index) {
    PlayerInput* input = KickStarter::playerInput();
    if (input) input->pendingOptionConversation = this;
    const Dialog* dialog = KickStarter::dialog();
    const float delay = dialog ? dialog->conversationDelay : 0;
    for (float passed = 0; passed < delay; passed += Engine::Time::delta()) co_await Engine::endOfFrame();
    if (index < int(options.size())) RunOption(options[size_t(index)]);
    input = KickStarter::playerInput();
    if (input && input->pendingOptionConversation == this) input->pendingOptionConversation = nullptr;
}

void Conversation::RunOption(ButtonDialog& option) {
    if (option.autoTurnOff) option.isOn = false;
    if (!option.afterChoosen) option.hasBeenChosen = true;
    const int ID = option.ID;
    lastOption = HasActionListOverride() ? IndexOf(option) : -1;
    if (HasActionListOverride()) {
        const auto asking = std::exchange(question, nullptr);
        if (const auto next = std::exchange(waiting, nullptr))
            asking->SetConversationOnEnd(next->TakeConversationOnEnd());
        answer = nullptr;
        asking->GoOn();
    } else if (interactionSource == InteractionSource::CustomScript) {
        question = nullptr;
        callScript(option);  // leads to what follows by itself, and no event tells that it is over
    } else if (!BeginAnswer(option, false)) {
        VekDebug::Log("No DialogueOption object found on Conversation '" + object().name() + "'", this);
        End(After(option));
    }
    EventManager::Call_OnClickConversation(this, ID);
}

Conversation* Conversation::After(const ButtonDialog& option) {
    if (option.conversationAction == ConversationAction::RunOtherConversation) return option.newConversation;
    return option.conversationAction == ConversationAction::ReturnToConversation ? this : nullptr;
}

void Conversation::PrepareAnswer(const ButtonDialog& option, bool staysOpen) {
    if (HasActionListOverride()) {
        auto& asking = dynamic_cast<ActionConversation&>(*question->FirstAction());
        answer = question->Behind(question->startIndex, asking.EndingFor(*this, IndexOf(option)));
        isLeaving = true;
        return;
    }
    const bool isAsset = interactionSource == InteractionSource::AssetFile;
    answer = ActiveList::ToBegin(isAsset ? nullptr : option.dialogueOption.get(), option.assetFile);
    Conversation* next = After(option);
    isLeaving = next != this;
    if (!staysOpen) question = nullptr;
    // Otherwise the list mustn't begin this one again. Another one that it leads to by itself still follows.
    if (staysOpen && !isLeaving) next = answer->GetConversationOnEnd();
    answer->SetConversationOnEnd(staysOpen && next == this ? nullptr : next);
    answer->holdsGame = staysOpen && !KickStarter::settingsManager().allowGameplayDuringConversations;
}

bool Conversation::BeginAnswer(const ButtonDialog& option, bool staysOpen) {
    const DialogueOption* list = option.dialogueOption;
    const bool isAsset = interactionSource == InteractionSource::AssetFile;
    if (isAsset ? !option.assetFile || option.assetFile->actions.empty() : !list || !list->isActive()) {
        answer = nullptr;
        return false;
    }
    PrepareAnswer(option, staysOpen);
    if (answer->FirstAction()) saveAnswer();
    const auto run = answer;
    run->GoOn();
    FinishAnswer();  // a list without actions raises no event
    return true;
}

bool Conversation::RunListOf(ButtonDialog& option) {
    StopTimer();
    if (option.autoTurnOff) option.isOn = false;
    if (HasActionListOverride()) {
        RunOptionWithID(option.ID, true);
        return true;
    }
    const bool isFunction = interactionSource == InteractionSource::CustomScript;
    const bool hasRun = isFunction ? callScript(option) : BeginAnswer(option, true);
    Conversation* next = After(option);
    if (next == this) {
        if (!hasRun)
            VekDebug::LogWarning(
                "The option \"" + option.label + "\" has no list that could run, so nothing follows it", this);
        return hasRun;
    }
    if (hasRun && !isFunction) return true;  // the list itself leads to what follows it
    if (IsPresent())
        End(next);
    else if (next)
        next->Interact();
    return true;
}

void Conversation::Decide(const ButtonDialog& option) {
    StopTimer();
    if (interactionSource == InteractionSource::CustomScript && !HasActionListOverride()) return;
    PrepareAnswer(option, true);
    Autosave::OnChange();
}

// ---- What follows

bool Conversation::HasActionListOverride() const {
    return question && question->FirstAction();
}

std::vector<std::shared_ptr<ActiveList>> Conversation::WhatFollows() const {
    std::vector<std::shared_ptr<ActiveList>> lists;
    for (const auto& one : {IsActive() && !isLeaving ? question : nullptr, answer, waiting})
        if (one && one->IsToGoOn()) lists.push_back(one);
    return lists;
}

void Conversation::OnEndActionList(ActionList* /*actionList*/, ActionListAsset* /*asset*/, bool /*isSkipping*/) {
    FinishAnswer();
}

void Conversation::FinishAnswer() {
    if (!answer || !answer->IsOver()) return;
    answer = nullptr;
    Autosave::OnChange();
    if (isLeaving && (isActive() || IsPresent())) return End();
    if (!IsPresent()) return GoOnWithWaiting();
    if (isTimed) StartTimer();  // the options are visible again
}

bool Conversation::IsStillAnswered() const {
    return answer && !answer->IsOver();
}

void Conversation::GoOnWithWaiting() {
    const PlayerInput* input = KickStarter::playerInput();
    if (IsStillAnswered() || (input && input->activeConversation)) return;  // GoOnAfterTalk will
    if (const auto next = std::exchange(waiting, nullptr)) next->GoOn();
}

/// For whatever ends without telling: another conversation that has replaced this one, a function, or the object of this one,
/// which can be off or destroyed by then.
Engine::Routine Conversation::GoOnAfterTalk(Engine::Ref<Conversation> self, std::shared_ptr<ActiveList> list) {
    const auto hasGoneOn = [&] { return self && self->waiting != list; };
    co_await Engine::endOfFrame();
    co_await Engine::until([&] { return hasGoneOn() || !(isTalkOn() || (self && self->IsStillAnswered())); });
    if (hasGoneOn() || !list->IsToGoOn()) co_return;
    if (self) self->waiting = nullptr;
    list->GoOn();
}

// ---- Events

void Conversation::onStart() {
    for (ButtonDialog& option : options) {
        option.Upgrade();
        if (!option.linkToInventory || option.cursorIcon.texture) continue;
        if (const InvItem* item = KickStarter::inventoryManager().GetItem(option.linkedInventoryID))
            option.cursorIcon.ReplaceTexture(item->tex);
    }
    // Also while it is off: a list that waits for its end would never go on.
    EventManager::OnEndActionList.add(this, &Conversation::OnEndActionList);
    EventManager::OnFinishLoading.add(this, &Conversation::Forget);
    EventManager::OnRestartGame.add(this, &Conversation::Forget);
}

/// This ends the routine that would begin the answer.
void Conversation::onDisabled() {
    CallOffAnswer();
}

/// A list that waits for the end of the talk still does. Saves contain it from now on, and it ends with all others.
void Conversation::onDestroyed() {
    if (waiting && object().scene().isLoaded()) ActiveList::AddToManager(waiting);
}

/// Otherwise the game would stay blocked, and every later save would go on with an answer that never came.
void Conversation::CallOffAnswer() {
    if (answer && answer->IsToGoOn()) answer = nullptr;
    PlayerInput* input = KickStarter::playerInput();
    if (input && input->pendingOptionConversation == this) input->pendingOptionConversation = nullptr;
}

void Conversation::CallOffLists() {
    stopAllRoutines();
    CallOffAnswer();
    answer = waiting = nullptr;
    isLeaving = false;
    question = IsPresent() ? OwnQuestion() : nullptr;
    if (question && isTimed && !countdown.isRunning()) StartTimer();  // the options are visible again
}

void Conversation::Forget() {
    CallOffLists();
    StopTimer();
    question = nullptr;
}

}
