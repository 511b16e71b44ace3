#pragma once
#include "engine/frame/Event.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"
#include "game/ui/Carried.h"

class ConversationQuestionCursor;
class ConversationSentenceFocus;
class ConversationSentenceLine;

/// The blank in a sentence, to be filled with a word. A finger can drag that to another blank, or out.
class ConversationSentenceButton : public Engine::Component, public Engine::DragTarget {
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
    FIELD(Engine::Ref<Engine::Sprite>, hintSprite);        // shown if the word is wrong
    FIELD(Engine::Ref<Engine::Sprite>, selectHintSprite);  // the same while selected
    FIELD(float, selectedTextScale, 1.2f);
    FIELD(float, deselectedTextScale, 1);
    FIELD(Engine::Ref<Engine::CanvasGroup>, panelInput);  // contains the word pool
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);
    FIELD(Engine::Ref<Engine::CanvasGroup>, hintCanvasGroup);  // appears briefly for a wrong word
    FIELD(bool, marksFollowWord, false);  // this and the sprites mark a wrong word until another one is put in
    FIELD(Engine::Ref<Engine::SceneObject>, emptySign);  // shown while the blank is empty
    FIELD(Engine::Ref<Engine::RectTransform>, slip);     // otherwise shown, with the word on it
    FIELD(float, wordMargin, 40);                        // on both sides of a word
    FIELD(Engine::Ref<Engine::HorizontalLayout>, row);   // contains the blank and the texts beside it

    Engine::Ref<ConversationSentenceLine> own;  // the line that it belongs to
    int line = 0;                               // its index
    bool isNg() const;                          // the last answer had a wrong word here
    bool LooksWrong() const;

    Engine::Button* BodyButton() const { return bodyButton; }
    Engine::Event<int> ClickSubject;  // raised with its line
    Engine::Event<> onWanted;         // it is to be filled, without a click on itself

    void SetButton(int index);
    void SetWord(const std::string& word);
    void GlideFrom(const Engine::RectTransform& place);  // brings the word from where it lay
    std::string Word() const;                            // "" for none
    void Hop();                                          // draws attention to it
    void ShowCursor();
    void UnmarkForFinger();  // if it has a word: a finger needs no mark on what is done
    void OnSelect();
    void OnDeselect();
    void OnClick();
    void SetHintOn(bool immediate);  // marks its word as wrong; immediate: without the sign that appears briefly
    void SetHintOff();
    Engine::Tween PutDown(Engine::Transform& mark) const;  // makes the sign appear
    void StopRunningTween() { buttonAnimationSequence.kill(); }

    void onCreated() override;
    void onAfterFrame() override;
    void onDisabled() override;
    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override { carried.Follow(event); }
    void onDragEnd(Engine::PointerEvent& event) override;

private:
    void KeepRoom() const;
    bool HasCursor() const;
    Engine::Vector2 CursorSize() const;
    void SetSprite(Engine::Sprite* sprite, Engine::Sprite* spriteIfWrong) const;
    void SetLook(float scale, float textScale);

    Engine::Ref<Engine::Label> labelGroup;  // the one for the current language
    float emptyWidth = -1, margin = 0;
    float width = -1;  // as shown, for its word
    Engine::Tween buttonAnimationSequence, hintFade, gliding, hopping;
    Carried carried;
};
