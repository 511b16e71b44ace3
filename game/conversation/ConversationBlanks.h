#pragma once
#include <vector>

#include "engine/ui/RectTransform.h"

class ConversationSentenceLine;
class ConversationSentenceSelectButton;
class ConversationSentenceSelectPanel;

/// The blanks of the sentences, and the words for them. The fields are authored as those of the menu.
class ConversationBlanks {
public:
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, sentenceLines);
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, sentenceSelectPanel);  // the word pool
    // A word that is put into another blank leaves the first, unless it is the right one for both.
    FIELD(bool, usesWordsOnce, false);

    const std::vector<Engine::Ref<ConversationSentenceSelectButton>>& Words() const;
    void ShowTakenWords() const;  // in the pool

    std::vector<ConversationSentenceLine*> LinesInUse() const;
    bool IsFull() const;                            // on purpose never if some lines aren't in use
    ConversationSentenceLine* FirstToFill() const;  // any line if none wants a word
    /// Other than `last`: an empty blank, or else one with a wrong word, if those are to be corrected. Null if none is left.
    ConversationSentenceLine* NextToFill(const ConversationSentenceLine* last, bool isCorrecting) const;

    void PutWord(const ConversationSentenceSelectButton& word, ConversationSentenceLine& line) const;
    /// A word was dragged to `place`: to another line, whose own word comes back for it, or into the pool if `to` is null.
    static void MoveWord(ConversationSentenceLine& from, ConversationSentenceLine* to,
                         const Engine::RectTransform& place);

private:
    /// The blank that the word is in, unless it can stay there.
    ConversationSentenceLine* LineToLeave(const ConversationSentenceSelectButton& word) const;
};
