#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationForm.h"

class ConversationQuestionButton;

/// A question with a button for each answer.
class ConversationQuestion : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Question);
    FIELD(Engine::Ref<Engine::RubyLabel>, question_Text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, question_TextAR);
    FIELD(Engine::Ref<Engine::Label>, question_Name);  // on a plate: the character that has the conversation
    FIELD(std::vector<Engine::Ref<ConversationQuestionButton>>, questionBtns);
    FIELD(Engine::Ref<Engine::Button>, question_Close);  // leaves it open

    Engine::SceneObject* Panel() const override { return panel_Question; }
    void Wire() override;
    bool Fill(Vek::Conversation& conversation, TalkStage before) override;
    void SetDisplay() override;
    bool HasNotebook() const override { return true; }

private:
    void Choose(ConversationQuestionButton& answer);
};
