#pragma once
#include "engine/ui/Button.h"

namespace Vek {
class ActionListAsset;
}

/// The two buttons beside the framework's own list of options: one ends the conversation, the other runs a list
/// first.
class ConversationManager : public Engine::Component {
public:
    COMPONENT(ConversationManager)
    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, btnSNS);
    FIELD(Engine::Ref<Vek::ActionListAsset>, interaction);
    FIELD(std::string, snsCharacter);  // the second button appears only if the conversation's name contains this

    void onStart() override;
    void onEnabled() override;
};
