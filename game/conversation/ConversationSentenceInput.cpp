#include "game/conversation/ConversationSentenceInput.h"

#include <algorithm>

#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/ConversationSentenceSubmit.h"

using namespace Engine;

namespace {

void selectBlank(const ConversationSentenceLine* line) {
    if (line && line->btn && line->btn->BodyButton()) line->btn->BodyButton()->select();
}

}

void ConversationSentenceInput::onEnabled() {
    ConversationModeInput::onEnabled();
    hear(InputSourceSeeker::OnInputSourceChanged, &ConversationSentenceInput::OnInputSourceChanged);
    if (!manager) return;
    const auto& lines = manager->sentences.blanks.sentenceLines;
    _cacheButton = !lines.empty() && lines[0] && lines[0]->btn ? lines[0]->btn->BodyButton() : nullptr;
    for (const auto& line : lines)
        if (line && line->btn) hear(line->btn->ClickSubject, &ConversationSentenceInput::OnSentence);
    for (const auto& word : manager->sentences.blanks.Words())
        if (word) hear(word->ClickSubject, &ConversationSentenceInput::OnSelect);
}

// ---- The selection

const ConversationSentenceLine* ConversationSentenceInput::_currentLine() const {
    const ConversationSentenceFocus* focus = manager->sentences._sentenceFocus;
    return focus ? focus->SelectedLine() : nullptr;
}

void ConversationSentenceInput::SelectWord() const {
    if (const auto* pool = manager->sentences.blanks.sentenceSelectPanel.get()) pool->SelectFirst();
}

void ConversationSentenceInput::OnSentence(int /*index*/) {
    if (!InputSourceSeeker::DuringPointerInput()) SelectWord();  // to a finger it would look like a choice made
}

void ConversationSentenceInput::OnSelect() {
    startRoutine(SelectBlankLater());
}

Routine ConversationSentenceInput::SelectBlankLater() {
    co_await endOfFrame();
    if (manager->IsSentenceSelecting()) co_return;
    if (InputSourceSeeker::DuringPointerInput()) co_return;  // the next key would open it again
    selectBlank(_currentLine());
    if (goesOn) SelectNext();
}

void ConversationSentenceInput::SelectNext() const {
    const ConversationSentenceFocus* focus = manager->sentences._sentenceFocus;
    if (!focus) return;
    if (const ConversationSentenceLine* next = focus->NextLineToFill())
        selectBlank(next);
    else if (Button* answer = focus->_sentenceSubmit ? focus->_sentenceSubmit->BodyButton() : nullptr)
        answer->select();
}

void ConversationSentenceInput::SelectAgain() {
    const auto wasSelected = [this](const auto& word) { return word && word->BodyButton() == _cacheButton; };
    if (!manager->IsSentenceSelecting() || std::ranges::any_of(manager->sentences.blanks.Words(), wasSelected))
        ConversationModeInput::SelectAgain();
    else if (!InputSourceSeeker::DuringPointerInput())
        SelectWord();
}

void ConversationSentenceInput::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (previous != InputSourceType::MouseOrTap || source == InputSourceType::MouseOrTap || !isShown()) return;
    const auto isSelected = [](const auto& one) { return one->BodyButton() && one->BodyButton()->isSelected(); };
    const ConversationBlanks& blanks = manager->sentences.blanks;
    if (manager->IsSentenceSelecting()) {
        const bool isAny =
            std::ranges::any_of(blanks.Words(), [&](const auto& word) { return word && isSelected(word); });
        if (!isAny) SelectWord();
        return;
    }
    for (const ConversationSentenceLine* line : blanks.LinesInUse())
        if (isSelected(line->btn)) return line->btn->OnSelect();  // a finger may not have needed its mark
    const ConversationSentenceLine* first = blanks.FirstToFill();
    selectBlank(first);
    if (goesOn && first && !first->WantsWord()) SelectNext();  // a finger has filled them all
}

// ---- Presses

void ConversationSentenceInput::Cancel() {
    if (!manager) return;
    if (!manager->IsSentenceSelecting()) {
        if (manager->backgroundCloseButton) manager->backgroundCloseButton->click();
        return;
    }
    if (_returnSentenceButton) _returnSentenceButton->click();
    if (!manager->IsSentenceSelecting()) selectBlank(_currentLine());  // otherwise the click was ignored
}

void ConversationSentenceInput::OpenDoc() {
    if (_docButton && _docButton->isActive()) Open(_docButton);
}
void ConversationSentenceInput::OpenLog() {
    if (_logButton && _logButton->isActive()) Open(_logButton);
}
