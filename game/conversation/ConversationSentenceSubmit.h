/*
 * Declares the submit button's component, which reacts to selection with one scale tween at a
 * time. Selection events call OnSelect and DeSelect, and both share sequence.
 */
#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class ConversationQuestionCursor;

/// The button that submits a finished sentence.
class ConversationSentenceSubmit : public Engine::Component {
public:
    COMPONENT(ConversationSentenceSubmit)
    FIELD(Engine::Ref<Engine::Button>, _button);
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    FIELD(Engine::Ref<Engine::Label>, buttonText);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, buttonTextAR);
    FIELD(Engine::Ref<ConversationQuestionCursor>, _cursor);

    Engine::Button* BodyButton() const { return _button; }
    void OnSelect();
    void DeSelect();
    // The scale stays where the tween was; the callers then animate on from there or reset it.
    void StopRunningTween() { sequence.kill(); }

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;

private:
    // Looked up in onEnabled; it stays null if there is no label, so it is checked before each
    // use.
    Engine::Ref<Engine::RectTransform> _textRectTransform;  // of the current language's text
    Engine::Tween sequence;
};
