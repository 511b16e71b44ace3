#include "game/conversation/ConversationManager_Modify.h"

#include "game/conversation/ConversationSentenceViews.h"

using namespace Engine;

bool ConversationManager_Modify::IsSentenceSelecting() const {
    return IsSentence() && _sentenceFocus && _sentenceFocus->IsSelecting();
}

bool ConversationManager_Modify::InTransition() const {
    return mode == ShowingMode::InTransition;
}

void ConversationManager_Modify::SelectUpChoice() {}
void ConversationManager_Modify::SelectDownChoice() {}
void ConversationManager_Modify::SubmitChoice() {}
void ConversationManager_Modify::onEnabled() {}
void ConversationManager_Modify::onDisabled() {}
