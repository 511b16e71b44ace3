/*
 * Takes one word of the pool through being offered, chosen, dragged and marked as taken. A drag
 * ends as a click: onDragEnd makes the line under the pointer the current one and clicks the
 * button, so both ways run the same handlers. ShowPaper derives sprite and text colour from two
 * facts, whether the word is selected and whether it looks taken. onDisabled ends a drag and the
 * scaling, and leaves the button off until EnableButton is called.
 */
#include "game/conversation/ConversationSentenceSelectButton.h"

#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

void ConversationSentenceSelectButton::onCreated() {
    // Kept because ShowPaper overwrites the colour while the word is taken. Both labels return to
    // this one.
    if (label) ink = label->colour;
}

void ConversationSentenceSelectButton::SetWord(int index, const std::string& text) {
    object().setActive(true);
    _index = index;
    _text = text;
    if (Label* used = LabelOfLanguage(label, labelAR)) used->text = text;
    if (_canvasGroup) _canvasGroup->alpha = 1;  // until the pool is active, its cover dims the words
}

void ConversationSentenceSelectButton::OnClick() {
    SetFocus(nullptr);
    ShowPaper(false);
    chosenAt = Time::unscaled();
    if (_sentenceFocus) _sentenceFocus->OnWord();
    ClickSubject.raise();
}

/// Two quick taps choose this word, and no other.
void ConversationSentenceSelectButton::onPointerClick(PointerEvent& /*event*/) {
    constexpr double quickSuccession = 0.3;  // seconds between two taps
    // OnClick sets chosenAt. Chosen at 10.0, a tap at 10.2 shuts the pool and one at 10.4 doesn't.
    // If no time has passed since OnClick, it is still the same tap, so an age of 0 doesn't count.
    const double age = Time::unscaled() - chosenAt;
    if (age > 0 && age < quickSuccession && _sentenceFocus) _sentenceFocus->Shut();
}

void ConversationSentenceSelectButton::SetTaken(bool isTakenNow) {
    isTaken = isTakenNow;
    ShowPaper(_bodyButton && _bodyButton->isSelected());
}

void ConversationSentenceSelectButton::ShowPaper(bool isFocused) const {
    const bool isGone = LooksTaken();
    if (_image)
        _image->sprite = isFocused ? (isGone && takenFocusImage ? takenFocusImage : _focusImage)
                         : isGone  ? takenImage
                                   : _defaultImage;
    if (Label* used = LabelOfLanguage(label, labelAR)) used->colour = isGone ? takenColour : ink;
}

void ConversationSentenceSelectButton::SetLook(bool isFocused, float scale) {
    ShowPaper(isFocused);
    // The last scaling is brought to its end first, so that two of them never work on the same
    // transform.
    scaling.complete();
    if (_rectTransform) scaling = scaleTo(*_rectTransform, {scale, scale, 1}, 0.2f).ease(Ease::OutExpo).unscaled();
}

void ConversationSentenceSelectButton::OnSelect(bool playSelectSe) {
    if (playSelectSe && !InputSourceSeeker::DuringPointerInput())
        VekSoundSupporter::PlayCue("ConversationMenuChange");
    SetLook(true, 1.1f);
}

void ConversationSentenceSelectButton::DeSelect() {
    SetLook(false, 1);
}

void ConversationSentenceSelectButton::Enable(bool isEnabled) const {
    if (_bodyButton) _bodyButton->interactable = isEnabled;
    if (!_canvasGroup) return;
    _canvasGroup->interactable = _canvasGroup->blocksPointer = isEnabled;
    _canvasGroup->alpha = isEnabled ? 1 : 0.5f;
}

void ConversationSentenceSelectButton::onDragStart(PointerEvent& event) {
    // A word that looks taken can't be dragged out of the pool, though it can still be clicked.
    if (!IsInteractable() || LooksTaken()) return;
    carried.Lift(object(), event);
    if (_canvasGroup) _canvasGroup->alpha = 0.3f;
}

void ConversationSentenceSelectButton::onDragEnd(PointerEvent& event) {
    if (!carried) return;
    const auto* line = event.hit.object ? event.hit.object->getAbove<ConversationSentenceLine>() : nullptr;
    // IsInteractable is asked after ChangeTo, so it applies to the new line. The click comes
    // before LetGo, because Place() gives the spot where the word was dropped only while it is
    // carried, and the word glides from there.
    if (line && _sentenceFocus && _sentenceFocus->ChangeTo(*line) && IsInteractable()) _bodyButton->click();
    LetGo();
}

void ConversationSentenceSelectButton::LetGo() {
    if (!carried) return;
    carried.LetGo();
    if (_canvasGroup) _canvasGroup->alpha = 1;
}

void ConversationSentenceSelectButton::onDisabled() {
    LetGo();
    scaling.kill();
    ShowPaper(false);
    if (_rectTransform) _rectTransform->setLocalScale({1, 1, 1});
    DisableButton();
}
