#pragma once
#include "game/conversation/ConversationSentenceSelectButton.h"

/// The word pool: the words of all lines, shuffled.
class ConversationSentenceSelectPanel : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSelectPanel)
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroup);
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, _sentenceSelects);

    struct Sentence {
        int index;  // among the words of all lines
        std::string text;
        int line;
    };

    void Clear();
    void Init(const std::vector<std::string>& array, int idx);  // adds the words of a line
    const std::string* Word(int index) const;                   // null if there is none with this index
    /// Shows the words. A hint limits a line with a wrong word to its own words. They are shuffled, unless the player
    /// is back from a screen that pauses the game.
    void OnInputPanel(bool isHint, bool isBack);
    void OnInput(int idx, bool isNg);  // words can be chosen for this line; isNg: its word was wrong
    void DeInput() const;              // none can be chosen
    void ShowTaken(const std::vector<int>& indices) const;  // these are in the sentences
    void SelectFirst() const;                               // for keys and pads

    void UpdateNavigation() const;
    ConversationSentenceSelectButton* FindInteractableButton(const ConversationSentenceSelectButton& currentButton,
                                                             Engine::Vector2 direction) const;

    void onDisabled() override;

private:
    std::vector<ConversationSentenceSelectButton*> Offered() const;  // can be chosen now
    /// Where keys and pads stop: not at words that are in the sentences, unless nothing else is left.
    std::vector<ConversationSentenceSelectButton*> Stops() const;

    std::vector<Sentence> _sentences;
    bool _hintOn = false;
};
