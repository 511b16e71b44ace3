#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActiveList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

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
    if (isTimed) StartTimer();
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
    const PlayerInput* input = KickStarter::playerInput();
    if (IsPresent() || (input && input->pendingOptionConversation == this)) return true;
    return includeResponses && IsAnswering();
}

// ---- Timer

/// It also runs while its object is off, since its options stay.
void Conversation::StartTimer() {
    StopTimer();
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

namespace {

/// A loaded game goes on with the answer, so nobody has to choose twice.
void saveAnswer() {
    if (KickStarter::settingsManager().allowGameplayDuringConversations) return;
    Autosave::OnChange();
    Autosave::OnChance();
}

}

void Conversation::Choose(int index) {
    PlayerInput* input = KickStarter::playerInput();
    const bool isChosen = input && input->pendingOptionConversation == this;  // two fingers can be as fast as that
    if (index < 0 || isChosen) return;
    StopTimer();
    if (input) input->activeConversation = nullptr;
    if (HasActionListOverride()) {
        Prepare(options[size_t(index)], false);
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

// ---- Answers

namespace {

/// False if the option has no function to call.
bool callScript(const ButtonDialog& option) {
    Engine::SceneObject* object = option.customScriptObject;
    return object && !option.customScriptFunction.empty() && object->send(option.customScriptFunction);
}

}

void Conversation::RunOption(ButtonDialog& option) {
    if (option.autoTurnOff) option.isOn = false;
    if (!option.afterChoosen) option.hasBeenChosen = true;
    const int ID = option.ID;
    lastOption = HasActionListOverride() ? IndexOf(option) : -1;
    if (HasActionListOverride()) {
        flow.GoOnWithChoice();
    } else if (interactionSource == InteractionSource::CustomScript) {
        flow.StopAsking();
        callScript(option);  // leads to what follows by itself, and no event tells that it is over
    } else if (!Answer(option, false)) {
        VekDebug::Log("No DialogueOption object found on Conversation '" + object().name() + "'", this);
        End(After(option));
    }
    EventManager::Call_OnClickConversation(this, ID);
}

bool Conversation::RunListOf(ButtonDialog& option) {
    StopTimer();
    if (option.autoTurnOff) option.isOn = false;
    if (HasActionListOverride()) {
        RunOptionWithID(option.ID, true);
        return true;
    }
    const bool isFunction = interactionSource == InteractionSource::CustomScript;
    const bool hasRun = isFunction ? callScript(option) : Answer(option, true);
    if (hasRun && !isFunction) return true;  // the list itself leads to what follows it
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
    if (isTimed && IsPresent()) StartTimer();  // the player can choose again
    return hasRun;
}

void Conversation::Decide(const ButtonDialog& option) {
    StopTimer();
    if (interactionSource == InteractionSource::CustomScript && !HasActionListOverride()) return;
    Prepare(option, true);
    Autosave::OnChange();
}

/// The conversation that follows the option's list; null if the talk is over.
Conversation* Conversation::After(const ButtonDialog& option) {
    if (option.conversationAction == ConversationAction::RunOtherConversation) return option.newConversation;
    return option.conversationAction == ConversationAction::ReturnToConversation ? this : nullptr;
}

void Conversation::Prepare(const ButtonDialog& option, bool staysOpen) {
    if (HasActionListOverride()) return flow.Choose(IndexOf(option));
    const bool isAsset = interactionSource == InteractionSource::AssetFile;
    const auto list = ActiveList::ToBegin(isAsset ? nullptr : option.dialogueOption.get(), option.assetFile);
    flow.Choose(list, After(option), staysOpen);
}

/// False if there is no list to run.
bool Conversation::Answer(const ButtonDialog& option, bool staysOpen) {
    const DialogueOption* list = option.dialogueOption;
    const ActionListAsset* asset = option.assetFile;
    const bool isAsset = interactionSource == InteractionSource::AssetFile;
    if (isAsset ? !asset || asset->actions.empty() : !list || !list->isActive()) {
        flow.CallOffChoice();
        return false;
    }
    Prepare(option, staysOpen);
    if (isAsset || !list->actions.empty()) saveAnswer();
    flow.Answer();
    EndAnswer();  // a list without actions raises no event
    return true;
}

/// Once it is over: shows the options again, or ends the conversation.
void Conversation::EndAnswer() {
    if (!flow.EndAnswer()) return;
    Autosave::OnChange();
    if (flow.IsLeaving() && (isActive() || IsPresent())) return End();
    if (!IsPresent()) return flow.GoOn();
    if (isTimed) StartTimer();  // the options are visible again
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
    CallOffChoice();
}

/// Otherwise the game would stay blocked, and every later save would go on with an answer that never came.
void Conversation::CallOffChoice() {
    flow.CallOffChoice();
    PlayerInput* input = KickStarter::playerInput();
    if (input && input->pendingOptionConversation == this) input->pendingOptionConversation = nullptr;
}

void Conversation::onDestroyed() {
    if (object().scene().isLoaded()) flow.HandOver();
}

void Conversation::CallOffLists() {
    stopAllRoutines();
    CallOffChoice();
    flow.Forget();
    if (!IsPresent()) return;
    flow.Ask();
    if (isTimed && !countdown.isAlive()) StartTimer();  // the options are visible again
}

void Conversation::Forget() {
    StopTimer();
    stopAllRoutines();
    CallOffChoice();
    flow.Forget();
}

}
