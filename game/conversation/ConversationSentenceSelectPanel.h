#pragma once
#include "engine/frame/Event.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

class ConversationSentenceFocus;

/// A word that can be put into a blank.
class ConversationSentenceSelectButton : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSelectButton)
    FIELD(Engine::Ref<Engine::Button>, _bodyButton);
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    FIELD(Engine::Ref<Engine::Image>, _image);
    FIELD(Engine::Ref<Engine::Sprite>, _focusImage);  // while it is selected
    FIELD(Engine::Ref<Engine::Sprite>, _defaultImage);
    FIELD(Engine::Ref<Engine::RubyLabel>, label);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, labelAR);
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroup);
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);

    Engine::Button* BodyButton() const { return _bodyButton; }
    Engine::Event<> ClickSubject;

    void SetWord(int index, const std::string& text);
    int Index() const { return _index; }  // among the words of all lines
    const std::string& Text() const { return _text; }
    bool IsInteractable() const { return _bodyButton && _bodyButton->isActive() && _bodyButton->interactable; }

    void OnClick();
    void OnSelect(bool playSelectSe);
    void DeSelect();
    void EnableButton() const { Enable(true); }
    void DisableButton() const { Enable(false); }

    void onDisabled() override;

private:
    void Enable(bool isEnabled) const;
    void SetLook(Engine::Sprite* sprite, float scale);

    int _index = 0;
    std::string _text;
    Engine::Tween scaling;
};

/// The words of all lines, in any order.
class ConversationSentenceSelectPanel : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSelectPanel)
    FIELD(Engine::Ref<Engine::CanvasGroup>, _canvasGroup);
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, _sentenceSelects);

    struct Sentence {
        int index;
        std::string text;
    };

    void Clear();
    void Init(const std::vector<std::string>& array, int idx);  // adds the words of a line
    void OnInputPanel(bool isHint);  // deals them out; a hint offers only a line's own where it has a wrong one
    void OnInput(int idx, bool isNg);
    void DeInput() const;

    void UpdateNavigation() const;
    ConversationSentenceSelectButton* FindInteractableButton(const ConversationSentenceSelectButton& currentButton,
                                                             Engine::Vector2 direction) const;

    void onDisabled() override;

private:
    std::vector<Sentence> _sentences;
    int _index = 0;                                       // of the next word
    std::vector<std::vector<std::string>> _sentenceList;  // for each line its own
    bool _hintOn = false;
};
