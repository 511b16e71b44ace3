#pragma once
#include "game/conversation/ConversationSentenceButton.h"

/// A sentence with one blank. Word indices count through the words of all lines.
class ConversationSentenceLine : public Engine::Component {
public:
    COMPONENT(ConversationSentenceLine)
    // If it grows beyond the line, it is shown smaller.
    FIELD(Engine::Ref<Engine::HorizontalLayout>, sentenceLayout);
    FIELD(Engine::Ref<Engine::RubyLabel>, txtBefore);
    FIELD(Engine::Ref<Engine::RubyLabel>, txtAfter);
    // For right-to-left text. Here, too, the text before the blank is placed on its left.
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, txtBeforeAR);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, txtAfterAR);
    FIELD(Engine::Ref<ConversationSentenceButton>, btn);

    std::string answer;  // the right word, which may be offered more than once
    int idxSelect = -1;  // index of the word in the blank; -1 for none
    int idxWrong = -1;   // index of the word that was wrong there in the last answer; -1 for none

    bool IsWrong() const { return idxSelect >= 0 && btn && btn->Word() != answer; }
    bool WantsWord() const { return idxSelect < 0 || btn->LooksWrong(); }
    void SetTexts(const std::string& before, const std::string& after) const;
    std::string Sentence() const;  // the complete sentence
    /// It glides from there, if a place is given.
    void SetWord(int index, const std::string& word, const Engine::RectTransform* from = nullptr);
    void Empty() { SetWord(-1, ""); }
    void Forget();  // empties the blank, but its word stays visible until the line is filled again

    void onCreated() override;
    void onFrame() override;
};
