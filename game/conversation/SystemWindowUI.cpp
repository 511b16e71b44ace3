/*
 * Shows a message with its answers and runs the one that is picked. SetSelections hands the
 * options out to the buttons, and selecting, cancelling and showing the focus then find them
 * through Shown, so they depend on its count. The message has to be written before SetSelections,
 * which may move its first line to a label of its own. A picked button plays a short movement
 * before its option runs, and one timer shared by all buttons blocks further answers until then.
 */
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
Tween answering;  // until the answer counts; no other one does meanwhile
}

// ---- A button

void SystemWindowButton::SubscribeButton() {
    if (!_button) return;
    Stream(_button->onClick).throttle(1).listen(this, [this] { OnSubmit(); });
    EventTrigger& trigger = EventTrigger::of(_button->object());
    trigger.onSelect.add(this, &SystemWindowButton::OnSelect);
    trigger.onDeselect.add(this, &SystemWindowButton::OnDeSelect);
}

void SystemWindowButton::ShowAsMain(bool isShown) {
    auto* body = _button ? dynamic_cast<Image*>(_button->graphic.get()) : nullptr;
    if (!body || !mainSprite) return;
    // The authored sprites are kept once, before the first overwrite; afterwards the body may
    // already wear the main one.
    if (!otherSprite) {
        otherSprite = body->sprite;
        otherPressed = _button->sprites.pressed;
    }
    body->sprite = isShown ? mainSprite : otherSprite;
    _button->sprites.pressed = isShown ? mainPressed : otherPressed;
}

void SystemWindowButton::SetButton(const ConversationOption& dialog, bool isMain) {
    object().setActive(true);
    this->isMain = isMain;
    // With keys and pads the main look belongs to the selected button, so being the main answer
    // counts only during pointer input.
    ShowAsMain(isMain && InputSourceSeeker::DuringPointerInput());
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

// Ends the previous movement first, as both would drive the same scales. Frame and panel move
// together: 1 and 1.2 when selected, 0 and 1 when deselected, 0 and 0.8 when pressed.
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
    ShowAsMain(true);
    ShowFrame(true);
    Move(1, 1.2f);
}

void SystemWindowButton::OnDeSelect() {
    ShowAsMain(isMain && InputSourceSeeker::DuringPointerInput());
    // The frame stays visible until it has shrunk.
    Move(0, 1).onEnd([this] { ShowFrame(false); });
}

void SystemWindowButton::OnSubmit() {
    if (answering.isAlive()) return;
    dialogueOption.Hold();
    Move(0, 0.8f);
    answering = callAfter(moveTime, this, [this] {  // must happen even if the button is deselected meanwhile
        // A movement still running would overwrite the scale set below.
        moving.kill();
        ShowFrame(false);
        if (_buttonPanel) _buttonPanel->setLocalScale({1, 1, 1});
        // Takes its own copy, so new selections on this button can't change which option runs. The
        // flag is cleared first, so whatever the option starts finds it off.
        dialogueOption.WhenOffered(*this, [option = dialogueOption] {
            SetFlag(Variable::ConversationSystemWindowFlag, false);
            option.Run();
        });
    });
}

// ---- The window

void SystemWindowUI::InitButtons() {
    const auto subscribe = [](SystemWindowButton* button) {
        if (button && button->object().isActiveSelf()) button->SubscribeButton();
    };
    for (const auto& button : _buttons) subscribe(button);
    subscribe(secondOfThree);
}

void SystemWindowUI::RewriteMessage(const std::string& text) {
    if (Label* label = LabelOfLanguage(_textMessage, _textMessageAR)) label->text = text;
}

// Of three answers, index 1 leads to secondOfThree if there is one, while 0 and 2 stay with
// _buttons. Answers beyond the buttons give null, so callers have to check.
SystemWindowButton* SystemWindowUI::Shown(size_t answer) const {
    if (answer >= count) return nullptr;
    if (answer == 1 && count == 3 && secondOfThree) return secondOfThree;
    return answer < _buttons.size() ? _buttons[answer].get() : nullptr;
}

void SystemWindowUI::SetSelections(const std::vector<ConversationOption>& buttonDialogs) {
    count = buttonDialogs.size();
    const auto isMain = [&](size_t i) { return count == 3 ? i == 1 : buttonDialogs[i].IsDefault(); };
    // Hides all of them first: an earlier message may have had more answers, and _buttons[1] must
    // be off when secondOfThree stands in for it.
    for (const auto& button : _buttons)
        if (button) button->HideButton();
    if (secondOfThree) secondOfThree->HideButton();
    for (size_t i = 0; i < count; ++i)
        if (SystemWindowButton* button = Shown(i)) button->SetButton(buttonDialogs[i], isMain(i));
    ShowFirstLine();
}

void SystemWindowUI::ShowFirstLine() const {
    if (!firstLine || !firstLineAR) return;
    Label* head = LabelOfLanguage(firstLine, firstLineAR);
    Label* message = LabelOfLanguage(_textMessage, _textMessageAR);
    constexpr std::string_view lineBreak = "<br>";
    const size_t end = message ? message->text.find(lineBreak) : std::string::npos;
    // With three answers, "Leave?<br>Choose one." becomes "Leave?" above and "Choose one." in the
    // message. Otherwise the text stays whole. The message itself is cut, so a second call would
    // look for a break in the rest.
    const bool isApart = count == 3 && end != std::string::npos;
    head->object().setActive(isApart);
    if (!isApart) return;
    head->text = message->text.substr(0, end);
    message->text = message->text.substr(end + lineBreak.size());
}

void SystemWindowUI::SelectFirstButton() {
    // Two answers read from the right are in reverse order, so the cautious one is at 0. Of three,
    // the middle one is the same from either side.
    SystemWindowButton* second = IsReadFromRight() && count < 3 ? nullptr : Shown(1);
    const SystemWindowButton* first = second ? second : Shown(0);
    for (size_t i = 0; startsAtMain && i < count; ++i)
        if (const SystemWindowButton* answer = Shown(i); answer && answer->IsMain()) first = answer;
    if (first && first->button()) first->button()->select();
}

void SystemWindowUI::InvokeLastButton() {
    const auto press = [](const SystemWindowButton* button) {
        if (button && button->button()) button->button()->click();
    };
    if (IsReadFromRight()) return press(Shown(0));
    // Tries the answers from the last down to 1, for three of them 2 and then 1. A single answer
    // is thus not clicked here.
    for (size_t i = count; i-- > 1;)
        if (const SystemWindowButton* last = Shown(i)) return press(last);
}

// Repeats the looks of selecting and deselecting without changing what is selected.
void SystemWindowUI::ShowFocus(bool isShown) {
    for (size_t i = 0; i < count; ++i) {
        SystemWindowButton* button = Shown(i);
        if (!button || !button->button()) continue;
        if (isShown && button->button()->isSelected())
            button->OnSelect();
        else
            button->OnDeSelect();
    }
}

void SystemWindowUI::onPointerClick(PointerEvent& event) {
    // A hit on another object, such as a button, doesn't cancel, nor does a tap when there is no
    // second answer.
    if (Shown(1) && event.hit.object == &object()) InvokeLastButton();
}
