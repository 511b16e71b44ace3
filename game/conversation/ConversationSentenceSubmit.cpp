/*
 * Enlarges the button while it is selected and brings it back afterwards. onStart connects both
 * handlers to the button's events, and each stops the running tween before it starts its own, so
 * that only one changes the scale. onEnabled looks up the text of the current language for the
 * scale resets.
 */
#include "game/conversation/ConversationSentenceSubmit.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void ConversationSentenceSubmit::onEnabled() {
    if (Label* text = LabelOfLanguage(buttonText, buttonTextAR)) _textRectTransform = &text->rectTransform();
}

void ConversationSentenceSubmit::onStart() {
    if (!_button) return;
    EventTrigger& trigger = EventTrigger::of(_button->object());
    trigger.onSelect.add(this, &ConversationSentenceSubmit::OnSelect);
    trigger.onDeselect.add(this, &ConversationSentenceSubmit::DeSelect);
}

void ConversationSentenceSubmit::OnSelect() {
    if (_cursor) _cursor->HideCursor();
    StopRunningTween();
    if (!_rectTransform) return;
    sequence = scaleTo(*_rectTransform, {1.1f, 1.1f, 1}, 0.15f).ease(Ease::OutBack).unscaled().onEnd([this] {
        if (_textRectTransform) _textRectTransform->setLocalScale({1, 1, 1});
    });
}

void ConversationSentenceSubmit::DeSelect() {
    StopRunningTween();
    if (_rectTransform) sequence = scaleTo(*_rectTransform, 1, 0.15f).ease(Ease::OutBack).unscaled();
}

// A stopped tween can leave the scale anywhere between 1 and its goal, so both are set back for
// the next time the button is shown.
void ConversationSentenceSubmit::onDisabled() {
    StopRunningTween();
    for (const auto& rect : {_rectTransform, _textRectTransform})
        if (rect) rect->setLocalScale({1, 1, 1});
}
