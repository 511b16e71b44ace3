#include "game/conversation/ConversationSentenceButton.h"

#include "engine/motion/Tweens.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

namespace {
constexpr float selectedScale = 1.1f;  // of a blank
const Vector2 cursorPadding{0, 28};    // the cursor is larger than the blank by this
constexpr float glideTime = 0.35f;
}

void ConversationSentenceButton::onCreated() {
    if (const auto* element = get<LayoutElement>()) emptyWidth = width = element->preferredWidth;
    if (row) margin = row->spacing;
}

void ConversationSentenceButton::onAfterFrame() {
    KeepRoom();
    if (HasCursor()) cursor->Follow(transform().position(), CursorSize());
}

/// While it is shown larger, the texts beside it stay where they are.
void ConversationSentenceButton::KeepRoom() const {
    auto* element = get<LayoutElement>();
    if (!element || !rectTr || !row) return;
    element->preferredWidth = width / rectTr->localScale().x;
    row->spacing = margin + (width - element->preferredWidth) / 2;
}

bool ConversationSentenceButton::HasCursor() const {
    return cursor && cursor->followed == this;
}

Vector2 ConversationSentenceButton::CursorSize() const {
    return rectTr->size() * rectTr->localScale().x * (row ? row->transform().localScale().x : 1) + cursorPadding;
}

bool ConversationSentenceButton::isNg() const {
    return own && own->idxWrong >= 0;
}

/// A mark may belong to the word: then it leaves with it, and comes back with it.
bool ConversationSentenceButton::LooksWrong() const {
    return isNg() && (!marksFollowWord || (own->idxSelect == own->idxWrong && !carried));
}

void ConversationSentenceButton::SetButton(int index) {
    object().setActive(true);
    line = index;
    labelGroup = LabelOfLanguage(label, labelAR);
    if (labelGroup) labelGroup->colour.a = 1;
    if (rectTr) rectTr->setLocalScale({1, 1, 1});
    hintFade.complete();
    if (hintCanvasGroup) hintCanvasGroup->alpha = 0;
}

/// Makes the blank as wide as its word, so that the sentence stays readable.
void ConversationSentenceButton::SetWord(const std::string& word) {
    if (labelGroup) labelGroup->text = word;
    Show(emptySign, word.empty());
    Show(slip, !word.empty());
    gliding.complete();
    SetSprite(deselectedSprite, hintSprite);
    if (!labelGroup) return;
    width = word.empty() ? emptyWidth : labelGroup->preferredWidth() * selectedTextScale + 2 * wordMargin;
}

/// What was there before may still be seen.
std::string ConversationSentenceButton::Word() const {
    return own && own->idxSelect >= 0 && labelGroup ? labelGroup->text : "";
}

void ConversationSentenceButton::GlideFrom(const RectTransform& place) {
    if (!slip || !rectTr) return;
    const Vector2 size = slip->sizeDelta();
    slip->setPosition(place.position());
    slip->setSizeDelta(place.size() - rectTr->size());
    const float wanted = std::exchange(width, rectTr->size().x * rectTr->localScale().x);
    gliding = Sequence()
                  .insert(0, anchorTo(*slip, {0, 0}, glideTime))
                  .insert(0, sizeTo(*slip, size, glideTime))
                  .insert(0, tween<&ConversationSentenceButton::width>(*this, wanted, glideTime))
                  .ease(Ease::OutCubic)
                  .unscaled();
}

void ConversationSentenceButton::Hop() {
    if (!rectTr || hopping.isAlive()) return;
    hopping = anchorTo(*rectTr, rectTr->anchoredPosition(), 0.3f).jump(22).delay(0.07f * float(line)).unscaled();
}

void ConversationSentenceButton::SetSprite(Sprite* sprite, Sprite* spriteIfWrong) const {
    if (bodyImage) bodyImage->sprite = LooksWrong() ? spriteIfWrong : sprite;
    if (marksFollowWord && hintCanvasGroup) hintCanvasGroup->alpha = LooksWrong() ? 1 : 0;
}

