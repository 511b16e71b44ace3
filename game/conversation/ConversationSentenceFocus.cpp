#include "game/conversation/ConversationSentenceFocus.h"

#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/input/Focus.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

// ---- The button

void ConversationSentenceSubmit::onStart() {
    if (Label* text = LabelOfLanguage(buttonText, buttonTextAR)) _textRectTransform = &text->rectTransform();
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

void ConversationSentenceSubmit::onDisabled() {
    StopRunningTween();
    for (const auto& rect : {_rectTransform, _textRectTransform})
        if (rect) rect->setLocalScale({1, 1, 1});
}

// ---- Active parts

namespace {

/// On top, the cover dims and blocks its siblings; at the back it has no effect.
void putOver(SceneObject* cover, bool isOnTop) {
    if (cover && cover->parent()) cover->setSiblingIndex(isOnTop ? int(cover->parent()->children().size()) : 0);
}

}

void ConversationSentenceFocus::AllowSubmit(bool isAllowed) const {
    putOver(_submitCover, !isAllowed);
    if (Button* button = _sentenceSubmit ? _sentenceSubmit->BodyButton() : nullptr) {
        button->setEnabled(isAllowed);
        button->interactable = isAllowed;
    }
}

void ConversationSentenceFocus::CoverLines(bool areCovered, int except) const {
    for (size_t i = 0; i < _sentenceCovers.size(); ++i) putOver(_sentenceCovers[i], areCovered && int(i) != except);
    for (const auto& line : _sentenceLines)
        if (line && line->btn && line->btn->BodyButton()) line->btn->BodyButton()->setEnabled(!areCovered);
}

void ConversationSentenceFocus::Init() {
    putOver(_submitCover, true);
    putOver(_selectCover, true);
    for (const auto& cover : _sentenceCovers) putOver(cover, false);
    isSelecting = false;
}

void ConversationSentenceFocus::OnSentence() {
    SetFocus(nullptr);
    putOver(_selectCover, true);
    Show(_returnSentenceButton, false);
    if (_conversationSentenceSelectPanel) _conversationSentenceSelectPanel->DeInput();
    CoverLines(false);
    AllowSubmit(std::ranges::none_of(_sentenceLines, [](const auto& line) { return line && line->idxSelect < 0; }));
    isSelecting = false;
}

void ConversationSentenceFocus::OnSelect(int index, bool isNg) {
    AllowSubmit(false);
    CoverLines(true, index);
    putOver(_selectCover, false);
    Show(_returnSentenceButton, true);
    if (_conversationSentenceSelectPanel) _conversationSentenceSelectPanel->OnInput(index, isNg);
    isSelecting = true;
}
