#pragma once
#include "engine/frame/Routine.h"
#include "engine/motion/Tween.h"
#include "game/conversation/ConversationOption.h"

/// Where a talk stands.
enum class TalkStage {
    Over,
    Choosing,  // the menu can be used
    Solved,    // a number or a sentence was right, and its list is about to start
    Answered,  // until the menu opens again
};

/// The course of a talk in the menu "Conversation". It outlasts the menu, which is off while a list runs or another screen is
/// open.
class TalkCourse {
public:
    explicit TalkCourse(Engine::Component& menu) : menu(menu) {}
    void Listen();  // once, for what happens while the menu is off

    TalkStage Stage() const { return stage; }
    /// Its options are about to be shown. Returns where this talk stood until now.
    TalkStage Ask(Vek::Conversation& conversation);
    /// An answer is picked. Its list starts in a moment, and no other answer counts any more.
    void Commit() { stage = TalkStage::Answered; }
    /// Runs the option's list. Most lists turn the menu off; if this one doesn't, the menu starts again afterwards.
    void Answer(const ConversationOption& option);
    /// The answer was right. Its list runs in a moment, even if the menu is switched off by then.
    void Solve(const ConversationOption& option);
    void Forget();  // another game begins

private:
    Engine::Routine ReopenAfter(ConversationOption option);

    Engine::Component& menu;
    TalkStage stage = TalkStage::Over;
    Engine::Ref<Vek::Conversation> lastConversation;  // whose stage it is
    Engine::Tween tick;                               // until the list for a right answer runs
};
