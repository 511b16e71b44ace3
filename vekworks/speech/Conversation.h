#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/speech/ButtonDialog.h"
#include "vekworks/speech/ITranslatable.h"

namespace Vek {

class ActionConversation;
class ActionList;
class ActiveList;
class MenuDialogList;

/// What the player can say to somebody. Turned on, it is the player input's active conversation, whose options the
/// menus show; what is picked runs its list, and says what follows that.
///
/// A slot is a place among the options that can be shown at the moment.
class Conversation : public Engine::Component, public ITranslatable {
public:
    COMPONENT(Conversation)

    FIELD(InteractionSource, interactionSource, InteractionSource::InScene);
    FIELD(std::vector<ButtonDialog>, options);
    FIELD(bool, autoPlay);  // an option that is the only one is said at once
    FIELD(bool, isTimed);   // after so many seconds the default option is said
    FIELD(float, timer, 5);
    FIELD(int, defaultOption);  // its place among all options

    int lastOption = -1;  // the place of what was picked, until the list that asked for it goes on

    // ---- On and off

    void Interact() { Interact(nullptr, nullptr); }
    /// For an action of a list, which goes on when the conversation has ended, or with what is picked.
    void Interact(ActionList* actionList, const ActionConversation* actionConversation);
    void TurnOn() { Interact(); }
    void TurnOff();
    /// Active, or about to answer what was picked; if wanted also while the list of an option runs.
    bool IsActive(bool includeResponses = false) const;
    bool IsAnswering(const ButtonDialog& option) const;  // its list runs
    /// A list waits for what is picked, and runs on in place of the option's own.
    bool HasActionListOverride() const { return overrideActiveList != nullptr; }
    float GetTimeRemaining() const;  // the part of its time, from 1 to 0

    // ---- Picking. The options go at once, and the answer comes after a moment (Dialog::conversationDelay).

    void RunOption(int slot, bool force = false);  // forced, also what can't be shown; slots then count all
    void RunOptionWithID(int ID, bool force = false);
    void RunOption(ButtonDialog& option);  // without that moment

    /// For views that show the options in their own way and stay in the conversation: all that a pick does there,
    /// but for marking the option as chosen. It stops the timer and runs the option's list, after which the
    /// conversation is still on; where a list waits for what is picked, that one goes on. False if there is nothing
    /// to run.
    bool RunListOf(ButtonDialog& option);
    /// For a pick whose list begins only after a moment.
    void StopTimer();

    // ---- The options

    int GetCount() const;  // that can be shown
    int GetNumEnabledOptions() const;
    bool SlotIsAvailable(int slot) const { return ConvertSlotToOption(slot) >= 0; }
    ButtonDialog* GetOptionWithID(int ID);
    /// That of the slot, else the first of all; none if there are none. So do the others that take a slot.
    ButtonDialog* GetOption(int slot);
    std::string GetOptionName(int slot);
    std::string GetOptionNameWithID(int ID);
    CursorIcon* GetOptionIcon(int slot);
    CursorIcon* GetOptionIconWithID(int ID);
    int GetOptionID(int slot) const;      // -1 for a slot that isn't there
    std::vector<int> GetIDArray() const;  // in ascending order

    bool OptionHasBeenChosen(int slot);
    bool OptionWithIDHasBeenChosen(int ID);
    bool OptionWithIDIsActive(int ID);  // it can be shown
    bool AllOptionsBeenChosen(bool onlyEnabled) const;

    void TurnOptionOn(int ID) { SwitchOption(ID, true); }
    void TurnOptionOff(int ID) { SwitchOption(ID, false); }
    void SetOptionState(int ID, bool flag, bool isLocked);
    void TurnAllOptionsOn(bool includingLocked);
    void RenameOption(int ID, const std::string& newLabel, int newLineID);

    /// The menu element that shows it.
    MenuDialogList* LinkedDialogList() const;
    void setLinkedDialogList(MenuDialogList* list);

    std::string GetTranslatableString(int index) const override { return options.at(size_t(index)).label; }
    int GetTranslationID(int index) const override { return options.at(size_t(index)).lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::DialogueOption; }

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    int ConvertSlotToOption(int slot, bool force = false) const;  // -1 for none
    void SwitchOption(int ID, bool on);
    void Pick(int index);
    Engine::Routine RunOptionCo(int index);
    bool RunList(ButtonDialog& option, Conversation* next);
    bool WasJustPlayed(const ButtonDialog& option);
    void AssignContinuation(ActionList& list, const ActionConversation& action);
    void FollowWhatFollows(const ActionList& list);
    Engine::Routine GoOnAfterTalk();
    void GoOn();
    void StartTimer();
    void RunDefault();

    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void OnEndConversation(Conversation* conversation);
    void OnFinishLoading();

    std::shared_ptr<ActiveList> overrideActiveList;  // goes on in place of an option's list
    std::shared_ptr<ActiveList> onFinishActiveList;  // goes on when the conversation ends
    Engine::Ref<MenuDialogList> linkedDialogList;
    double startTime = 0;        // of the timer
    bool hasToAnswer = false;    // an option's list runs, and then it has still to end or to go on
    int64_t autoPlayFrame = -2;  // the last option that was said by itself
    int autoPlayID = 0;
};

}
