#pragma once
#include "engine/ui/ListView.h"
#include "vekworks/speech/ButtonDialog.h"

/// The wheel of what can be said.
class ConversationChoiceScroller : public Engine::Component {
public:
    COMPONENT(ConversationChoiceScroller)
    FIELD(Engine::Ref<Engine::ListView>, listView);
};
