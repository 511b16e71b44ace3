#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/speech/ButtonDialog.h"
#include "vekworks/speech/WaitingList.h"

namespace Vek {

class ActionConversation;
class ActionList;
class ActiveList;
class MenuDialogList;

/// A set of dialogue options. When turned on, it becomes the active conversation in PlayerInput, and menus show its
/// options. Choosing an option runs its list, and determines what follows.
///
/// A slot is an index into the options that are currently available.
class Conversation : public Engine::Component, public ITranslatable {
public:
    COMPONENT(Conversation)

    FIELD(InteractionSource, interactionSource, InteractionSource::InScene);
    FIELD(std::vector<ButtonDialog>, options);
    FIELD(bool, autoPlay);  // if there is only one option, it is chosen automatically
    FIELD(bool, isTimed);   // the default option is chosen when `timer` seconds are over
    FIELD(float, timer, 5);
    FIELD(int, defaultOption);  // index into `options`

    int lastOption = -1;  // index of the chosen option, until the list that asked for it continues

    // ---- On and off

    void Interact() { Interact(nullptr, nullptr); }
    /// Called by an action whose list continues after the conversation, or depending on the chosen option.
    void Interact(ActionList* actionList, const ActionConversation* actionConversation);
    void TurnOn() { Interact(); }
    void TurnOff();
    /// True if it is active or about to run the chosen option. `includeResponses` also includes the time while an
    /// option's list is running.
    bool IsActive(bool includeResponses = false) const;
    bool IsAnswering(const ButtonDialog& option) const;  // whether its list is running
    bool IsAnswering() const;                            // or that of any option
    /// True if an action list is waiting for the choice and will run instead of the option's own list.
    bool HasActionListOverride() const { return waiting.IsForChoice(); }
    /// What a game that is saved now goes on with: this conversation, if it is active and isn't ended by the answer, and then
    /// the list that waits for the choice or for the end.
    std::vector<std::shared_ptr<ActiveList>> WhatFollows() const;
    float GetTimeRemaining() const;  // as a fraction, from 1 to 0

    // ---- Choosing. The options disappear at once; the option's list starts after Dialog::conversationDelay.

    // Without such an option, these two do nothing.
    void RunOption(int slot, bool force = false);  // `force` includes unavailable options, in the slot numbers, too
    void RunOptionWithID(int ID, bool force = false);
    void RunOption(ButtonDialog& option);  // without the delay

    /// For views that show the options themselves and keep the conversation open. Stops the timer and runs the
    /// option's list, without marking the option as chosen. The conversation stays active meanwhile. If an action
    /// list is waiting for the choice, that runs instead. False if there is nothing to run.
    bool RunListOf(ButtonDialog& option);
    /// For views that run the list after a delay.
    void StopTimer();
    /// The same, for an answer that is final. It is saved at once, and a loaded game goes on with its list.
    void Decide(const ButtonDialog& option);

    // ---- The options

    int GetCount() const;  // available options
    int GetNumEnabledOptions() const;
    bool SlotIsAvailable(int slot) const { return ConvertSlotToOption(slot) >= 0; }
    ButtonDialog* GetOptionWithID(int ID);
    /// If the slot doesn't exist, the first option; null if there are no options. This also applies to GetOptionName,
    /// GetOptionIcon and OptionHasBeenChosen.
    ButtonDialog* GetOption(int slot);
    std::string GetOptionName(int slot);
    std::string GetOptionNameWithID(int ID);
    CursorIcon* GetOptionIcon(int slot);
    CursorIcon* GetOptionIconWithID(int ID);
    int GetOptionID(int slot) const;      // -1 if the slot doesn't exist
    std::vector<int> GetIDArray() const;  // in ascending order

    bool OptionHasBeenChosen(int slot);
    bool OptionWithIDHasBeenChosen(int ID);
    bool OptionWithIDIsActive(int ID);  // whether it is available
    bool AllOptionsBeenChosen(bool onlyEnabled) const;

    void TurnOptionOn(int ID) { SwitchOption(ID, true); }
    void TurnOptionOff(int ID) { SwitchOption(ID, false); }
    void SetOptionState(int ID, bool flag, bool isLocked);
    void TurnAllOptionsOn(bool includingLocked);
    void RenameOption(int ID, const std::string& newLabel, int newLineID);

    /// The menu element that displays the options.
    MenuDialogList* LinkedDialogList() const;
    void setLinkedDialogList(MenuDialogList* list);

    std::string GetTranslatableString(int index) const override { return options.at(size_t(index)).label; }
    int GetTranslationID(int index) const override { return options.at(size_t(index)).lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::DialogueOption; }

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    // ---- On and off
    bool WasJustPlayed(const ButtonDialog& option) const;
    void PlayOnly(ButtonDialog& option);  // unless it has just been played
    void TakeOverNextConversation(const ActionList& list);
    void End();
    bool IsPresent() const;  // in PlayerInput, so that its options can be chosen

    // ---- Timer
    void StartTimer();
    Engine::Routine RunDefaultInTime();
    void RunDefault();

    // ---- Choosing
    void Pick(int index);
    Engine::Routine RunOptionCo(int index);
    Conversation* After(const ButtonDialog& option);  // the one that follows its list; null if the talk is over
    bool RunList(ButtonDialog& option, Conversation* next);
    bool RunMeanwhile(ButtonDialog& option);  // for RunListOf, if the option leads back here

    // ---- What a saved game goes on with
    void SaveChoice(const std::shared_ptr<ActiveList>& answer);  // sets `chosen` only for this save
    /// The option's list, and the conversation behind it.
    std::shared_ptr<ActiveList> AnswerOf(const ButtonDialog& option, Conversation* next) const;
    std::shared_ptr<ActiveList> begun;   // begins this conversation again
    std::shared_ptr<ActiveList> chosen;  // the list of the answer that was given, until it runs

    // ---- Events
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void OnEndConversation(Conversation* conversation);
    void GoOnLater();  // as soon as nobody talks
    Engine::Routine GoOnAfterTalk();
    void OnFinishLoading();

    // ---- The options
    int ConvertSlotToOption(int slot, bool force = false) const;  // -1 if there is none
    int IndexOf(const ButtonDialog& option) const;                // -1 for that of another conversation
    void SwitchOption(int ID, bool on);

    WaitingList waiting;
    Engine::Ref<MenuDialogList> linkedDialogList;
    double startTime = 0;        // when the timer started
    bool hasToAnswer = false;    // an option's list is running; afterwards the conversation must end or continue
    int64_t autoPlayFrame = -2;  // when an option was last chosen automatically
    int autoPlayID = 0;
};

}
