/*
 * Shows the word or the empty sign in a blank and animates the blank's width. SetWord sets the
 * final width, GlideFrom lets slip and width start from elsewhere, and KeepRoom passes the current
 * width to the layout. Remember must run first, as it supplies the width of an empty blank and the
 * row's spacing.
 */
#include "game/conversation/ConversationSentenceSlip.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationSentenceButton.h"

using namespace Engine;

void ConversationSentenceSlip::Remember() {
    if (const auto* element = blank.get<LayoutElement>()) emptyWidth = width = element->preferredWidth;
    if (row) spacing = row->spacing;
}

void ConversationSentenceSlip::SetWord(const std::string& word, Label* label) {
    // Ends a running glide, so that a GlideFrom after this reads the slip's size at rest, not one
    // in between.
    gliding.complete();
    Show(emptySign, word.empty());
    Show(slip, !word.empty());
    if (!label) return;
    label->text = word;
    // A label of 100 with a scale of 1.2 and a margin of 40 gives 100 * 1.2 + 80 = 200.
    width = word.empty() ? emptyWidth : label->preferredWidth() * blank.selectedTextScale + 2 * wordMargin;
}

void ConversationSentenceSlip::Lift() const {
    Show(slip, false);
    Show(emptySign, true);
}

void ConversationSentenceSlip::GlideFrom(const RectTransform& place) {
    constexpr float seconds = 0.35f;
    const RectTransform* frame = blank.rectTr;
    if (!slip || !frame) return;
    const Vector2 size = slip->sizeDelta();
    slip->setPosition(place.position());
    slip->setSizeDelta(place.size() - frame->size());
    // The width starts at what the blank shows now, scale included, and grows or shrinks to the
    // one SetWord has set.
    const float wanted = std::exchange(width, frame->size().x * frame->localScale().x);
    const Tween growing = tween(
        &blank, [this] { return width; }, [this](float next) { width = next; }, wanted, seconds);
    gliding = Sequence()
                  .insert(0, anchorTo(*slip, {0, 0}, seconds))
                  .insert(0, sizeTo(*slip, size, seconds))
                  .insert(0, growing)
                  .ease(Ease::OutCubic)
                  .unscaled();
}

/// While the blank is shown larger, the texts beside it stay where they are.
void ConversationSentenceSlip::KeepRoom() const {
    auto* element = blank.get<LayoutElement>();
    if (!element || !blank.rectTr || !row) return;
    // With a width of 200 and a scale of 1.25, the layout gets 160 and each gap 20 more: 160 + 2 *
    // 20 is 200 again.
    element->preferredWidth = width / blank.rectTr->localScale().x;
    row->spacing = spacing + (width - element->preferredWidth) / 2;
}
