#include "game/conversation/ConversationSentenceSelectPanel.h"

#include <algorithm>
#include <limits>

#include "engine/core/Random.h"
#include "engine/frame/Time.h"
#include "engine/motion/Tweens.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/input/Focus.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

namespace {
constexpr double quickSuccession = 0.3;  // seconds between two taps
}

// ---- A word

void ConversationSentenceSelectButton::onCreated() {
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
    if (!IsInteractable() || LooksTaken()) return;
    carried.Lift(object(), event);
    if (_canvasGroup) _canvasGroup->alpha = 0.3f;
}

void ConversationSentenceSelectButton::onDragEnd(PointerEvent& event) {
    if (!carried) return;
    const auto* line = event.hit.object ? event.hit.object->getAbove<ConversationSentenceLine>() : nullptr;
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

// ---- The pool

void ConversationSentenceSelectPanel::Clear() {
    _sentences.clear();
    _index = 0;
}

void ConversationSentenceSelectPanel::onDisabled() {
    Clear();
    if (_canvasGroup) _canvasGroup->alpha = 0;
}

void ConversationSentenceSelectPanel::Init(const std::vector<std::string>& array, int idx) {
    for (const std::string& word : array) _sentences.push_back({_index++, word});
    if (idx >= int(_sentenceList.size())) _sentenceList.resize(size_t(idx) + 1);
    _sentenceList[size_t(idx)] = array;
}

void ConversationSentenceSelectPanel::OnInputPanel(bool isHint, bool isBack) {
    if (isBack)
        std::ranges::sort(_sentences, {}, [this](const Sentence& word) {
            return std::ranges::find_if(
                _sentenceSelects, [&word](const auto& button) { return button && button->Index() == word.index; });
        });
    else
        for (size_t i = _sentences.size(); i > 1; --i)
            std::swap(_sentences[i - 1], _sentences[size_t(Random::range(0, int(i)))]);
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
    static const std::vector<std::string> none;
    const auto& own = idx >= 0 && idx < int(_sentenceList.size()) ? _sentenceList[size_t(idx)] : none;
    for (const auto& button : _sentenceSelects) {
        if (!button || !button->BodyButton()) continue;
        button->BodyButton()->setEnabled(true);
        const bool isOffered = !isNg || !_hintOn || std::ranges::find(own, button->Text()) != own.end();
        if (isOffered)
            button->EnableButton();
        else
            button->DisableButton();
    }
    UpdateNavigation();
}

void ConversationSentenceSelectPanel::ShowTaken(const std::vector<int>& indices) const {
    for (const auto& button : _sentenceSelects)
        if (button) button->SetTaken(std::ranges::find(indices, button->Index()) != indices.end());
}

void ConversationSentenceSelectPanel::DeInput() const {
    for (const auto& button : _sentenceSelects)
        if (button && button->BodyButton()) button->BodyButton()->setEnabled(false);
}

// ---- Moving between words with keys and pads

void ConversationSentenceSelectPanel::UpdateNavigation() const {
    for (const auto& button : _sentenceSelects) {
        if (!button || !button->IsInteractable()) continue;
        const auto next = [&](Vector2 direction) -> Selectable* {
            const ConversationSentenceSelectButton* found = FindInteractableButton(*button, direction);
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
    ConversationSentenceSelectButton* best = nullptr;
    float nearest = std::numeric_limits<float>::max();
    for (const auto& button : _sentenceSelects) {
        if (!button || button == &currentButton || !button->IsInteractable()) continue;
        const float distance = DistanceTowards(direction, currentButton, *button);
        if (distance >= nearest) continue;
        nearest = distance;
        best = button;
    }
    return best;
}