void ConversationSentenceButton::SetLook(float scale, float textScale) {
    StopRunningTween();
    const Sequence change;
    if (rectTr) change.insert(0, scaleTo(*rectTr, {scale, scale, 1}, 0.15f).ease(Ease::OutBack));
    if (labelGroup)
        change.insert(0, scaleTo(labelGroup->transform(), {textScale, textScale, 1}, 0.15f).ease(Ease::OutExpo));
    buttonAnimationSequence = change.unscaled();
}

void ConversationSentenceButton::ShowCursor() {
    if (!cursor || !rectTr) return;
    cursor->endSize = CursorSize();
    cursor->ShowCursor(transform().position());
    cursor->followed = this;
}

void ConversationSentenceButton::OnSelect() {
    ShowCursor();
    SetSprite(selectedSprite, selectHintSprite);
    SetLook(selectedScale, selectedTextScale);
    UnmarkForFinger();
}

void ConversationSentenceButton::UnmarkForFinger() {
    if (Word().empty() || !InputSourceSeeker::DuringPointerInput()) return;
    if (cursor) cursor->HideCursor();
    OnDeselect();
}

void ConversationSentenceButton::OnDeselect() {
    SetSprite(deselectedSprite, hintSprite);
    SetLook(1, deselectedTextScale);
}

void ConversationSentenceButton::OnClick() {
    VekSoundSupporter::PlayCue("BrainSentenceFrameSelect");
    if (!HasCursor()) ShowCursor();
    SetFocus(nullptr);
    if (panelInput) panelInput->interactable = panelInput->blocksPointer = true;
    if (_sentenceFocus) _sentenceFocus->OnSelect(line, isNg());
    ClickSubject.raise(line);
    OnDeselect();
}

void ConversationSentenceButton::SetHintOn(bool immediate) {
    if (own) own->idxWrong = own->idxSelect;
    hintFade.complete();
    SetSprite(deselectedSprite, hintSprite);
    if (immediate || !hintCanvasGroup) return;
    if (marksFollowWord) {
        hintFade = PutDown(hintCanvasGroup->transform());
        return;
    }
    hintCanvasGroup->alpha = 1;
    hintFade = fadeTo(*hintCanvasGroup, 0, 0.3f).delay(1.5f);
}

/// The marks are put down one after the other.
Tween ConversationSentenceButton::PutDown(Transform& mark) const {
    mark.setLocalScale({0, 0, 1});
    return scaleTo(mark, {1, 1, 1}, 0.25f).delay(0.3f + 0.2f * float(line)).ease(Ease::OutBack).unscaled();
}

void ConversationSentenceButton::SetHintOff() {
    if (own) own->idxWrong = -1;
    hintFade.complete();
    if (hintCanvasGroup) hintCanvasGroup->alpha = 0;
    SetSprite(deselectedSprite, hintSprite);
}

void ConversationSentenceButton::onDragStart(PointerEvent& event) {
    if (Word().empty() || !slip || !_sentenceFocus || !own) return;
    gliding.complete();
    carried.Lift(slip->object(), event);
    Show(slip, false);
    Show(emptySign, true);
    OnDeselect();
}

void ConversationSentenceButton::onDragEnd(PointerEvent& event) {
    if (!carried) return;
    auto* to = event.hit.object ? event.hit.object->getAbove<ConversationSentenceLine>() : nullptr;
    const RectTransform& place = carried.Place();
    carried.LetGo();
    own->MoveWord(to, place);
    _sentenceFocus->OnMoved(*own, to);
}

void ConversationSentenceButton::onDisabled() {
    carried.LetGo();
    StopRunningTween();
    gliding.complete();
    hopping.complete();
    if (rectTr) rectTr->setLocalScale({1, 1, 1});
    if (labelGroup) labelGroup->transform().setLocalScale({1, 1, 1});
    hintFade.complete();
}
