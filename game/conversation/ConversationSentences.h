#pragma once
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace Vek {
class Conversation;
}
class ConversationSentenceFocus;
class ConversationSentenceLine;
class ConversationSentenceSelectButton;
class ConversationSentenceSelectPanel;

/// The sentences with blanks in the menu "Conversation": the words in them, and which of those turned out wrong. They
/// are kept while the menu is closed, until another conversation fills the lines.
class ConversationSentences {
public:
    FIELD(Engine::Ref<Engine::RubyLabel>, sentence_Text);  // what is asked
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, sentence_TextAR);
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, sentenceLines);
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, sentenceSelectPanel);  // the word pool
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

protected:
    /// Shows the conversation's options as sentences. After a wrong answer, this marks the wrong words, at once if the
    /// player has seen them marked. If the player is back from another screen, the words lie where they lay.
    void FillSentences(const Vek::Conversation& conversation, bool isBack, bool isMarked);
    void ForgetSentences();
    Engine::Routine FocusFirstBlank();  // after the lines have got their places

    void PutWord(const ConversationSentenceSelectButton& word);  // into the line whose word is being chosen

    struct SentenceAnswer {
        std::string text;
        bool isFull = true, isRight = true;
    };
    SentenceAnswer GivenAnswer() const;

    bool sentenceCheckPreserved = false;  // a wrong answer was given since the lines were last filled

private:
    /// As many as there are lines on the screen.
    std::vector<SentenceParts> SentencesOf(const Vek::Conversation& conversation) const;
    void FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts,
                  const std::vector<std::string>& words);
    void MarkWrongWords(bool immediate);  // after a wrong answer
    /// The blank that the word is in.
    ConversationSentenceLine* LineToLeave(int word) const;

    std::string sentenceConversation;  // the conversation whose words fill the blanks
    int ngCount = 0;                   // wrong answers so far
};
