#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationOption.h"

/// One answer to a message. When selected by keys or a pad, two halves of a frame close around it.
class SystemWindowButton : public Engine::Component {
public:
    COMPONENT(SystemWindowButton)
    FIELD(Engine::Ref<Engine::Button>, _button);
    FIELD(Engine::Ref<Engine::Label>, _label);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, _labelAR);
    FIELD(Engine::Ref<Engine::RectTransform>, _buttonPanel);
    FIELD(Engine::Ref<Engine::RectTransform>, _frameUp);
    FIELD(Engine::Ref<Engine::RectTransform>, _frameDowm);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroupUp);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroupDown);
    // Of the main answer or, with keys and pads, of the selected one; the others look as authored.
    FIELD(Engine::Ref<Engine::Sprite>, mainSprite);
    FIELD(Engine::Ref<Engine::Sprite>, mainPressed);

    Engine::Button* button() const { return _button; }
    bool IsMain() const { return isMain; }
    void SubscribeButton();
    void SetButton(const ConversationOption& dialog, bool isMain);
    void HideButton();
    void OnSubmit();
    void OnSelect();
    void OnDeSelect();

private:
    void ShowAsMain(bool isShown);
    void ShowFrame(bool isShown);
    Engine::Tween Move(float frameScale, float panelScale);

    Engine::Tween moving;
    ConversationOption dialogueOption;
    Engine::Ref<Engine::Sprite> otherSprite, otherPressed;
    bool isMain = false;
};

/// A message from the game itself, with buttons to answer it. A tap beside its window cancels it.
class SystemWindowUI : public Engine::Component, public Engine::ClickTarget {
public:
    COMPONENT(SystemWindowUI)
    FIELD(Engine::Ref<Engine::RubyLabel>, _textMessage);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, _textMessageAR);
    FIELD(std::vector<Engine::Ref<SystemWindowButton>>, _buttons);
    /// Takes the place of the second of three answers, which is selected first and so is the main one. Otherwise the
    /// conversation's default option is.
    FIELD(Engine::Ref<SystemWindowButton>, secondOfThree);
    /// Above it stands the first line of the message, as the others aren't about it.
    FIELD(Engine::Ref<Engine::RubyLabel>, firstLine);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, firstLineAR);
    FIELD(bool, startsAtMain);  // keys and pads begin at the main answer

    void InitButtons();  // sets up the buttons; those that are off at this time never react
    void RewriteMessage(const std::string& text);
    void SetSelections(const std::vector<ConversationOption>& buttonDialogs);
    // Of two answers, the second one is the cautious one: it is selected first, unless `startsAtMain`, and cancelling
    // clicks it. In right-to-left languages, the answers have been set in reverse order.
    void SelectFirstButton();
    void InvokeLastButton();
    void ShowFocus(bool isShown);
    void onPointerClick(Engine::PointerEvent& event) override;

private:
    /// Null if that answer isn't there.
    SystemWindowButton* Shown(size_t answer) const;
    void ShowFirstLine() const;
    size_t count = 0;  // of the answers
};
