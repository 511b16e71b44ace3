#pragma once
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"

/// Additional keys and pad buttons while a question is shown.
class ConversationQuestionInput : public ConversationModeInput {
public:
    COMPONENT(ConversationQuestionInput)
    FIELD(Engine::Ref<Engine::Button>, _optionButton);

    virtual void OpenOption() { Open(_optionButton); }

protected:
    bool isShown() const override { return manager && manager->IsQuestion(); }
};
