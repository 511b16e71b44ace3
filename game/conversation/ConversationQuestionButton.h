#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/conversation/ConversationOption.h"

class ConversationManager_Modify;
class ConversationQuestionCursor;

/// One answer to a question.
class ConversationQuestionButton : public Engine::Component, public Engine::SelectionTarget {
public:
    COMPONENT(ConversationQuestionButton)
    FIELD(Engine::Ref<ConversationManager_Modify>, manager);
    FIELD(Engine::Ref<ConversationQuestionCursor>, cursor);  // shared by all answers
    FIELD(Engine::Ref<Engine::Label>, label);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, labelAR);
    FIELD(Engine::Ref<Engine::Sprite>, deselectedSprite);
    FIELD(Engine::Ref<Engine::Sprite>, selectedSprite);
    FIELD(float, selectedTextScale, 1.2f);
    FIELD(float, deselectedTextScale, 1);
    FIELD(Engine::Colour, deselectedColor);
    FIELD(Engine::Colour, selectedColor);
    FIELD(Engine::Ref<Engine::Button>, bodyButton);  // by default the one on its own object

    void Init();  // call it once, before the others
    void SetButton(const ConversationOption& dialog);
    void HideButton();
    const ConversationOption& Answer() const { return buttonDialog; }
    void Select();  // for keys and pads
    /// False if answers aren't accepted now.
    bool OnClick();
    void FadeAway();  // another one was clicked

    virtual void OnSelect();  // called for keys and pads
    virtual void OnDeselect();
    virtual void SetButtonDisplayForMouseOrTap();  // for touch, all answers look the same

    void onSelected() override;
    void onDeselected() override;

private:
    void Submit(const ConversationOption& option);
    void SetLook(bool isSelected, bool isUnscaled);

    Engine::Ref<Engine::Image> bodyImage;
    Engine::Ref<Engine::Label> labelGroup;  // the one for the current language
    Engine::Tween buttonAnimationSequence;
    ConversationOption buttonDialog;
};
