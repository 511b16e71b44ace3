#include "game/conversation/ConversationWheel.h"

#include <algorithm>

#include "game/conversation/ConversationChoiceScroller.h"
#include "vekworks/speech/Conversation.h"

bool ConversationWheel::FillWheel(Vek::Conversation& conversation, const std::vector<ConversationOption>& options) {
    std::vector<ConversationOption> alreadyAsked, yetAsked;
    std::ranges::partition_copy(options, std::back_inserter(alreadyAsked), std::back_inserter(yetAsked),
                                &ConversationOption::HasBeenChosen);
    if (scroller) scroller->ClearChoices();
    const bool isOver = yetAsked.empty() && autoCloseOnEmpty && &conversation == lastConversation;
    autoCloseOnEmpty = !yetAsked.empty();
    if (isOver) return false;
    if (scroller) scroller->SetUpChoices(yetAsked, alreadyAsked);
    lastConversation = &conversation;
    return true;
}

void ConversationWheel::ShowWheel() const {
    if (scrollerPanel) scrollerPanel->setLocalPosition({0, 0, 0});
    if (scroller) scroller->ShowSelected();
}
