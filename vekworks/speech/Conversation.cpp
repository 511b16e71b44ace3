#include "vekworks/speech/Conversation.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/AdvGame.h"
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

constexpr std::string_view defaultOptionRoutine = "RunDefault";
constexpr std::string_view continuationRoutine = "GoOnAfterTalk";

bool isTalkOn() {
    const PlayerInput* input = KickStarter::playerInput();
    const ActionListManager* lists = KickStarter::actionListManager();
    return (input && input->IsInConversation(true)) || (lists && lists->IsGameplayBlocked());
}

/// False if the option has no function to call.
bool callScript(const ButtonDialog& option) {
    Engine::SceneObject* object = option.customScriptObject;
    return object && !option.customScriptFunction.empty() && object->send(option.customScriptFunction);
}

}

// ---- On and off

void Conversation::Interact(ActionList* actionList, const ActionConversation* actionConversation) {
    hasToAnswer = false;
    // If the talk only returns here, a list that waits for its end still does.
    if (actionList || waiting.IsForChoice()) waiting = {};
    if (actionList && actionConversation) {
        waiting = WaitingList(*actionList, *actionConversation);
        if (waiting.IsForChoice()) actionList->ResetList();
    }
    EventManager::Call_OnStartConversation(this);
    StopTimer();

    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    const int count = GetCount();
    if (!count) return End();
    if (actionList) TakeOverNextConversation(*actionList);
    if (autoPlay && count == 1) return PlayOnly(*GetOption(0));
    input->activeConversation = this;
    if (isTimed) StartTimer();
    if (KickStarter::settingsManager().allowGameplayDuringConversations) return;  // it needn't be gone on with
    begun = std::make_shared<ActiveList>();
    begun->SetConversationOnEnd(this);
    begun->Wait();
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

/// If a list starts another conversation, the list ends first. Whatever was to follow the list must wait for that
/// conversation.
void Conversation::TakeOverNextConversation(const ActionList& list) {
    ActionListManager* lists = KickStarter::actionListManager();
    Conversation* next = lists ? lists->TakeConversationOnEnd(&list) : nullptr;
    if (next && !waiting.List()) waiting = WaitingList(*next);  // another list will continue there
}

/// Another active conversation stays active.
void Conversation::End() {
    if (IsPresent()) return TurnOff();
    EventManager::Call_OnEndConversation(this);
}

void Conversation::TurnOff() {
    if (!IsPresent()) return;
    StopTimer();
    KickStarter::playerInput()->EndConversation();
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
    if (!isActive()) return;
    startRoutine(RunDefaultInTime(), defaultOptionRoutine);
}

Engine::Routine Conversation::RunDefaultInTime() {
    co_await Engine::seconds(timer);
    RunDefault();
}

void Conversation::StopTimer() {
    stopRoutines(defaultOptionRoutine);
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
    Pick(ConvertSlotToOption(slot, force));
}

void Conversation::RunOptionWithID(int ID, bool force) {
    const ButtonDialog* option = GetOptionWithID(ID);
    if (option && (option->isOn || force)) Pick(IndexOf(*option));
}

void Conversation::Pick(int index) {
    if (index < 0) return;
    StopTimer();
    if (PlayerInput* input = KickStarter::playerInput()) input->activeConversation = nullptr;
    if (waiting.IsForChoice()) {
        const auto next = waiting.Behind(index);
        SaveChoice(next);
        chosen = next;  // again, for saves during the delay; RunOption clears it
    }
    if (object().isActive() && interactionSource != InteractionSource::CustomScript)
        startRoutine(RunOptionCo(index));
    else
        RunOption(options[size_t(index)]);
}

Engine::Routine Conversation::RunOptionCo(int index) {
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
    const auto raiseClick = [&] { EventManager::Call_OnClickConversation(this, ID); };
    if (waiting.IsForChoice()) {
        lastOption = IndexOf(option);
        chosen = nullptr;
        waiting.GoOn();
        return raiseClick();
    }
    lastOption = -1;

    begun = nullptr;  // it is over, unless the answer leads back to it
    hasToAnswer = true;
    if (interactionSource == InteractionSource::CustomScript) {  // the function itself leads to what follows
        callScript(option);
        if (waiting.IsForEnd() && isActive()) GoOnLater();  // no event tells that this answer is over
    } else if (Conversation* next = After(option); !RunList(option, next)) {
        VekDebug::Log("No DialogueOption object found on Conversation '" + object().name() + "'", this);
        EventManager::Call_OnEndConversation(this);
        if (next) next->Interact();
    }
    raiseClick();
}

Conversation* Conversation::After(const ButtonDialog& option) {
    if (option.conversationAction == ConversationAction::RunOtherConversation) return option.newConversation;
    return option.conversationAction == ConversationAction::ReturnToConversation ? this : nullptr;
}

bool Conversation::RunList(ButtonDialog& option, Conversation* next) {
    if (interactionSource == InteractionSource::AssetFile) {
        if (option.assetFile && !option.assetFile->actions.empty()) SaveChoice(AnswerOf(option, next));
        return AdvGame::RunActionListAsset(option.assetFile, next) != nullptr;
    }
    DialogueOption* list = option.dialogueOption;
    if (!list || !list->isActive()) return false;
    list->conversation = next;
    if (!list->actions.empty()) SaveChoice(AnswerOf(option, next));
    list->Interact();
    return true;
}

bool Conversation::RunListOf(ButtonDialog& option) {
    StopTimer();
    chosen = nullptr;
    if (option.autoTurnOff) option.isOn = false;
    if (waiting.IsForChoice()) {
        RunOptionWithID(option.ID, true);
        return true;
    }
    Conversation* next = After(option);
    hasToAnswer = !next;
    if (next == this) return RunMeanwhile(option);
    begun = nullptr;
    if (interactionSource == InteractionSource::CustomScript)
        callScript(option);
    else if (RunList(option, next))
        return true;  // the list itself leads to what follows it
    if (next)
        next->Interact();
    else
        TurnOff();
    return true;
}

/// This conversation stays open, so the list must not begin it again. Another one that it leads to still follows.
bool Conversation::RunMeanwhile(ButtonDialog& option) {
    Conversation* other = option.dialogueOption ? option.dialogueOption->conversation.get() : nullptr;
    if (other == this) other = nullptr;
    const bool hasRun =
        interactionSource == InteractionSource::CustomScript ? callScript(option) : RunList(option, other);
    if (!hasRun)
        VekDebug::LogWarning(
            "The option \"" + option.label + "\" has no list that could run, so nothing follows it", this);
    return hasRun;
}

// ---- What a saved game goes on with

std::vector<std::shared_ptr<ActiveList>> Conversation::WhatFollows() const {
    if (waiting.IsForChoice() && IsActive()) return {chosen ? chosen : waiting.List()};
    std::vector<std::shared_ptr<ActiveList>> lists;
    if (begun && IsActive()) lists.push_back(begun);
    if (chosen) lists.push_back(chosen);
    if (waiting.IsForEnd()) lists.push_back(waiting.List());
    return lists;
}

void Conversation::Decide(const ButtonDialog& option) {
    StopTimer();
    Conversation* next = After(option);
    if (next == this)
        next = nullptr;  // `begun` leads back to it
    else
        begun = nullptr;
    chosen = waiting.IsForChoice() ? waiting.Behind(IndexOf(option)) : AnswerOf(option, next);
    Autosave::OnChange();
}

/// A loaded game goes on with the answer, so nobody has to choose twice.
void Conversation::SaveChoice(const std::shared_ptr<ActiveList>& answer) {
    if (KickStarter::settingsManager().allowGameplayDuringConversations) return;
    chosen = answer;
    Autosave::OnChange();
    Autosave::OnChance();
    chosen = nullptr;
}

std::shared_ptr<ActiveList> Conversation::AnswerOf(const ButtonDialog& option, Conversation* next) const {
    const auto answer = std::make_shared<ActiveList>();
    if (interactionSource == InteractionSource::AssetFile)
        answer->actionListAsset = option.assetFile;
    else
        answer->actionList = option.dialogueOption;
    answer->SetConversationOnEnd(next);
    answer->Wait();
    return answer;
}

// ---- Events

void Conversation::onStart() {
    for (ButtonDialog& option : options) {
        option.Upgrade();
        if (!option.linkToInventory || option.cursorIcon.texture) continue;
        if (const InvItem* item = KickStarter::inventoryManager().GetItem(option.linkedInventoryID))
            option.cursorIcon.ReplaceTexture(item->tex);
    }
}

void Conversation::onEnabled() {
    hear(EventManager::OnEndActionList, &Conversation::OnEndActionList);
    hear(EventManager::OnEndConversation, &Conversation::OnEndConversation);
    hear(EventManager::OnFinishLoading, &Conversation::OnFinishLoading);
}

void Conversation::onDisabled() {
    // Disabling the object stops the routine that would reset these: the game would stay blocked, and every later save
    // would go on with an answer that never came.
    chosen = nullptr;
    PlayerInput* input = KickStarter::playerInput();
    if (input && input->pendingOptionConversation == this) input->pendingOptionConversation = nullptr;
}

void Conversation::OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool /*isSkipping*/) {
    if (waiting.IsForChoice() || !actionList || actionList->IsRunning()) return;  // the list may have restarted
    const auto answer = std::ranges::find_if(options, [&](const ButtonDialog& option) {
        return interactionSource == InteractionSource::InScene
                   ? option.dialogueOption == actionList
                   : interactionSource == InteractionSource::AssetFile && actionListAsset &&
                         option.assetFile == actionListAsset;
    });
    if (answer == options.end()) return;
    Autosave::OnChange();
    if (IsPresent() && isTimed) StartTimer();  // the options are visible again
    if (!std::exchange(hasToAnswer, false)) return;
    if (answer->conversationAction != ConversationAction::ReturnToConversation) return End();
    if (actionList->actions.empty()) Interact();  // an empty list doesn't return to the conversation itself
}

void Conversation::OnEndConversation(Conversation* conversation) {
    if (conversation == this) {
        begun = nullptr;
        if (IsAnswering()) Autosave::OnChange();
        Autosave::OnChance();
    }
    if (!waiting.IsForEnd()) return;
    const PlayerInput* input = KickStarter::playerInput();
    const Conversation* present = input ? input->activeConversation.get() : nullptr;
    if (conversation == this && (!present || present == this)) return waiting.GoOn();
    GoOnLater();  // another conversation has replaced this one and may lead back to it
}

void Conversation::GoOnLater() {
    stopRoutines(continuationRoutine);
    startRoutine(GoOnAfterTalk(), continuationRoutine);
}

Engine::Routine Conversation::GoOnAfterTalk() {
    co_await Engine::endOfFrame();
    co_await Engine::until([] { return !isTalkOn(); });
    if (waiting.IsForEnd()) waiting.GoOn();
}

void Conversation::OnFinishLoading() {
    waiting = {};
    begun = chosen = nullptr;
    stopAllRoutines();  // from the previous game
}

}
