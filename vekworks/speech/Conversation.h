#pragma once
#include <memory>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/motion/Tween.h"
#include "vekworks/speech/ConversationOptions.h"

namespace Vek {

class ActionConversation;
class ActionList;
class ActiveList;

/// Lets the player choose what to say. When turned on, it becomes the active conversation in PlayerInput, and menus show its
/// options. Choosing an option runs its list, and determines what follows.
class Conversation : public ConversationOptions {
public:
    COMPONENT(Conversation)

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

    // ---- Choosing. The options disappear at once; the option's list starts after Dialog::conversationDelay.

    // Without such an option, these two do nothing.
    void RunOption(int slot, bool force = false);  // `force` includes unavailable options, in the slot numbers, too
    void RunOptionWithID(int ID, bool force = false);
    void RunOption(ButtonDialog& option);  // without the delay

    // ---- For views that show the options themselves and keep the conversation open

    /// Stops the timer and runs the option's list, without marking the option as chosen. If an action list is waiting for the
    /// choice, that runs instead. False if there is nothing to run.
    bool RunListOf(ButtonDialog& option);
    /// If the view runs the list later: the answer is final. It is saved at once, and a loaded game goes on with its list.
    void Decide(ButtonDialog& option);
    void StopTimer();
    float GetTimeRemaining() const;  // as a fraction, from 1 to 0

    // ---- Lists

    /// True if an action list is waiting for the choice and will run instead of the option's own list.
    bool HasActionListOverride() const;
    /// What a game that is saved now goes on with, apart from a list that runs.
    std::vector<std::shared_ptr<ActiveList>> WhatFollows() const;
    /// Forgets what it was about to say, and what was to follow it. Options that are shown can still be chosen.
    void CallOffLists();

    void onStart() override;
    void onDisabled() override;
    void onDestroyed() override;

private:
    bool IsPresent() const;  // in PlayerInput, so that its options can be chosen
    void StartTimer();
    void RunDefault();

    // The question
    void TakeOver(ActionList& list, const ActionConversation& action);
    void KeepRest(const std::shared_ptr<ActiveList>& run, int index, const ActionConversation& action);
    void Ask();

    // The answer is prepared as soon as it is chosen, and runs at once or a little later.
    void Choose(ButtonDialog& option);
    Engine::Routine AnswerAfterDelay(int index);
    void PlayOnly(ButtonDialog& option);
    void Prepare(ButtonDialog& option, bool staysOpen);
    bool IsPrepared() const;
    void Answer(const ButtonDialog& option);
    void RunAnswer();
    void GoOnWithChoice();
    bool IsAnswerDue() const;  // it is still to come, or isn't over yet
    void EndAnswer();
    void OnEndActionList(ActionList* /*list*/, ActionListAsset* /*asset*/, bool /*isSkipping*/) { EndAnswer(); }
    Conversation* After(const ButtonDialog& option);

    // The end
    void GoOn();
    static Engine::Routine GoOnAfterTalk(Engine::Ref<Conversation> talk, std::shared_ptr<ActiveList> list);
    void CallOffAnswer();
    void Forget();
    void ForgetGame();

    // Each of these lists is null, waits to go on, or runs. A save contains those that wait.
    std::shared_ptr<ActiveList> question;  // shows the options again, or is the list that goes on with the choice
    std::shared_ptr<ActiveList> answer;    // that of the chosen option
    std::shared_ptr<ActiveList> waiting;   // for the end of the conversation
    bool isLeaving = false;                // that comes behind the answer

    Engine::Tween countdown;     // to the default option
    double startTime = 0;        // when that began
    int64_t autoPlayFrame = -2;  // when an option was last chosen automatically
    int autoPlayID = 0;
};

}
