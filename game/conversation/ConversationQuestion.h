#pragma once
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationOption.h"

class ConversationQuestionButton;

/// A question with a button for each answer, in the menu "Conversation".
class ConversationQuestion {
public:
    FIELD(Engine::Ref<Engine::RubyLabel>, question_Text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, question_TextAR);
    FIELD(Engine::Ref<Engine::Label>, question_Name);  // on a plate: the character that has the conversation
    FIELD(std::vector<Engine::Ref<ConversationQuestionButton>>, questionBtns);
    FIELD(Engine::Ref<Engine::Button>, question_Close);  // leaves it open

protected:
    void FillAnswers(const std::vector<ConversationOption>& answers);
    void ShowQuestion(const std::string& question, const Vek::Conversation* conversation);
    void FadeOthers(const ConversationQuestionButton& chosen) const;
};
