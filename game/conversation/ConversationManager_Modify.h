#pragma once
#include "game/conversation/ConversationQuestionButton.h"

/// The menu "Conversation", which shows what can be said in one of several ways.
class ConversationManager_Modify : public Engine::Component {
public:
    COMPONENT(ConversationManager_Modify)

    // How it does so now; none of the first four is the wheel.
    virtual bool IsQuestion() const = 0;
    virtual bool IsSentence() const = 0;
    virtual bool IsNumberLock() const = 0;
    virtual bool IsSystemWindow() const = 0;
    virtual bool InTransition() const = 0;  // it can't be used

    virtual const std::vector<Engine::Ref<ConversationQuestionButton>>& QuestionBtns() const = 0;

    // The wheel
    virtual void SelectUpChoice() = 0;
    virtual void SelectDownChoice() = 0;
    virtual void SubmitChoice() = 0;
};
