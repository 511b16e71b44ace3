#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "game/conversation/ConversationOption.h"

class ConversationChoiceScroller;

/// The wheel of things to talk about, in the menu "Conversation".
class ConversationWheel {
public:
    FIELD(Engine::Ref<ConversationChoiceScroller>, scroller);
    FIELD(Engine::Ref<Engine::RectTransform>, scrollerPanel);
    FIELD(Engine::Ref<Engine::Button>, arrow_up);
    FIELD(Engine::Ref<Engine::Button>, arrow_down);

protected:
    /// False once the last new option has been asked: the conversation is over. If there were none from the start, the
    /// player can ask again.
    bool FillWheel(Vek::Conversation& conversation, const std::vector<ConversationOption>& options);
    void ShowWheel() const;
    void StayOpen() { autoCloseOnEmpty = false; }  // when it is filled again, even if nothing new is left

private:
    bool autoCloseOnEmpty = false;  // there was a new option when it was last filled
    Engine::Ref<Vek::Conversation> lastConversation;
};
