#pragma once
#include "engine/scene/Component.h"

/// What keys and pads do beside answering a question.
class ConversationQuestionInput : public Engine::Component {
public:
    COMPONENT(ConversationQuestionInput)
    virtual void OpenDoc() = 0;
    virtual void OpenLog() = 0;
    virtual void OpenOption() = 0;
};
