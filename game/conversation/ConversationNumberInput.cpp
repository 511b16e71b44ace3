#include "game/conversation/ConversationNumberInput.h"

#include <algorithm>

#include "game/common/Show.h"
#include "game/conversation/ConversationNumberScroller.h"
#include "game/input/GuideIndicate.h"
#include "vekworks/core/EventManager.h"

using namespace Engine;

namespace {

bool isTouch(InputSourceType source) {
    return source == InputSourceType::MouseOrTap;
}

template <class T>
T* at(const std::vector<Ref<T>>& list, int index) {
    return index < int(list.size()) ? list[size_t(index)].get() : nullptr;
}

void press(Button* button) {
    if (button) button->click();
}

}

void ConversationNumberFocus::onEnabled() {
    SceneObject* frame = _rectTransform ? &_rectTransform->object() : nullptr;
    if (frame && frame->parent()) frame->setSiblingIndex(int(frame->parent()->children().size()) - 1);
}

/// Digits can be typed after those that were turned by mouse.
void ConversationNumberInput::onStart() {
    for (int wheel = 0; manager && wheel <= _maxNum; ++wheel)
        if (auto* turned = at(manager->lock.numberScroller, wheel))
            turned->onTurned.add(this, [this, wheel] {
                if (InputSourceSeeker::DuringPointerInput()) _currentNum = wheel < _maxNum ? wheel + 1 : 0;
            });
}

void ConversationNumberInput::onEnabled() {
    ConversationModeInput::onEnabled();
    hear(Vek::EventManager::OnMenuTurnOn, &ConversationNumberInput::OnMenuTurnOn);
    hear(InputSourceSeeker::OnInputSourceChanged, &ConversationNumberInput::OnInputSourceChanged);
    if (manager && manager->IsChoosing()) _currentNum = manager->lock.NextTyped();  // back from another screen
    Follow(InputSourceSeeker::DuringPointerInput());
}

void ConversationNumberInput::onDisabled() {
    _currentNum = 0;
}

// ---- Presses

void ConversationNumberInput::PushUp() {
    press(at(_upButtons, _currentNum));
}
void ConversationNumberInput::PushDown() {
    press(at(_downButtons, _currentNum));
}
void ConversationNumberInput::Close() {
    press(_closeButton);
}

void ConversationNumberInput::SetNumber(int num) {
    _currentNum = std::clamp(_currentNum + num, 0, std::max(_maxNum, 0));
}

void ConversationNumberInput::Type(int digit) {
    if (manager) _currentNum = manager->lock.Type(digit, _currentNum);
    SetFocus();
}

// ---- The frame

void ConversationNumberInput::FocusOFF() {
    for (const auto& frame : _focuss) Show(frame, false);
}

void ConversationNumberInput::SetFocus() {
    FocusOFF();
    if (Image* frame = at(_focuss, _currentNum)) frame->object().setActive(true);
}

void ConversationNumberInput::Follow(bool isTouched) {
    // A button that shows its key otherwise stays, so that the first tap on it counts.
    if (_closeButton && !_closeButton->get<GuideIndicate>()) Show(_closeButton, isTouched);
    if (isTouched)
        FocusOFF();
    else
        SetFocus();
}

void ConversationNumberInput::OnMenuTurnOn(Vek::Menu* /*menu*/, bool /*isInstant*/) {
    if (InputSourceSeeker::DuringPointerInput())
        FocusOFF();
    else
        SetFocus();
}

void ConversationNumberInput::OnInputSourceChanged(InputSourceType source, InputSourceType previous) {
    if (isTouch(source) != isTouch(previous)) Follow(isTouch(source));
}
