#pragma once
#include "engine/frame/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationForm.h"

class Afterimage;
class ConversationSentenceButton;
class ConversationSentenceFocus;
class ConversationSentenceLine;
class ConversationSentenceSelectButton;
class ConversationSentenceSelectPanel;

/// Sentences with blanks. The words in them, and which of those turned out wrong, are kept while the menu is closed, until
/// another conversation fills the lines.
class ConversationSentences : public ConversationForm {
public:
    using ConversationForm::ConversationForm;
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Sentence);
    FIELD(Engine::Ref<Engine::RubyLabel>, sentence_Text);  // what is asked
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, sentence_TextAR);
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, sentenceLines);
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, sentenceSelectPanel);  // the word pool
    /// Has no effect: the pool lists them.
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, sentenceSelects);
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);
    FIELD(Engine::Ref<Engine::Button>, sentenceSubmit);
    FIELD(Engine::Ref<Engine::Button>, returnSentenceButton);  // from the pool to the lines
    FIELD(int, ngCountMax, 3);  // after this many mistakes, the word pool gives hints
    // A word that is put into another blank leaves the first, unless it is the right one for both.
    FIELD(bool, usesWordsOnce, false);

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

    // ---- The words, and what is in the lines
    const std::vector<Engine::Ref<ConversationSentenceSelectButton>>& Words() const;
    std::vector<ConversationSentenceLine*> LinesInUse() const;
    bool IsFull() const;                            // on purpose never if some lines aren't in use
    ConversationSentenceLine* FirstToFill() const;  // any line if none wants a word
    /// Other than `last`: an empty blank, or else one with a wrong word, if those are to be corrected. Null if none is left.
    ConversationSentenceLine* NextToFill(const ConversationSentenceLine* last, bool isCorrecting) const;
    void ShowTakenWords() const;  // in the pool
    /// A word was dragged to `place`: to another line, whose own word comes back for it, or into the pool if `to` is null.
    static void MoveWord(ConversationSentenceLine& from, ConversationSentenceLine* to,
                         const Engine::RectTransform& place);

    // ---- Answering (ConversationSentenceMode.cpp)
    Engine::Routine Arrange() override;  // the first blank gets the focus
    /// The sentences stay where they are while somebody says what is wrong, and so do the marks at the wrong words.
    void Leave(const Vek::Menu& closed) override;

private:
    void FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts);
    void CountMiss();  // after a wrong answer

    // ---- Answering
    void WireBlank(const Engine::Ref<ConversationSentenceButton>& blank);
    void WireWord(const Engine::Ref<ConversationSentenceSelectButton>& word);
    void PutWord(const ConversationSentenceSelectButton& word) const;  // into the line whose word is being chosen
    /// The blank that the word is in, unless it can stay there.
    ConversationSentenceLine* LineToLeave(const ConversationSentenceSelectButton& word) const;
    void Submit();
    void Accept();
    void Reject();
    void ComeBackInPlace();

    std::string sentenceConversation;     // the conversation whose words fill the blanks, and its sentences
    bool sentenceCheckPreserved = false;  // a wrong answer was given since the lines were last filled
    int ngCount = 0;                      // wrong answers so far
    Engine::Ref<Afterimage> leftInPlace;  // during the remark about a wrong answer
};
