// Sentences with blanks, in the conversation menu.
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationNumberScroller.h"

using namespace Engine;

void ConversationManager_Modify::wireSentences() {}
void ConversationManager_Modify::fillSentences(Vek::Conversation& /*conversation*/) {}
Routine ConversationManager_Modify::focusFirstBlank() {
    co_return;
}

void ConversationNumberScroller::Init(ConversationManager_Modify* /*conversationManagerModify*/) {}
void ConversationNumberScroller::Reset() {}
