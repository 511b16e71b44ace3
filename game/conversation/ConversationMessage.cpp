#include "game/conversation/ConversationMessage.h"

#include <algorithm>

#include "game/conversation/SystemWindowUI.h"
#include "game/text/LabelOfLanguage.h"

void ConversationMessage::Wire() {
    if (_systemWindowUI) _systemWindowUI->InitButtons();
}

bool ConversationMessage::Fill(Vek::Conversation& conversation, TalkStage /*before*/) {
    std::vector<ConversationOption> answers = ShownOptions(conversation);
    if (IsReadFromRight()) std::ranges::reverse(answers);  // the buttons stay in place
    if (_systemWindowUI) {
        _systemWindowUI->RewriteMessage(TextOf("SystemWindowMessage"));
        _systemWindowUI->SetSelections(answers);
    }
    return !answers.empty();
}

void ConversationMessage::SetDisplay() {
    if (_systemWindowUI) _systemWindowUI->SelectFirstButton();
}
