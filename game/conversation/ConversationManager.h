#pragma once
#include "engine/ui/Button.h"

namespace Vek {
class ActionListAsset;
}

/// The buttons beside the framework's own list of options: one ends the conversation, the other runs a list, too.
class ConversationManager : public Engine::Component {
public:
    COMPONENT(ConversationManager)
    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, btnSNS);
    FIELD(Engine::Ref<Vek::ActionListAsset>, interaction);
    FIELD(std::string, snsCharacter);  // the second is there for conversations with this name in theirs

    void onStart() override;
    void onEnabled() override;
};
