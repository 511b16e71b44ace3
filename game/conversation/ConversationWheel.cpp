/*
 * Offers the conversation's shown options on a wheel, new ones apart from those already asked, and
 * tells the form whether there is anything to show. A pick on the scroller goes straight to the
 * course.
 */
#include "game/conversation/ConversationWheel.h"

#include <algorithm>

#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationManager_Modify.h"

void ConversationWheel::Wire() {
    const float interval = scroller && scroller->turnsFreely ? 0 : 1;
    menu.Wire(
        arrow_up, [this] { menu.SelectUpChoice(); }, interval);
    menu.Wire(
        arrow_down, [this] { menu.SelectDownChoice(); }, interval);
    if (scroller) scroller->run = [this](const ConversationOption& option) { menu.course.Answer(option); };
}

bool ConversationWheel::Fill(Vek::Conversation& conversation, TalkStage before) {
    std::vector<ConversationOption> alreadyAsked, yetAsked;
    std::ranges::partition_copy(ShownOptions(conversation), std::back_inserter(alreadyAsked),
                                std::back_inserter(yetAsked), &ConversationOption::HasBeenChosen);
    // Read before ClearChoices empties the scroller, so the wheel can return to the same option.
    const ConversationOption selected =
        scroller && before == TalkStage::Choosing ? scroller->Selected() : ConversationOption();
    if (scroller) scroller->ClearChoices();
    // Say one new option is left: this fill stores true. Once it is answered, the next fill finds
    // none and returns false, but stores false, so a later opening lists the old ones again.
    const bool hadNew = std::exchange(autoCloseOnEmpty, !yetAsked.empty());
    if (yetAsked.empty() && (alreadyAsked.empty() || (hadNew && before == TalkStage::Answered))) return false;
    if (scroller) scroller->SetUpChoices(yetAsked, alreadyAsked, selected);
    return true;
}

void ConversationWheel::SetDisplay() {
    if (scrollerPanel) scrollerPanel->setLocalPosition({0, 0, 0});
    if (scroller) scroller->ShowSelected();
}
