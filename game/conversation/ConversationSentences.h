#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {
class Conversation;
}
class ConversationSentenceLine;
class ConversationSentenceSelectButton;
class ConversationSentenceSelectPanel;

/// The sentences with blanks in the menu "Conversation": the words in them, and which of those turned out wrong. They
/// are kept while the menu is closed, until another conversation fills the lines.
class ConversationSentences {
public:
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, sentenceLines);
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, sentenceSelectPanel);  // the word pool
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
    /// Shows the conversation's options as sentences. After a wrong answer, this marks the wrong words, or has done so
    /// if `isMarked`. If the player is back from another screen, the words lie where they lay.
    void FillSentences(const Vek::Conversation& conversation, bool isBack, bool isMarked);
    void ForgetSentences();

    void PutWord(const ConversationSentenceSelectButton& word, int index);  // into this line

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
