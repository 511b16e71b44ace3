#pragma once
#include <memory>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/frame/Routine.h"

namespace Vek {

class ActionConversation;
class ActionList;
class ActiveList;
class ButtonDialog;
class Conversation;

/// The lists that a conversation leads through: one asks, the chosen one answers, and another may wait for the end. Each is
/// null, waits to go on, or runs. A save contains those that wait.
class ConversationFlow {
public:
    explicit ConversationFlow(Conversation& talk) : talk(talk) {}

    // ---- The question

    /// A list that has led here ends. What is left of it goes on with the choice or after the end.
    void Begin(ActionList* list, const ActionConversation* action);
    void Ask();  // from now on, a loaded game asks again
    void StopAsking() { question = nullptr; }
    const std::shared_ptr<ActiveList>& Question() const { return question; }
    /// True if a list waits for the choice, and will go on in place of the option's own.
    bool IsAskedByList() const;

    // ---- The answer

    /// If a list waits for the choice, that goes on with it. Otherwise the option's own list leads to `next`; if the options
    /// stay open, they needn't be shown again. False if there is no list that could run.
    bool Prepare(const ButtonDialog& option, Conversation* next, bool staysOpen);
    bool IsPrepared() const;
    void Answer();
    void CallOffAnswer();  // unless it has begun
    bool EndAnswer();      // once its list is over; otherwise false
    /// True if the conversation has yet to end behind the chosen answer.
    bool IsLeaving() const { return isLeaving; }

    // ---- The end

    void Leave();  // nothing is asked any more, but an answer may still have to be heard
    void GoOn();   // with the list that has waited, unless somebody has more to say
    void Forget();
    void HandOver();  // what has waited for the end still does when the conversation is destroyed

    std::vector<std::shared_ptr<ActiveList>> WhatFollows() const;

private:
    void KeepRest(const std::shared_ptr<ActiveList>& run, int index, const ActionConversation& action);
    bool IsAnswering() const;
    static Engine::Routine GoOnAfterTalk(Engine::Ref<Conversation> talk, ConversationFlow& flow,
                                         std::shared_ptr<ActiveList> list);

    Conversation& talk;
    std::shared_ptr<ActiveList> question, answer, waiting;
    bool isLeaving = false;
};

}
