#include "game/conversation/ConversationSentenceFocus.h"

#include <algorithm>

#include "game/common/Show.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/ConversationSentenceSubmit.h"
#include "game/input/Focus.h"

using namespace Engine;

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
