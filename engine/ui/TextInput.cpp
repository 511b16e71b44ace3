/*
 * Runs an editing session on a line of text. begin() selects the field and opens the on-screen
 * keyboard, onWhileSelected() then fetches the edited text in each frame, and end() closes the
 * keyboard and reports the result. Keyboard and pad edits both pass through take(), which filters
 * them and raises onChanged. The frame in which a session ended is kept, so that one key press
 * can't have a second effect.
 */
#include "engine/ui/TextInput.h"

#include <cmath>

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/input/OnScreenKeyboard.h"

namespace Engine {

namespace {
// What a pad can choose from. A keyboard can also type letters of other alphabets.
constexpr std::string_view digits = "0123456789",
                           lettersAndDigits = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789",
                           others = " .,-!?'";
}

void TextInput::begin() {
    if (writing || !isInteractable()) return;
    writing = true;
    select();
    OnScreenKeyboard::open();
}

void TextInput::end() {
    // Cancelling, deselecting, disabling and a closed keyboard all lead here. Clearing the flag
    // first means onEnded is raised once per session, even if a listener causes another call.
    if (!std::exchange(writing, false)) return;
    endFrame = Time::frame();
    OnScreenKeyboard::close();
    onEnded.raise(text);
}

void TextInput::onDisabled() {
    end();
    Selectable::onDisabled();
}

void TextInput::onPointerClick(PointerEvent& event) {
    if (event.button == 0) begin();
}

void TextInput::onSubmit() {
    if (writing && !Input::isAnyKeyHeld()) return end();  // submitted by a pad; a key may be a letter
    if (!writing && endFrame != Time::frame()) begin();   // the key that ends editing must not start it again
}

void TextInput::onCancel() {
    if (writing) return end();
    if (endFrame != Time::frame()) passCancelOn();  // the key that ends editing must not close the page, too
}

// Skipped characters don't count towards the limit, which is in characters, not bytes. For Digits
// with a limit of 3, "1a23 4" becomes "123".
std::string TextInput::allowed(const std::string& written, Kind kind, int limit) {
    std::string result;
    int count = 0;
    for (size_t at = 0; at < written.size() && (limit <= 0 || count < limit);) {
        const char32_t character = Utf::next(written, at);
        const bool isPlain = character < 128;
        const char plain = char(character);
        // Control characters are dropped for every kind. LettersAndDigits restricts only ASCII, so
        // "é" passes, while Digits refuses it. The isPlain test matters because narrowing to char
        // could make another character look like a digit: U+0131 would become "1".
        if (character < ' ' || (kind == Kind::Digits && !(isPlain && digits.find(plain) != digits.npos)) ||
            (kind == Kind::LettersAndDigits && isPlain && lettersAndDigits.find(plain) == lettersAndDigits.npos))
            continue;
        Utf::append(result, character);
        ++count;
    }
    return result;
}

void TextInput::take(const std::string& written) {
    // Unchanged text isn't filtered, so a text set by code stays as it is until the player edits
    // it.
    const std::string next = written == text ? text : allowed(written, kind, limit);
    if (next == text) return;
    text = next;
    onChanged.raise(text);
}

void TextInput::onWhileSelected() {
    if (!writing) return;
    // The last edit is taken before the session can end, so that onEnded carries it.
    take(OnScreenKeyboard::edited(text));
    if (!OnScreenKeyboard::isOpen()) end();
}

void TextInput::onMove(Direction direction) {
    if (!writing) return Selectable::onMove(direction);
    if (Input::isAnyKeyHeld()) return;  // this is for pads: a keyboard types its own letters
    std::string all(kind == Kind::Digits ? digits : lettersAndDigits);
    if (kind == Kind::Any) all += others;
    std::string next = text;
    if (direction == Direction::Right) {
        next += all.front();
    } else if (!next.empty()) {
        // The list is pure ASCII, so the last byte of a longer UTF-8 character is never found in
        // it, and Up or Down then starts at the first entry. The search must precede the removal.
        const size_t at = all.find(next.back()), count = all.size();
        Utf::removeLast(next);
        if (direction == Direction::Up) next += all[at == all.npos ? 0 : (at + 1) % count];
        // Adding the count before subtracting keeps the index from going below zero. For digits,
        // Down from "0" gives (0 + 10 - 1) % 10 = 9, and Up from "9" wraps to 0.
        if (direction == Direction::Down) next += all[at == all.npos ? 0 : (at + count - 1) % count];
    }
    // At the limit, a letter added by Right is cut off again here, so nothing changes.
    take(next);
}

void TextInput::show(bool groupsInteractable) {
    Selectable::show(groupsInteractable);
    if (label) {
        label->text = text;
        label->isPlain = true;
    }
    if (placeholder) placeholder->shade.a = text.empty() && !writing ? 1 : 0;
    if (caret) placeCaret();
}

void TextInput::placeCaret() {
    // Visible for the first 0.6 of each second.
    const bool isSeen = writing && std::fmod(Time::unscaled(), 1.0) < 0.6;
    caret->shade.a = isSeen ? 1 : 0;
    if (!isSeen || !label) return;
    const Rect box = label->rect();
    const int count = label->count();
    // Without text, a cell of no width at the left edge of the label stands in for the last
    // letter.
    const Rect last = count ? label->layout().cell(count - 1) : Rect{box.x, box.y, 0, box.height};
    const bool isLeftwards = count && label->layout().isLeftwards(count - 1);
    // After a letter that runs leftwards, the text continues on its left side.
    const float end = isLeftwards ? last.x : last.x + last.width;
    caret->transform().setPosition(label->transform().toWorld({end, last.y + last.height / 2, 0}));
}

}
