#pragma once
#include "engine/frame/Event.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutGroups.h"

class ConversationQuestionCursor;
class ConversationSentenceFocus;

/// The blank of a sentence, which a word is put into.
class ConversationSentenceButton : public Engine::Component {
public:
    COMPONENT(ConversationSentenceButton)
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    FIELD(Engine::Ref<Engine::RectTransform>, rectTr);
    FIELD(Engine::Ref<Engine::Image>, bodyImage);
    FIELD(Engine::Ref<ConversationQuestionCursor>, cursor);  // shared by all blanks
    FIELD(Engine::Ref<Engine::RubyLabel>, label);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, labelAR);
    FIELD(Engine::Ref<Engine::Sprite>, deselectedSprite);
    FIELD(Engine::Ref<Engine::Sprite>, selectedSprite);
    FIELD(Engine::Ref<Engine::Sprite>, hintSprite);        // with a wrong word
    FIELD(Engine::Ref<Engine::Sprite>, selectHintSprite);  // the same, selected
    FIELD(float, selectedTextScale, 1.2f);
    FIELD(float, deselectedTextScale, 1);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelInput);  // around the pool of words
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);
    FIELD(Engine::Ref<Engine::CanvasGroup>, hintCanvasGroup);  // shown for a moment on a wrong word
    FIELD(Engine::Ref<Engine::SceneObject>, emptySign);        // while no word is in it
    FIELD(float, wordMargin, 40);                              // at both sides of a word
    FIELD(Engine::Ref<Engine::HorizontalLayout>, row);         // with the texts beside it
    FIELD(float, cursorMargin, 26);                            // between them, while the cursor is around it

    int line = 0;
    bool isNg = false;  // its word has been marked as wrong

    Engine::Button* BodyButton() const { return bodyButton; }
    Engine::Event<int> ClickSubject;  // with its line

    void SetButton(int index);
    void SetWord(const std::string& newWord);
    const std::string& Word() const { return word; }
    void Forget() { word.clear(); }  // still seen until it is set again
    void OnSelect();
    void OnDeselect();
    void OnClick();
    void SetHintOn(bool immediate);
    void SetHintOff();
    void StopRunningTween() { buttonAnimationSequence.kill(); }

    void onCreated() override;
    void onStart() override;
    void onDisabled() override;

private:
    void CloseUp();
    void SetSprite(Engine::Sprite* sprite) const;
    void SetLook(float scale, float textScale);

    std::string word;
    Engine::Ref<Engine::Label> labelGroup;  // the one in use
    float emptyWidth = -1, margin = 0;
    Engine::Tween buttonAnimationSequence, hintFade;
};

/// A sentence with one blank. The words of all lines are counted through.
class ConversationSentenceLine : public Engine::Component {
public:
    COMPONENT(ConversationSentenceLine)
    FIELD(Engine::Ref<Engine::HorizontalLayout>, sentenceLayout);
    FIELD(Engine::Ref<Engine::RubyLabel>, txtBefore);
    FIELD(Engine::Ref<Engine::RubyLabel>, txtAfter);
    // Of these the one before the blank lies on its left, too.
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, txtBeforeAR);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, txtAfterAR);
    FIELD(Engine::Ref<ConversationSentenceButton>, btn);

    int idxClear = -1;   // the right word; -1 if it isn't among them
    int idxSelect = -1;  // the word in the blank; -1 for none

    void SetTexts(const std::string& before, const std::string& after) const;
    std::string Sentence() const;  // as it is read
    void SetWord(int index, const std::string& word);
    void Empty() { SetWord(-1, ""); }
    void Forget();  // empty, but the player sees the word until the line is filled again
};
