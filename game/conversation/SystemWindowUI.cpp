#include "game/conversation/SystemWindowUI.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/data/Variables.h"
#include "game/input/InputSourceSeeker.h"
#include "game/text/LabelOfLanguage.h"

using namespace Engine;

namespace {
constexpr float moveTime = 0.1f;
}

// ---- A button

void SystemWindowButton::SubscribeButton() {
    if (!_button) return;
    Stream(_button->onClick).throttle(1).listen(this, [this] { OnSubmit(); });
    EventTrigger& trigger = EventTrigger::of(_button->object());
    trigger.onSelect.add(this, &SystemWindowButton::OnSelect);
    trigger.onDeselect.add(this, &SystemWindowButton::OnDeSelect);
}

void SystemWindowButton::SetButton(const ConversationOption& dialog) {
    object().setActive(true);
    dialogueOption = dialog;
    if (Label* label = LabelOfLanguage(_label, _labelAR)) label->text = dialog.Label();
}

void SystemWindowButton::HideButton() {
    object().setActive(false);
}

void SystemWindowButton::ShowFrame(bool isShown) {
    for (const auto& group : {_canvasGroupUp, _canvasGroupDown})
        if (group) group->alpha = isShown ? 1 : 0;
}

Tween SystemWindowButton::Move(float frameScale, float panelScale) {
    moving.kill();
    const Sequence sequence;
    for (const auto& frame : {_frameUp, _frameDowm})
        if (frame) sequence.insert(0, scaleTo(*frame, {frameScale, frameScale, 1}, moveTime));
    if (_buttonPanel) sequence.insert(0, scaleTo(*_buttonPanel, {panelScale, panelScale, 1}, moveTime));
    return moving = sequence;
}

void SystemWindowButton::OnSelect() {
    if (InputSourceSeeker::DuringPointerInput()) return;
    ShowFrame(true);
    Move(1, 1.2f);
}

void SystemWindowButton::OnDeSelect() {
    Move(0, 1).onEnd([this] { ShowFrame(false); });
}

void SystemWindowButton::OnSubmit() {
    dialogueOption.Hold();
    Move(0, 0.8f);
    callAfter(moveTime, this, [this] {  // must happen even if the button is deselected meanwhile
        moving.kill();
        ShowFrame(false);
        if (_buttonPanel) _buttonPanel->setLocalScale({1, 1, 1});
        if (!dialogueOption.IsOffered()) return;
        SetFlag(Variable::ConversationSystemWindowFlag, false);
        dialogueOption.Run();
    });
}

// ---- The window

void SystemWindowUI::InitButtons() {
    for (const auto& button : _buttons)
        if (button && button->object().isActiveSelf()) button->SubscribeButton();
}

void SystemWindowUI::RewriteMessage(const std::string& text) {
    if (Label* label = LabelOfLanguage(_textMessage, _textMessageAR)) label->text = text;
}

void SystemWindowUI::SetSelections(const std::vector<ConversationOption>& buttonDialogs) {
    for (size_t i = 0; i < _buttons.size(); ++i) {
        if (!_buttons[i]) continue;
        if (i < buttonDialogs.size())
            _buttons[i]->SetButton(buttonDialogs[i]);
        else
            _buttons[i]->HideButton();
    }
}

void SystemWindowUI::SelectFirstButton() {
    const auto at = [&](size_t i) { return i < _buttons.size() ? _buttons[i].get() : nullptr; };
    const SystemWindowButton* second = IsReadFromRight() ? nullptr : at(1);
    const SystemWindowButton* first = second && second->object().isActive() ? second : at(0);
    if (first && first->button()) first->button()->select();
}

void SystemWindowUI::InvokeLastButton() {
    const auto press = [](const SystemWindowButton* button) {
        if (button && button->button()) button->button()->click();
    };
    if (IsReadFromRight()) {
        if (!_buttons.empty()) press(_buttons[0]);
        return;
    }
    for (size_t i = _buttons.size(); i-- > 1;)
        if (_buttons[i] && _buttons[i]->object().isActive()) return press(_buttons[i]);
}

void SystemWindowUI::ShowFocus(bool isShown) {
    for (const auto& button : _buttons) {
        if (!button || !button->button() || !button->button()->isSelected()) continue;
        if (isShown)
            button->OnSelect();
        else
            button->OnDeSelect();
    }
}

void SystemWindowUI::onPointerClick(PointerEvent& event) {
    const bool isChoice = _buttons.size() > 1 && _buttons[1] && _buttons[1]->object().isActive();
    if (isChoice && event.hit.object == &object()) InvokeLastButton();
}
