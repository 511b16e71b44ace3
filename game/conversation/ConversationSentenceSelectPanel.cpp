/*
 * Keeps the words of all lines, spreads them over the buttons, and decides which can be chosen and
 * how keys move between them. Clear and then Init for each line collect the words, OnInputPanel
 * orders and shows them, and OnInput opens them for one line until DeInput. ShowTaken and OnInput
 * both change where keys may stop, so each ends with UpdateNavigation. The index given in Init
 * identifies a word, whatever button it lands on.
 */
#include "game/conversation/ConversationSentenceSelectPanel.h"

#include <algorithm>
#include <limits>

#include "engine/core/Random.h"
#include "game/input/Focus.h"

using namespace Engine;

void ConversationSentenceSelectPanel::Clear() {
    _sentences.clear();
}

void ConversationSentenceSelectPanel::onDisabled() {
    Clear();
    if (_canvasGroup) _canvasGroup->alpha = 0;
}

void ConversationSentenceSelectPanel::Init(const std::vector<std::string>& array, int idx) {
    for (const std::string& word : array) _sentences.push_back({int(_sentences.size()), word, idx});
}

const std::string* ConversationSentenceSelectPanel::Word(int index) const {
    const auto word = std::ranges::find(_sentences, index, &Sentence::index);
    return word == _sentences.end() ? nullptr : &word->text;
}

void ConversationSentenceSelectPanel::OnInputPanel(bool isHint, bool isBack) {
    // The buttons still hold their old indices, so they serve as the record of the order: buttons
    // with 2, 0, 1 bring the words back as 2, 0, 1. Words without a button go to the end.
    // Otherwise the words are shuffled from the back, each place being filled from those not yet
    // placed.
    if (isBack)
        std::ranges::sort(_sentences, {}, [this](const Sentence& word) {
            return std::ranges::find_if(
                _sentenceSelects, [&word](const auto& button) { return button && button->Index() == word.index; });
        });
    else
        for (size_t i = _sentences.size(); i > 1; --i)
            std::swap(_sentences[i - 1], _sentences[size_t(Random::range(0, int(i)))]);
    // Buttons without a word are hidden; SetWord activates them again when there are more words.
    for (size_t i = 0; i < _sentenceSelects.size(); ++i) {
        ConversationSentenceSelectButton* button = _sentenceSelects[i];
        if (!button) continue;
        if (i < _sentences.size())
            button->SetWord(_sentences[i].index, _sentences[i].text);
        else
            button->object().setActive(false);
    }
    if (_canvasGroup) _canvasGroup->alpha = 1;
    _hintOn = isHint;
}

void ConversationSentenceSelectPanel::OnInput(int idx, bool isNg) {
    const auto isOwn = [&](const std::string& text) {
        return std::ranges::any_of(_sentences,
                                   [&](const Sentence& word) { return word.line == idx && word.text == text; });
    };
    for (const auto& button : _sentenceSelects) {
        if (!button || !button->BodyButton()) continue;
        button->BodyButton()->setEnabled(true);
        if (!isNg || !_hintOn || isOwn(button->Text()))
            button->EnableButton();
        else
            button->DisableButton();
    }
    UpdateNavigation();
}

void ConversationSentenceSelectPanel::ShowTaken(const std::vector<int>& indices) const {
    for (const auto& button : _sentenceSelects)
        if (button) button->SetTaken(std::ranges::find(indices, button->Index()) != indices.end());
    UpdateNavigation();
}

void ConversationSentenceSelectPanel::DeInput() const {
    for (const auto& button : _sentenceSelects)
        if (button && button->BodyButton()) button->BodyButton()->setEnabled(false);
}

// ---- Moving between words with keys and pads

namespace {

using Words = std::vector<ConversationSentenceSelectButton*>;

ConversationSentenceSelectButton* nearestWord(const Words& words, const ConversationSentenceSelectButton& from,
                                              Vector2 direction) {
    ConversationSentenceSelectButton* best = nullptr;
    float least = std::numeric_limits<float>::max();
    for (ConversationSentenceSelectButton* word : words) {
        // The word itself gets the current least distance, so the next line skips it. Of two
        // equally near words the first wins; without any, the result is null.
        const float distance = word == &from ? least : DistanceTowards(direction, from, *word);
        if (distance >= least) continue;
        least = distance;
        best = word;
    }
    return best;
}

}

Words ConversationSentenceSelectPanel::Offered() const {
    Words words(_sentenceSelects.begin(), _sentenceSelects.end());
    std::erase_if(words, [](const auto* word) { return !word || !word->IsInteractable(); });
    return words;
}

Words ConversationSentenceSelectPanel::Stops() const {
    Words words = Offered();
    // Taken words are dropped only while at least one other is left. If all are taken, all remain
    // stops, so keys can still reach them.
    if (!std::ranges::all_of(words, &ConversationSentenceSelectButton::LooksTaken))
        std::erase_if(words, [](const auto* word) { return word->LooksTaken(); });
    return words;
}

void ConversationSentenceSelectPanel::SelectFirst() const {
    if (const Words stops = Stops(); !stops.empty()) stops.front()->BodyButton()->select();
}

/// Straight on, past the words where nothing stops, or else aside.
void ConversationSentenceSelectPanel::UpdateNavigation() const {
    const Words stops = Stops();
    const auto isStop = [&](const auto* word) { return std::ranges::find(stops, word) != stops.end(); };
    // Taken words get their links, too, so that keys can lead away from them, even while no link
    // leads to them.
    for (const ConversationSentenceSelectButton* button : Offered()) {
        const auto next = [&](Vector2 direction) -> Selectable* {
            // With A, B and C in a row and B taken, right from A finds B first and goes on to C.
            // If the way ends without a stop, the nearest stop as seen from the button itself is
            // used; if there is none either, the link stays null.
            const ConversationSentenceSelectButton* found = FindInteractableButton(*button, direction);
            while (found && !isStop(found)) found = FindInteractableButton(*found, direction);
            if (!found) found = nearestWord(stops, *button, direction);
            return found ? found->BodyButton() : nullptr;
        };
        Navigation& navigation = button->BodyButton()->navigation;
        navigation.mode = Navigation::Mode::Explicit;
        navigation.up = next({0, 1});
        navigation.down = next({0, -1});
        navigation.left = next({-1, 0});
        navigation.right = next({1, 0});
    }
}

ConversationSentenceSelectButton* ConversationSentenceSelectPanel::FindInteractableButton(
    const ConversationSentenceSelectButton& currentButton, Vector2 direction) const {
    return nearestWord(Offered(), currentButton, direction);
}
