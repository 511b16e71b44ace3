#pragma once
#include "engine/ui/Button.h"

namespace Vek {
class ActionListAsset;
}

/// The two buttons beside the framework's own list of options. Both end the conversation; the second one then runs
/// a list.
class ConversationManager : public Engine::Component {
public:
    COMPONENT(ConversationManager)
    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, btnSNS);
    FIELD(Engine::Ref<Vek::ActionListAsset>, interaction);
    // The second button appears only if the conversation's object has this in its name and Variable::ConversationSNSButton is
    // set.
    FIELD(std::string, snsCharacter);

    void onStart() override;
    void onEnabled() override;
};
