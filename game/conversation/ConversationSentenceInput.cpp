#include "game/conversation/ConversationSentenceInput.h"

#include <algorithm>

#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/conversation/ConversationSentenceSubmit.h"

using namespace Engine;

void ConversationSentenceInput::onEnabled() {
    ConversationModeInput::onEnabled();
    hear(InputSourceSeeker::OnInputSourceChanged, &ConversationSentenceInput::OnInputSourceChanged);
    _cacheButton = !_sentenceButtons.empty() && _sentenceButtons[0] ? _sentenceButtons[0]->BodyButton() : nullptr;
    for (const auto& blank : _sentenceButtons)
        if (blank) hear(blank->ClickSubject, &ConversationSentenceInput::OnSentence);
    for (const auto& word : _selectButtons)
        if (word) hear(word->ClickSubject, &ConversationSentenceInput::OnSelect);
}

// ---- The selection

const ConversationSentenceFocus* ConversationSentenceInput::Focus() const {
    return manager ? manager->sentences._sentenceFocus.get() : nullptr;
}

int ConversationSentenceInput::_currentLine() const {
    const ConversationSentenceFocus* focus = Focus();
    return focus ? focus->SelectedLine() : 0;
}

void ConversationSentenceInput::SelectBlank(int line) const {
    const ConversationSentenceButton* blank =
        line >= 0 && line < int(_sentenceButtons.size()) ? _sentenceButtons[size_t(line)].get() : nullptr;
    if (blank && blank->BodyButton()) blank->BodyButton()->select();
}

void ConversationSentenceInput::SelectWord() const {
    const auto isOffered = [](const auto& word) { return word && word->IsInteractable(); };
    auto first = std::ranges::find_if(_selectButtons,
                                      [&](const auto& word) { return isOffered(word) && !word->LooksTaken(); });
    if (first == _selectButtons.end()) first = std::ranges::find_if(_selectButtons, isOffered);
    if (first != _selectButtons.end()) (*first)->BodyButton()->select();
}

void ConversationSentenceInput::OnSentence(int /*index*/) {
    if (!InputSourceSeeker::DuringPointerInput()) SelectWord();  // to a finger it would look like a choice made
}

void ConversationSentenceInput::OnSelect() {
    startRoutine(SelectBlankLater());
}

Routine ConversationSentenceInput::SelectBlankLater() {
    co_await endOfFrame();
    if (manager && manager->IsSentenceSelecting()) co_return;
    if (InputSourceSeeker::DuringPointerInput()) co_return;  // the next key would open it again
    SelectBlank(_currentLine());
    if (goesOn) SelectNext();
}

void ConversationSentenceInput::SelectNext() const {
    const ConversationSentenceFocus* focus = Focus();
    if (!focus) return;
    if (const ConversationSentenceLine* next = focus->NextLineToFill())
        SelectBlank(next->btn->line);
    else if (Button* answer = focus->_sentenceSubmit ? focus->_sentenceSubmit->BodyButton() : nullptr)
        answer->select();
}

void ConversationSentenceInput::SelectAgain() {
    const auto wasSelected = [this](const auto& one) { return one && one->BodyButton() == _cacheButton; };
    if (!manager->IsSentenceSelecting() || std::ranges::any_of(_selectButtons, wasSelected))
        ConversationModeInput::SelectAgain();
    else
        OnSentence(_currentLine());
}

void ConversationSentenceInput::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (previous != InputSourceType::MouseOrTap || source == InputSourceType::MouseOrTap || !isShown()) return;
    const auto isSelected = [](const auto& one) {
        return one && one->BodyButton() && one->BodyButton()->isSelected();
    };
    if (manager->IsSentenceSelecting()) {
        if (std::ranges::none_of(_selectButtons, isSelected)) SelectWord();
    } else if (const auto blank = std::ranges::find_if(_sentenceButtons, isSelected);
               blank != _sentenceButtons.end()) {
        (*blank)->OnSelect();  // a finger may not have needed its mark
    } else {
        const ConversationSentenceFocus* focus = Focus();
        const ConversationSentenceLine* first = focus ? focus->FirstLineToFill() : nullptr;
        const int line = first ? first->btn->line : 0;
        SelectBlank(line);
        if (goesOn && first && !focus->WantsWord(line)) SelectNext();  // a finger has filled them all
    }
}

// ---- Presses

void ConversationSentenceInput::Cancel() {
    if (!manager) return;
    if (!manager->IsSentenceSelecting()) {
        if (manager->backgroundCloseButton) manager->backgroundCloseButton->click();
        return;
    }
    if (_returnSentenceButton) _returnSentenceButton->click();
    if (!manager->IsSentenceSelecting()) SelectBlank(_currentLine());  // otherwise the click was ignored
}

void ConversationSentenceInput::OpenDoc() {
    if (_docButton && _docButton->isActive()) Open(_docButton);
}
void ConversationSentenceInput::OpenLog() {
    if (_logButton && _logButton->isActive()) Open(_logButton);
}
