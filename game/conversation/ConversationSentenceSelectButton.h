#pragma once
#include "engine/frame/Event.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/ui/Carried.h"

class ConversationSentenceFocus;

/// A word in the pool. It can be tapped for the current line, or dragged to any.
class ConversationSentenceSelectButton : public Engine::Component,
                                         public Engine::ClickTarget,
                                         public Engine::DragTarget {
public:
    COMPONENT(ConversationSentenceSelectButton)
    FIELD(Engine::Ref<Engine::Button>, _bodyButton);
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    FIELD(Engine::Ref<Engine::Image>, _image);
    FIELD(Engine::Ref<Engine::Sprite>, _focusImage);  // shown while it is selected
    FIELD(Engine::Ref<Engine::Sprite>, _defaultImage);
    FIELD(Engine::Ref<Engine::Sprite>, takenImage);  // shown while the word is in a sentence; it can be taken again
    FIELD(Engine::Ref<Engine::Sprite>, takenFocusImage);  // the same while it is selected
    FIELD(Engine::Colour, takenColour, 1, 1, 1, 1);       // of the text on both
    FIELD(Engine::Ref<Engine::RubyLabel>, label);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, labelAR);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroup);
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);

    Engine::Button* BodyButton() const { return _bodyButton; }
    Engine::Event<> ClickSubject;

    void SetWord(int index, const std::string& text);
    void SetTaken(bool isTaken);
    bool LooksTaken() const { return isTaken && takenImage; }
    int Index() const { return _index; }  // among the words of all lines
    const std::string& Text() const { return _text; }
    const Engine::RectTransform* Place() const { return carried ? &carried.Place() : _rectTransform.get(); }
    bool IsInteractable() const { return _bodyButton && _bodyButton->isActive() && _bodyButton->interactable; }

    void OnClick();
    void OnSelect(bool playSelectSe);
    void DeSelect();
    void EnableButton() const { Enable(true); }
    void DisableButton() const { Enable(false); }

    void onCreated() override;
    void onDisabled() override;
    void onPointerClick(Engine::PointerEvent& event) override;
    void onDragStart(Engine::PointerEvent& event) override;
    void onDrag(Engine::PointerEvent& event) override { carried.Follow(event); }
    void onDragEnd(Engine::PointerEvent& event) override;

private:
    void LetGo();
    void Enable(bool isEnabled) const;
    void ShowPaper(bool isFocused) const;
    void SetLook(bool isFocused, float scale);

    int _index = 0;
    std::string _text;
    bool isTaken = false;
    double chosenAt = -1;
    Engine::Colour ink;
    Engine::Tween scaling;
    Carried carried;
};
