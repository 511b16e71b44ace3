#pragma once
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"

/// What keys and pads do beside choosing words for a sentence.
class ConversationSentenceInput : public ConversationModeInput {
public:
    COMPONENT(ConversationSentenceInput)
    virtual void Cancel() = 0;

protected:
    bool isShown() const override { return manager && manager->IsSentence(); }
};
