#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActiveList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

// Interact shows the options. Choosing one prepares its answer, a list that begins a moment later. When that is over, the options
// are shown again, or the conversation ends, and whatever has waited for its end goes on. ConversationFlow keeps these lists.

namespace {

/// The chosen answer is about to begin.
bool isPending(const Conversation& talk) {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->pendingOptionConversation == &talk;
}

void endPending(const Conversation& talk) {
    if (isPending(talk)) KickStarter::playerInput()->pendingOptionConversation = nullptr;
}

}

// ---- On and off

void Conversation::Interact(ActionList* actionList, const ActionConversation* actionConversation) {
    StopTimer();
    flow.Begin(actionList, actionConversation);
    EventManager::Call_OnStartConversation(this);

    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    const int count = GetCount();
    if (!count) return End();
    if (autoPlay && count == 1) return PlayOnly(*GetOption(0));
    input->activeConversation = this;
    StartTimer();
    flow.Ask();
}

void Conversation::TurnOff() {
    if (IsPresent()) End();
}

void Conversation::End(Conversation* next) {
    StopTimer();
    flow.Leave();
    const auto question = flow.Question();
    EventManager::Call_OnEndConversation(this);
    if (flow.Question() == question) {  // otherwise a listener has already begun it again
        flow.StopAsking();
        if (IsPresent()) KickStarter::playerInput()->activeConversation = nullptr;
    }
    if (IsAnswering()) Autosave::OnChange();
    Autosave::OnChance();
    if (next) next->Interact();
    flow.GoOn();
}

bool Conversation::IsPresent() const {
    const PlayerInput* input = KickStarter::playerInput();
    return input && input->activeConversation == this;
}

bool Conversation::IsActive(bool includeResponses) const {
    return IsPresent() || isPending(*this) || (includeResponses && IsAnswering());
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
    Choose(ConvertSlotToOption(slot, force));
}

void Conversation::RunOptionWithID(int ID, bool force) {
    const ButtonDialog* option = GetOptionWithID(ID);
    if (option && (option->isOn || force)) Choose(IndexOf(*option));
}

void Conversation::Choose(int index) {
    if (index < 0 || isPending(*this)) return;  // two fingers can be as fast as that
    StopTimer();
    if (PlayerInput* input = KickStarter::playerInput()) input->activeConversation = nullptr;
    ButtonDialog& option = options[size_t(index)];
    if (!object().isActive() || interactionSource == InteractionSource::CustomScript) return RunOption(option);
    Prepare(option, false);
    startRoutine(AnswerAfterDelay(index));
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

bool Conversation::RunListOf(ButtonDialog& option) {
    if (HasActionListOverride()) {
        Choose(IndexOf(option));
        return true;
    }
    StopTimer();
    if (Prepare(option, true)) {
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

void Conversation::Decide(ButtonDialog& option) {
    StopTimer();
    Prepare(option, true);
}

// ---- Answers

/// From now on, a loaded game goes on with the answer, so nobody has to choose twice. False if no list gives it.
bool Conversation::Prepare(ButtonDialog& option, bool staysOpen) {
    if (option.autoTurnOff) option.isOn = false;
    if (!staysOpen && !option.afterChoosen) option.hasBeenChosen = true;
    if (!flow.Prepare(option, After(option), staysOpen)) return false;
    if (KickStarter::settingsManager().allowGameplayDuringConversations) return true;
    Autosave::OnChange();
    Autosave::OnChance();
    return true;
}

void Conversation::Answer(const ButtonDialog& option) {
    const int ID = option.ID;
    lastOption = HasActionListOverride() ? IndexOf(option) : -1;
    if (flow.IsPrepared()) {
        RunAnswer();
    } else if (interactionSource == InteractionSource::CustomScript) {
        flow.StopAsking();
        option.CallFunction();  // leads to what follows by itself, and no event tells that it is over
    } else {
        VekDebug::Log("No DialogueOption object found on Conversation '" + object().name() + "'", this);
        End(After(option));
    }
    EventManager::Call_OnClickConversation(this, ID);
}

void Conversation::RunAnswer() {
    flow.Answer();
    EndAnswer();  // a list without actions raises no event
}

/// The conversation that follows the answer; null if the talk is over.
Conversation* Conversation::After(const ButtonDialog& option) {
    if (option.conversationAction == ConversationAction::RunOtherConversation) return option.newConversation;
    return option.conversationAction == ConversationAction::ReturnToConversation ? this : nullptr;
}

/// Once it is over: shows the options again, or ends the conversation.
void Conversation::EndAnswer() {
    if (!flow.EndAnswer()) return;
    Autosave::OnChange();
    if (flow.IsLeaving() && (isActive() || IsPresent())) return End();
    if (!IsPresent()) return flow.GoOn();
    StartTimer();  // the options are visible again
}

// ---- Events

void Conversation::onStart() {
    ConversationOptions::onStart();
    // Also while it is off: a list that waits for its end would never go on.
    EventManager::OnEndActionList.add(this, &Conversation::OnEndActionList);
    EventManager::OnFinishLoading.add(this, &Conversation::Forget);
    EventManager::OnRestartGame.add(this, &Conversation::Forget);
}

/// This ends the routine that would begin the answer.
void Conversation::onDisabled() {
    CallOffAnswer();
}

/// Otherwise the game would stay blocked, and every later save would go on with an answer that never came.
void Conversation::CallOffAnswer() {
    flow.CallOffAnswer();
    endPending(*this);
}

void Conversation::onDestroyed() {
    if (object().scene().isLoaded()) flow.HandOver();
}

void Conversation::CallOffLists() {
    stopAllRoutines();
    CallOffAnswer();
    flow.Forget();
    if (!IsPresent()) return;
    flow.Ask();
    if (!countdown.isAlive()) StartTimer();  // the options are visible again
}

void Conversation::Forget() {
    StopTimer();
    stopAllRoutines();
    CallOffAnswer();
    flow.Forget();
}

}
