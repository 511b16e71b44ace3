#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

class Conversation;

/// What can be said in a conversation.
class MenuDialogList : public MenuElement {
public:
    OBJECT_CLASS(MenuDialogList)

    Engine::Ref<Conversation> overrideConversation;  // instead of the active one
};

}
