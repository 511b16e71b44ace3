/*
 * Shows one line as text, blank, text, and reads it back. SetTexts writes the labels of the
 * current language, SetWord records the word's index and hands the word to the blank, and Sentence
 * joins what the labels and the blank hold at that moment. onFrame fits the row into the line in
 * each frame, since its width changes with the word.
 */
#include "game/conversation/ConversationSentenceLine.h"

#include <algorithm>

#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void ConversationSentenceLine::onCreated() {
    if (btn) btn->own = this;
}

void ConversationSentenceLine::SetTexts(const std::string& before, const std::string& after) const {
    Label* left = LabelOfLanguage(txtBefore, txtBeforeAR);
    Label* right = LabelOfLanguage(txtAfter, txtAfterAR);
    // From here on, left is the label that is read first: txtAfterAR gets the text before the
    // blank, and Sentence joins the labels in that same order.
    if (IsReadFromRight()) std::swap(left, right);
    if (left) left->text = before;
    if (right) right->text = after;
    constexpr float wordSpace = 16;  // between a word and the blank, besides the row's spacing
    // The space at a line's end has no width of its own. A full stop after the blank needs none.
    if (auto* element = left ? left->get<LayoutElement>() : nullptr)
        element->preferredWidth = left->preferredWidth() + (before.ends_with(' ') ? wordSpace : 0);
}

std::string ConversationSentenceLine::Sentence() const {
    const auto textOf = [](const Label* label) { return label ? label->text : std::string(); };
    const std::string word = btn ? btn->Word() : std::string();
    return IsReadFromRight() ? textOf(txtAfterAR) + word + textOf(txtBeforeAR)
                             : textOf(txtBefore) + word + textOf(txtAfter);
}

void ConversationSentenceLine::SetWord(int index, const std::string& word, const RectTransform* from) {
    idxSelect = index;
    if (!btn) return;
    btn->SetWord(word);
    if (from && index >= 0) btn->slip.GlideFrom(*from);
}

void ConversationSentenceLine::Forget() {
    idxSelect = -1;
    if (btn) btn->SetHintOff();
}

void ConversationSentenceLine::onFrame() {
    if (!sentenceLayout) return;
    const auto widthOf = [](const Component& one) { return rectOf(one).size().x; };
    // A row of 1000 in a line of 800 is scaled by 0.8; one of 500 stays at 1. The lower bound of 1
    // avoids a division by zero.
    const float scale = std::min(1.0f, widthOf(*this) / std::max(widthOf(*sentenceLayout), 1.0f));
    sentenceLayout->transform().setLocalScale({scale, scale, 1});
}
