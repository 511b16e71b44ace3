#include "game/conversation/ConversationQuestion.h"

#include "game/common/Show.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/character/Char.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"

void ConversationQuestion::FillAnswers(const std::vector<ConversationOption>& answers) {
    for (size_t i = 0; i < questionBtns.size(); ++i) {
        if (!questionBtns[i]) continue;
        if (i < answers.size())
            questionBtns[i]->SetButton(answers[i]);
        else
            questionBtns[i]->HideButton();
    }
}

void ConversationQuestion::ShowQuestion(const std::string& question, const Vek::Conversation* conversation) {
    if (Engine::Label* label = LabelOfLanguage(question_Text, question_TextAR)) label->text = question;
    if (question_Name) {
        const Vek::Char* asker = conversation ? conversation->object().getAbove<Vek::Char>() : nullptr;
        Show(question_Name->object().parent(), asker);
        if (asker) question_Name->text = asker->GetName(Vek::Options::GetLanguage());
    }
    if (!questionBtns.empty() && questionBtns[0] && questionBtns[0]->bodyButton)
        questionBtns[0]->bodyButton->select();
}

void ConversationQuestion::FadeOthers(const ConversationQuestionButton& chosen) const {
    for (const auto& other : questionBtns)
        if (other && other != &chosen) other->FadeAway();
}
