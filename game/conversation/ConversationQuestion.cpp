#include "game/conversation/ConversationQuestion.h"

#include <algorithm>

#include "game/common/Show.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/character/Char.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"

void ConversationQuestion::Wire() {
    for (const auto& button : questionBtns) {
        if (!button) continue;
        button->Init();
        menu.Wire(
            button->bodyButton, [this, button] { Choose(*button); }, 0);  // it takes only one itself
    }
}

bool ConversationQuestion::Fill(Vek::Conversation& conversation, TalkStage before) {
    const std::vector<ConversationOption> answers = ShownOptions(conversation);
    const auto selected = std::ranges::find_if(questionBtns, [](const auto& button) {
        return button && button->bodyButton && button->bodyButton->isSelected();
    });
    const bool isKept = before == TalkStage::Choosing && selected != questionBtns.end();
    const Vek::ButtonDialog* meant = isKept ? (*selected)->Answer().get() : nullptr;
    ConversationQuestionButton* next = nullptr;
    for (size_t i = 0; i < questionBtns.size(); ++i) {
        ConversationQuestionButton* button = questionBtns[i];
        if (!button) continue;
        if (i >= answers.size()) {
            button->HideButton();
            continue;
        }
        button->SetButton(answers[i]);
        if (!next || answers[i].get() == meant) next = button;
    }
    if (next) next->Select();
    if (question_Name) {
        const Vek::Char* asker = conversation.object().getAbove<Vek::Char>();
        Show(question_Name->object().parent(), asker);
        if (asker) question_Name->text = asker->GetName(Vek::Options::GetLanguage());
    }
    return !answers.empty();
}

void ConversationQuestion::SetDisplay() {
    if (Engine::Label* label = LabelOfLanguage(question_Text, question_TextAR))
        label->text = ZevCommonFunc::CustomTagReplace(TextOf("ConversationQuestion"));
}

void ConversationQuestion::Choose(ConversationQuestionButton& answer) {
    if (!answer.OnClick()) return;
    menu.course.Commit();
    for (const auto& other : questionBtns)
        if (other && other != &answer) other->FadeAway();
}
