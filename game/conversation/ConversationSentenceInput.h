#pragma once
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"
#include "game/input/InputSourceSeeker.h"

class ConversationSentenceButton;

/// Additional keys and pad buttons while words are chosen for a sentence. The selection moves from a blank to the
/// words and back.
class ConversationSentenceInput : public ConversationModeInput {
public:
    COMPONENT(ConversationSentenceInput)
    // These two have no effect: the menu lists them.
    FIELD(std::vector<Engine::Ref<ConversationSentenceButton>>, _sentenceButtons);
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, _selectButtons);
    FIELD(Engine::Ref<Engine::Button>, _returnSentenceButton);
    /// Begins at the first blank that wants a word. Behind one that was filled, selects the next one, and in the end the
    /// answer's button.
    FIELD(bool, goesOn);

    virtual void Cancel();  // from the words back to the blank, and from there out of the conversation
    void OpenDoc() override;
    void OpenLog() override;
    void OnSentence(int index);  // a blank was clicked
    void OnSelect();             // a word was clicked

    void onEnabled() override;

protected:
    bool isShown() const override { return manager && manager->IsSentence(); }
    void SelectAgain() override;

private:
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    const ConversationSentenceLine* _currentLine() const;  // whose word is being chosen, or was last
    void SelectWord() const;
    void SelectNext() const;
    Engine::Routine SelectBlankLater();
};
