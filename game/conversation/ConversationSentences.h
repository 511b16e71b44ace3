#pragma once
#include "engine/frame/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationBlanks.h"
#include "game/conversation/ConversationForm.h"

class Afterimage;
class ConversationSentenceButton;
class ConversationSentenceFocus;
class ConversationSentenceLine;
class ConversationSentenceSelectButton;

/// Sentences with blanks. The words in them, and which of those turned out wrong, are kept while the menu is closed, until
/// another conversation fills the lines.
class ConversationSentences : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Sentence);
    FIELD(Engine::Ref<Engine::RubyLabel>, sentence_Text);  // what is asked
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, sentence_TextAR);
    ConversationBlanks blanks;
    /// Has no effect: the pool lists them.
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, sentenceSelects);
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);
    FIELD(Engine::Ref<Engine::Button>, sentenceSubmit);
    FIELD(Engine::Ref<Engine::Button>, returnSentenceButton);  // from the pool to the lines
    FIELD(int, ngCountMax, 3);  // after this many mistakes, the word pool gives hints

    /// Parses "before[some|words]after[the right one]". Throws std::invalid_argument, "Invalid format", for
    /// anything else.
    struct SentenceParts {
        std::string before, after;
        std::vector<std::string> words;
        std::string answer;
    };
    static SentenceParts ParseInput(const std::string& text);

    bool playSeOnSentenceButtonFocused = true;  // false: the next word to be selected makes no sound

    Engine::SceneObject* Panel() const override { return panel_Sentence; }
    void Wire() override;
    /// Each option that is shown is a sentence; those labelled "OK" and "NG" have the lists for a right and a wrong answer.
    /// For who is back from another screen, the words lie where they lay.
    bool Fill(Vek::Conversation& conversation, TalkStage before) override;
    void SetDisplay() override;
    bool HasNotebook() const override { return true; }
    bool HasOwnOpeningCue() const override { return true; }
    void Forget();
    Engine::Routine Arrange() override;  // a blank gets the focus
    /// The sentences stay where they are while somebody says what is wrong, and so do the marks at the wrong words.
    void Leave(const Vek::Menu& closed) override;

private:
    void FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts);
    void CountMiss();  // after a wrong answer

    // ---- Answering
    void WireBlank(const Engine::Ref<ConversationSentenceButton>& blank);
    void WireWord(const Engine::Ref<ConversationSentenceSelectButton>& word);
    void Submit();
    void Accept();
    void Reject();
    void ComeBackInPlace();

    std::string sentenceConversation;     // the conversation whose words fill the blanks, and its sentences
    bool sentenceCheckPreserved = false;  // a wrong answer was given since the lines were last filled
    int ngCount = 0;                      // wrong answers so far
    Engine::Ref<Afterimage> leftInPlace;  // during the remark about a wrong answer
};
