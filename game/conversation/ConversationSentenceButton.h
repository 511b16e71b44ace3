#pragma once
#include "engine/frame/Event.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationSentenceSlip.h"
#include "game/ui/Carried.h"

class ConversationQuestionCursor;
class ConversationSentenceFocus;
class ConversationSentenceLine;

/// The blank in a sentence, to be filled with a word. A finger can drag that to another blank, or out. The line knows which
/// word it is, and whether that was wrong.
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
    ConversationSentenceSlip slip{*this};

    Engine::Ref<ConversationSentenceLine> own;  // the line that it belongs to
    int line = 0;                               // its index
    Engine::Event<int> ClickSubject;            // raised with that
    Engine::Event<> onWanted;                   // it is to be filled, without a click on itself
    Engine::Button* BodyButton() const { return bodyButton; }

    // ---- The word
    void SetButton(int index);
    void SetWord(const std::string& word);
    std::string Word() const;  // "" for none
    bool isNg() const;         // the last answer had a wrong word here
    bool LooksWrong() const;
    void SetHintOn(bool immediate);  // marks its word as wrong; immediate: without the sign that appears briefly
    void SetHintOff();
    Engine::Tween PutDown(Engine::Transform& mark) const;  // makes the sign appear

    // ---- The selection
    void OnSelect();
    void OnDeselect();
    void OnClick();
    void ShowCursor();
    void UnmarkForFinger();  // if it has a word: a finger needs no mark on what is done
    void Hop();              // draws attention to it
    void StopRunningTween() { buttonAnimationSequence.kill(); }

    void onCreated() override { slip.Remember(); }
    void onAfterFrame() override;
    void onDisabled() override;
    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override { carried.Follow(event); }
    void onDragEnd(Engine::PointerEvent& event) override;

private:
    bool HasCursor() const;
    Engine::Vector2 CursorSize() const;
    void ShowBody(bool isSelected) const;
    void SetLook(float scale, float textScale);

    Engine::Ref<Engine::Label> labelGroup;  // the one for the current language
    Engine::Tween buttonAnimationSequence, hintFade, hopping;
    Carried carried;
};
