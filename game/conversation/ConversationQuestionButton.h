#pragma once
#include "engine/ui/Button.h"

/// One answer to a question.
class ConversationQuestionButton : public Engine::Component {
public:
    COMPONENT(ConversationQuestionButton)
    FIELD(Engine::Ref<Engine::Button>, bodyButton);

    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
    virtual void SetButtonDisplayForMouseOrTap() = 0;
};
