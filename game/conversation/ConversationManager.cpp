#include "game/conversation/ConversationManager.h"

#include "engine/frame/Stream.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

namespace {

void endConversation() {
    if (Vek::PlayerInput* input = Vek::KickStarter::playerInput()) input->EndConversation();
}

}

void ConversationManager::onStart() {
    if (btnClose) Stream(btnClose->onClick).throttle(1).listen(this, endConversation);
    if (btnSNS)
        Stream(btnSNS->onClick).throttle(1).listen(this, [this] {
            endConversation();
            if (interaction) interaction->Interact();
        });
}

void ConversationManager::onEnabled() {
    if (!btnSNS) return;
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    const Vek::Conversation* conversation = input ? input->activeConversation.get() : nullptr;
    btnSNS->object().setActive(conversation && !snsCharacter.empty() &&
                               conversation->object().name().find(snsCharacter) != std::string::npos &&
                               IsSet(Variable::ConversationSNSButton));
}
