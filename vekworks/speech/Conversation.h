#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/speech/ButtonDialog.h"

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
    void TurnOff();  // if it is active
    /// The same for one that isn't, such as while a list runs that would lead back to it. Another active conversation stays
    /// active. If `next` is given, it begins before the list that has waited for the end goes on.
    void End(Conversation* next = nullptr);
    /// True if it is active or about to run the chosen option. `includeResponses` also includes the time while an
    /// option's list is running.
    bool IsActive(bool includeResponses = false) const;
    bool IsAnswering(const ButtonDialog& option) const;  // whether its list is running
    bool IsAnswering() const;                            // or that of any option
    /// True if an action list is waiting for the choice and will run instead of the option's own list.
    bool HasActionListOverride() const;
    /// What a game that is saved now goes on with, apart from a list that runs.
    std::vector<std::shared_ptr<ActiveList>> WhatFollows() const;
    /// Forgets what it was about to say, and what was to follow it. Options that are shown can still be chosen.
    void CallOffLists();
    void Forget();                   // the same, also what it has asked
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
    void onDisabled() override;
    void onDestroyed() override;

private:
    // ---- On and off
    std::shared_ptr<ActiveList> OwnQuestion();
    void Await(ActionList& list, const ActionConversation& action);
    bool WasJustPlayed(const ButtonDialog& option) const;
    void PlayOnly(ButtonDialog& option);  // unless it has just been played
    bool IsPresent() const;               // in PlayerInput, so that its options can be chosen

    // ---- Timer
    void StartTimer();
    Engine::Routine RunDefaultInTime();
    void RunDefault();

    // ---- Choosing
    void ChooseWithDelay(int index);
    Engine::Routine RunAfterDelay(int index);
    Conversation* After(const ButtonDialog& option);  // the one that follows its list; null if the talk is over

    // ---- The answer
    void PrepareAnswer(const ButtonDialog& option, bool staysOpen);  // and where it leads
    bool BeginAnswer(const ButtonDialog& option, bool staysOpen);    // false if there is nothing to run
    bool IsStillAnswered() const;
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void FinishAnswer();   // once it is over: shows the options again, or ends the conversation
    void CallOffAnswer();  // unless it has begun

    // ---- What has waited for the end
    void GoOnWithWaiting();  // unless somebody has more to say
    static Engine::Routine GoOnAfterTalk(Engine::Ref<Conversation> self, std::shared_ptr<ActiveList> list);

    // ---- The options
    int ConvertSlotToOption(int slot, bool force = false) const;  // -1 if there is none
    int IndexOf(const ButtonDialog& option) const;                // -1 for that of another conversation
    void SwitchOption(int ID, bool on);

    // The course of a talk: it asks, the chosen option answers, and it asks again or goes on with the list that has waited
    // for it. Each of these is null, waits to go on, or runs. A save contains those that wait.
    std::shared_ptr<ActiveList> question;  // asks again: this one, or the list that goes on with the choice
    std::shared_ptr<ActiveList> answer;    // of the chosen option, until it is over
    std::shared_ptr<ActiveList> waiting;   // follows the conversation
    bool isLeaving = false;                // the chosen answer is the last one

    Engine::Ref<MenuDialogList> linkedDialogList;
    Engine::RoutineHandle countdown;  // to the default option
    double startTime = 0;             // when that began
    int64_t autoPlayFrame = -2;       // when an option was last chosen automatically
    int autoPlayID = 0;
};

}
