#pragma once
#include "engine/scene/Component.h"

/// What keys and pads do beside choosing words for a sentence.
class ConversationSentenceInput : public Engine::Component {
public:
    COMPONENT(ConversationSentenceInput)
    virtual void Cancel() = 0;
    virtual void OpenDoc() = 0;
    virtual void OpenLog() = 0;
};
