#include "game/conversation/ConversationSentenceButton.h"

#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationQuestionCursor.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

// ---- The word

void ConversationSentenceButton::SetButton(int index) {
    object().setActive(true);
    line = index;
    labelGroup = LabelOfLanguage(label, labelAR);
    if (labelGroup) labelGroup->colour.a = 1;
    if (rectTr) rectTr->setLocalScale({1, 1, 1});
    hintFade.complete();
    if (hintCanvasGroup) hintCanvasGroup->alpha = 0;
}

void ConversationSentenceButton::SetWord(const std::string& word) {
    slip.SetWord(word, labelGroup);
    ShowBody(false);
}

/// What was there before may still be seen.
std::string ConversationSentenceButton::Word() const {
    return own && own->idxSelect >= 0 && labelGroup ? labelGroup->text : "";
}

bool ConversationSentenceButton::isNg() const {
    return own && own->idxWrong >= 0;
}

/// A mark may belong to the word: then it leaves with it, and comes back with it.
bool ConversationSentenceButton::LooksWrong() const {
    return isNg() && (!marksFollowWord || (own->idxSelect == own->idxWrong && !carried));
}

void ConversationSentenceButton::SetHintOn(bool immediate) {
    if (own) own->idxWrong = own->idxSelect;
    hintFade.complete();
    ShowBody(false);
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
    ShowBody(false);
}

// ---- The look

void ConversationSentenceButton::ShowBody(bool isSelected) const {
    const bool isWrong = LooksWrong();
    if (bodyImage && isWrong) bodyImage->sprite = isSelected ? selectHintSprite : hintSprite;
    if (bodyImage && !isWrong) bodyImage->sprite = isSelected ? selectedSprite : deselectedSprite;
    if (marksFollowWord && hintCanvasGroup) hintCanvasGroup->alpha = isWrong ? 1 : 0;
}

void ConversationSentenceButton::SetLook(float scale, float textScale) {
    StopRunningTween();
    const Sequence change;
    if (rectTr) change.insert(0, scaleTo(*rectTr, {scale, scale, 1}, 0.15f).ease(Ease::OutBack));
    if (labelGroup)
        change.insert(0, scaleTo(labelGroup->transform(), {textScale, textScale, 1}, 0.15f).ease(Ease::OutExpo));
    buttonAnimationSequence = change.unscaled();
}

void ConversationSentenceButton::Hop() {
    if (!rectTr || hopping.isAlive()) return;
    hopping = anchorTo(*rectTr, rectTr->anchoredPosition(), 0.3f).jump(22).delay(0.07f * float(line)).unscaled();
}

void ConversationSentenceButton::onAfterFrame() {
    slip.KeepRoom();
    if (HasCursor()) cursor->Follow(transform().position(), CursorSize());
}

void ConversationSentenceButton::onDisabled() {
    carried.LetGo();
    StopRunningTween();
    slip.Arrive();
    hopping.complete();
    if (rectTr) rectTr->setLocalScale({1, 1, 1});
    if (labelGroup) labelGroup->transform().setLocalScale({1, 1, 1});
    hintFade.complete();
}

// ---- The selection

bool ConversationSentenceButton::HasCursor() const {
    return cursor && cursor->followed == this;
}

Vector2 ConversationSentenceButton::CursorSize() const {
    const Vector2 padding{0, 28};  // the cursor is larger than the blank by this
    const float rowScale = slip.row ? slip.row->transform().localScale().x : 1;
    return rectTr->size() * rectTr->localScale().x * rowScale + padding;
}

void ConversationSentenceButton::ShowCursor() {
    if (!cursor || !rectTr) return;
    cursor->endSize = CursorSize();
    cursor->ShowCursor(transform().position());
    cursor->followed = this;
}

void ConversationSentenceButton::OnSelect() {
    ShowCursor();
    ShowBody(true);
    SetLook(1.1f, selectedTextScale);
    UnmarkForFinger();
}

void ConversationSentenceButton::UnmarkForFinger() {
    if (Word().empty() || !InputSourceSeeker::DuringPointerInput()) return;
    if (cursor) cursor->HideCursor();
    OnDeselect();
}

void ConversationSentenceButton::OnDeselect() {
    ShowBody(false);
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

// ---- Dragging its word

void ConversationSentenceButton::onDragStart(PointerEvent& event) {
    if (Word().empty() || !slip.slip || !_sentenceFocus) return;
    slip.Arrive();
    carried.Lift(slip.slip->object(), event);
    slip.Lift();
    OnDeselect();
}

void ConversationSentenceButton::onDragEnd(PointerEvent& event) {
    if (!carried) return;
    auto* to = event.hit.object ? event.hit.object->getAbove<ConversationSentenceLine>() : nullptr;
    const RectTransform& place = carried.Place();
    carried.LetGo();
    _sentenceFocus->Move(*own, to, place);
}
