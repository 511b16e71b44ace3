/*
 * Turns input events into one sample per frame. The feed functions and letGo() append to
 * state.waiting; step() clears what lasted one frame, then hands the events in order to the
 * State::take overloads, until one returns false and so keeps itself and all behind it for the
 * next frame. The game's queries leave out what belongs to a window, while ForWindows reads
 * buttons and keys whoever owns them. A real finger can drive button 0 and button 0 can drive a
 * finger, so mouse and touch share one state. reset() replaces that state at once, without waiting
 * for the queue.
 */
#include "engine/input/Input.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <deque>
#include <functional>
#include <iterator>
#include <variant>

#include "engine/core/SmallLetters.h"
#include "engine/frame/Time.h"
#include "engine/input/Cursor.h"
#include "engine/input/InputMaps.h"
#include "engine/input/OnScreenKeyboard.h"
#include "engine/input/Pads.h"
#include "engine/picture/Immediate.h"
#include "engine/platform/Screen.h"

namespace Engine::Input {

namespace {

struct MouseMoved {
    Vector2 position;
};
struct MouseTurned {
    Vector2 movement;
};
struct ButtonChanged {
    int button;
    bool down;
};
struct Wheeled {
    Vector2 notches;
};
struct KeyChanged {
    std::string key;
    bool down;
};
struct Typed {
    std::string text;
};
struct FingerChanged {
    int64_t device;
    Touch::Phase phase;
    Vector2 position;
};
// It waits in the queue like the others, so that presses fed before it still count first.
struct LetGo {};
using Happening = std::variant<MouseMoved, MouseTurned, ButtonChanged, Wheeled, KeyChanged, Typed, FingerChanged,
                               Pads::Change, LetGo>;

constexpr int64_t mouseFinger = -1;  // no device uses this number

/// A press that began in a window over the game belongs entirely to that window.
struct Button : Switch {
    // Decided at the press and kept through the release, so a drag that leaves the window still
    // belongs to it.
    bool isForWindow = false;
};

struct Key : Button {
    std::string name;
};

// step() copies just the Touch part for callers; the rest matches later events to the finger and
// decides who sees it.
struct Finger : Touch {
    int64_t device = 0;
    // Set for a real finger that began while no other was down. Its end releases button 0.
    bool actsAsMouse = false;
    bool isForWindow = false;
};

/// The game counts the right button before the middle one.
int numberOf(uint8_t button) {
    // SDL counts left, middle and right as 1, 2 and 3. So 1 becomes 0, 3 becomes 1, 2 stays 2, and
    // an extra button 4 becomes 3.
    if (button == SDL_BUTTON_RIGHT) return 1;
    if (button == SDL_BUTTON_MIDDLE) return 2;
    return button - 1;
}

Touch::Phase phaseOf(uint32_t event) {
    if (event == SDL_FINGERDOWN) return Touch::Phase::Began;
    return event == SDL_FINGERUP ? Touch::Phase::Ended : Touch::Phase::Moved;
}

bool isOver(const Finger& finger) {
    return finger.phase == Touch::Phase::Ended || finger.phase == Touch::Phase::Cancelled;
}

struct State {
    std::deque<Happening> waiting;

    Vector2 mouse{0, 0}, mouseBefore{0, 0};
    Vector2 turned{0, 0};  // mouse movement while the cursor is locked
    Vector2 wheel{0, 0};
    Button buttons[8];
    std::vector<Key> keys;  // those that are down or have just been released
    std::vector<std::string> strokes;
    std::string text;
    ForWindows forWindows;
    std::vector<Finger> fingers;
    std::vector<Touch> touches;
    bool mouseActsAsTouch = false;

    // Each returns false if the event can't be part of this frame and has to wait for the next.
    bool take(const MouseMoved& moved);
    bool take(const MouseTurned& by) {
        turned += by.movement;
        return true;
    }
    bool take(const ButtonChanged& changed);
    bool take(const Wheeled& wheeled);
    bool take(const KeyChanged& changed);
    bool take(const Typed& typed);
    bool take(const FingerChanged& changed);
    bool take(const Pads::Change& change) { return Pads::take(change); }
    bool take(const LetGo&);
    bool begin(const FingerChanged& changed);
};

State state;
int resetCount = 0;
bool hasPads = false;

bool isPlain(std::string_view name) {
    // The bytes are taken as unsigned because char can be signed: the bytes of a UTF-8 letter
    // would then be negative and pass as below 128. An empty name passes.
    return std::ranges::all_of(name, [](unsigned char c) { return c < 128; });
}

// Stored names are in small letters already, since feedKey() converts them, so only the asked name
// is converted here. The result points into state.keys and is valid until that list changes.
const Key* find(std::string_view name) {
    const auto same = [](char a, char b) { return a == smallLetter(b); };
    for (const Key& key : state.keys)
        if (std::equal(key.name.begin(), key.name.end(), name.begin(), name.end(), same)) return &key;
    return nullptr;
}

const Key* findForGame(std::string_view name) {
    const Key* key = find(name);
    return key && !key->isForWindow ? key : nullptr;
}

// Numbers outside the array and buttons held by a window get the same switch, which is never down,
// so callers need no checks of their own.
const Switch& button(int number) {
    static const Switch none;
    const bool exists = number >= 0 && number < static_cast<int>(std::size(state.buttons));
    return exists && !state.buttons[number].isForWindow ? state.buttons[number] : none;
}

bool State::take(const MouseMoved& moved) {
    // The mouse must not move on in a frame with a press or release, so these are seen exactly where they happened.
    const auto hasChanged = [](const Switch& one) { return one.changed; };
    // For example, a press at x = 10, a move to x = 30 and a release arrive together. The first
    // frame has the press at 10, and the move waits; the second has the move and the release at
    // 30.
    if (moved.position != mouse && std::any_of(std::begin(buttons), std::end(buttons), hasChanged)) return false;
    mouse = moved.position;
    // If the mouse is acting as a finger, that finger moves too. Otherwise no finger has this
    // number and the event is dropped.
    return take(FingerChanged{mouseFinger, Touch::Phase::Moved, mouse});
}

bool State::take(const ButtonChanged& changed) {
    // True takes the event off the queue; false would block all later input for good.
    if (changed.button < 0 || changed.button >= static_cast<int>(std::size(buttons))) return true;
    Button& button = buttons[changed.button];
    if (!button.set(changed.down)) return false;
    // Only a press asks who owns the button. A release leaves the owner as it was.
    if (button.isPressed()) button.isForWindow = Immediate::covers(mouse);
    // A release of button 0 is passed on even if the mouse no longer acts as touch, so that a
    // finger begun before the switch still ends. Without such a finger it has no effect.
    if (button.isForWindow || changed.button != 0 || (changed.down && !mouseActsAsTouch)) return true;
    return take(FingerChanged{mouseFinger, changed.down ? Touch::Phase::Began : Touch::Phase::Ended, mouse});
}

bool State::take(const Wheeled& wheeled) {
    (Immediate::covers(mouse) ? forWindows.wheel : wheel) += wheeled.notches;
    return true;
}

bool State::take(const KeyChanged& changed) {
    // Strokes and text are kept apart, so their order within a frame would be lost. If "ab" and
    // then backspace arrive together, this frame has the text and the next has the stroke.
    if (changed.key == "backspace" && changed.down && !text.empty())
        return false;  // it erases what was typed before
    auto key = std::ranges::find_if(keys, [&](const Key& one) { return one.name == changed.key; });
    if (key == keys.end()) {
        // The release of a key that was forgotten by reset(), or never seen, is dropped.
        if (!changed.down) return true;
        // The owner is chosen when the key enters the list and stays until the key is released,
        // even if a window gains or loses the keyboard meanwhile.
        keys.push_back({{{}, Immediate::hasKeyboard()}, changed.key});
        key = keys.end() - 1;
    }
    if (!key->set(changed.down)) return false;
    // This is reached by repeated down events as well, which gives the auto-repeat.
    if (changed.down && !key->isForWindow) strokes.push_back(changed.key);
    return true;
}

bool State::take(const Typed& typed) {
    (Immediate::hasKeyboard() ? forWindows.text : text) += typed.text;
    return true;
}

// Adds a finger that isn't in the list yet. Nothing is stored until the last step, so a false
// return leaves no half-begun finger behind.
bool State::begin(const FingerChanged& changed) {
    Finger finger;
    finger.device = changed.device;
    finger.position = changed.position;
    finger.isForWindow = Immediate::covers(changed.position);
    finger.isMouse = changed.device == mouseFinger;
    // Fingers that ended in this frame still hold their numbers. With 0 just lifted and 1 down, a
    // new finger gets 2; one frame later it would get 0.
    const auto isTaken = [&](const Finger& one) { return one.finger == finger.finger; };
    while (std::ranges::any_of(fingers, isTaken)) ++finger.finger;
    // This also holds for an empty list. A second finger never takes over the mouse while the
    // first is down.
    if (!finger.isMouse && std::ranges::all_of(fingers, isOver)) {
        // If button 0 has already changed in this frame, as when the previous finger was just
        // lifted, the new touch waits.
        if (!buttons[0].set(true)) return false;
        buttons[0].isForWindow = finger.isForWindow;
        finger.actsAsMouse = true;
        mouse = changed.position;
    }
    fingers.push_back(finger);
    return true;
}

// Matches the event to a finger by the device's number. Each phase has to be visible for a frame:
// a quick tap is Began in one frame, Ended in the next, and gone in the third.
bool State::take(const FingerChanged& changed) {
    using Phase = Touch::Phase;
    const auto finger =
        std::ranges::find_if(fingers, [&](const Finger& one) { return one.device == changed.device; });
    // A move or end without a beginning is dropped.
    if (finger == fingers.end()) return changed.phase != Phase::Began || begin(changed);

    if (changed.phase == Phase::Began) return !isOver(*finger);  // the same finger again, one frame later
    if (isOver(*finger)) return true;
    // Even a move waits here, since it would overwrite Began before anyone saw it.
    if (finger->phase == Phase::Began) return false;
    if (finger->actsAsMouse && changed.phase != Phase::Moved && !buttons[0].set(false)) return false;

    // Several moves in a frame add up: from x = 10 to 14 and then 20 gives 4 + 6 = 10. A move
    // followed by an end keeps its movement and shows as Ended.
    finger->movement += changed.position - finger->position;
    finger->position = changed.position;
    finger->phase = changed.phase;
    if (finger->actsAsMouse) mouse = changed.position;
    return true;
}

// Fingers go first: once the mouse's finger is Cancelled, the release of button 0 can't turn it
// into Ended. If a finger began in this frame, the whole event is tried again in the next.
// Cancelling adds no fingers, so the list can be walked meanwhile.
bool State::take(const LetGo&) {
    for (const Finger& finger : fingers)
        if (!take(FingerChanged{finger.device, Touch::Phase::Cancelled, finger.position})) return false;
    for (int number = 0; number < static_cast<int>(std::size(buttons)); ++number)
        if (!take(ButtonChanged{number, false})) return false;
    return true;
}

/// Keys are named by their Latin letters, even if the keyboard types others, so that bindings keep working. In some
/// countries digits are typed with Shift.
std::string nameOf(const SDL_Keysym& key) {
    const std::string name = inSmallLetters(SDL_GetKeyName(key.sym));
    // SDL numbers the digit row from 1 to 9 and then 0, so this range is exactly those ten keys.
    // On a French keyboard the first of them types "&" but is named "1" here; a Cyrillic letter
    // gets the Latin name of its place.
    const bool isDigit = key.scancode >= SDL_SCANCODE_1 && key.scancode <= SDL_SCANCODE_0;
    return isPlain(name) && !isDigit && !name.empty() ? name : inSmallLetters(SDL_GetScancodeName(key.scancode));
}

/// Converts window coordinates, from 0 to 1 and with the origin at the top left, to pixels.
Vector2 fromFraction(float x, float y) {
    // The y axis is turned over: on a screen of 800 by 600, (0.25, 0.25) becomes (200, 450).
    return {x * static_cast<float>(Screen::width()), (1 - y) * static_cast<float>(Screen::height())};
}
Vector2 fromPoints(Uint32 windowID, int x, int y) {
    // A size of 1 keeps the divisions below defined if the window no longer exists. Window sizes
    // can differ from pixels on dense displays, hence the way through fractions.
    int width = 1, height = 1;
    if (SDL_Window* window = SDL_GetWindowFromID(windowID)) SDL_GetWindowSize(window, &width, &height);
    return fromFraction(static_cast<float>(x) / static_cast<float>(width),
                        static_cast<float>(y) / static_cast<float>(height));
}

}

Vector2 mousePosition() {
    return state.mouse;
}
Vector2 mouseMovement() {
    // While the cursor is locked, the mouse adds to the second part instead of its position. A
    // frame in which the lock changes can have both.
    return state.mouse - state.mouseBefore + state.turned;
}
Vector2 wheel() {
    return state.wheel;
}
bool isMousePressed(int number) {
    return button(number).isPressed();
}
bool isMouseReleased(int number) {
    return button(number).isReleased();
}
bool isMouseHeld(int number) {
    return button(number).down;
}

bool isKey(std::string_view name) {
    // SDL accepts any single character as a key name, but nameOf() never gives a non-Latin one, so
    // such a key could never be pressed. The copy ends the name with the zero that SDL needs.
    return isPlain(name) && SDL_GetKeyFromName(std::string(name).c_str()) != SDLK_UNKNOWN;
}
bool isKeyPressed(std::string_view name) {
    const Key* key = findForGame(name);
    return key && key->isPressed();
}
bool isKeyReleased(std::string_view name) {
    const Key* key = findForGame(name);
    return key && key->isReleased();
}
bool isKeyHeld(std::string_view name) {
    const Key* key = findForGame(name);
    return key && key->down;
}

bool isAnyHeld() {
    const auto isDown = [](const Button& button) { return button.down && !button.isForWindow; };
    return isAnyKeyHeld() || std::any_of(std::begin(state.buttons), std::end(state.buttons), isDown);
}
bool isAnyKeyHeld() {
    return std::ranges::any_of(state.keys, [](const Key& key) { return key.down && !key.isForWindow; });
}
bool isAnyKeyPressed() {
    return std::ranges::any_of(state.keys, [](const Key& key) { return key.isPressed() && !key.isForWindow; });
}

const std::vector<std::string>& keyStrokes() {
    return state.strokes;
}
const std::string& text() {
    return state.text;
}
const std::vector<Touch>& touches() {
    return state.touches;
}
bool isTouchedByMouse() {
    return !touches().empty() && touches().front().isMouse;
}

const ForWindows& forWindows() {
    return state.forWindows;
}
bool ForWindows::isMouseDown(int number) const {
    // The owner isn't checked, unlike in button(), and the number must be from 0 to 7.
    return state.buttons[number].down;
}
bool ForWindows::isKeyDown(std::string_view name) const {
    const Key* key = find(name);
    return key && key->down;
}

void setMouseActsAsTouch(bool on) {
    state.mouseActsAsTouch = on;
}

void feedMouse(Vector2 position) {
    state.waiting.push_back(MouseMoved{position});
}
void feedMouseButton(int button, bool down) {
    state.waiting.push_back(ButtonChanged{button, down});
}
void feedWheel(Vector2 notches) {
    state.waiting.push_back(Wheeled{notches});
}
void feedKey(std::string_view key, bool down) {
    std::string name = inSmallLetters(std::string(key));
    if (name == "ac back") name = "escape";  // a phone's back key
    state.waiting.push_back(KeyChanged{std::move(name), down});
}
void feedText(std::string_view text) {
    state.waiting.push_back(Typed{std::string(text)});
}
void feedTouch(int64_t finger, Touch::Phase phase, Vector2 position) {
    state.waiting.push_back(FingerChanged{finger, phase, position});
}

// Translates SDL's events and queues them; the sample doesn't change until step().
void feed(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION: {
            // Ignore the mouse events that SDL makes from touches: the first finger already acts as the mouse here.
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            const SDL_MouseMotionEvent& motion = event.motion;
            const Vector2 place = fromPoints(motion.windowID, motion.x, motion.y);
            // SDL's relative motion is in window points with y down. The difference of two
            // converted places turns it into pixels with y up: in a window 800 points wide on 1600
            // pixels, 5 points become 10.
            if (Cursor::isLocked())
                state.waiting.push_back(MouseTurned{
                    place - fromPoints(motion.windowID, motion.x - motion.xrel, motion.y - motion.yrel)});
            else
                feedMouse(place);
            break;
        }
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID) {
                // The position goes into the queue first, so that the press finds the mouse where
                // it happened. While locked, the mouse keeps its last place.
                if (!Cursor::isLocked())
                    feedMouse(fromPoints(event.button.windowID, event.button.x, event.button.y));
                feedMouseButton(numberOf(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
            }
            break;
        case SDL_MOUSEWHEEL:
            feedWheel(Vector2(event.wheel.preciseX, event.wheel.preciseY) *
                      (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f));
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            feedKey(nameOf(event.key.keysym), event.type == SDL_KEYDOWN);
            break;
        case SDL_TEXTINPUT:
            feedText(event.text.text);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            // SDL can also make touches from the mouse. They are skipped, because
            // setMouseActsAsTouch() decides about that.
            if (event.tfinger.touchId != SDL_MOUSE_TOUCHID)
                feedTouch(event.tfinger.fingerId, phaseOf(event.type),
                          fromFraction(event.tfinger.x, event.tfinger.y));
            break;
        default:
            if (Pads::Change change; Pads::read(event, change)) state.waiting.push_back(change);
    }
}

void step() {
    // This has to come before any event is taken, or mouseMovement() would miss part of the way.
    state.mouseBefore = state.mouse;
    state.turned = state.wheel = {0, 0};
    state.strokes.clear();
    state.text.clear();
    state.forWindows = {};
    Pads::beginFrame();
    for (Switch& one : state.buttons) one.changed = false;
    // A released key has been visible for its frame. Once it is gone, the next press makes a new
    // entry and chooses its owner again.
    std::erase_if(state.keys, [](const Key& key) { return !key.down; });
    for (Key& key : state.keys) key.changed = false;
    // Fingers that ended leave before the queue is read, which frees their numbers and lets a
    // waiting Began with the same device number in.
    std::erase_if(state.fingers, isOver);
    for (Finger& finger : state.fingers) {
        finger.phase = Touch::Phase::Stationary;
        finger.movement = {0, 0};
    }

    // Stop at the first event that can't be part of this frame, to keep all events in order.
    while (!state.waiting.empty() &&
           std::visit([](const auto& happening) { return state.take(happening); }, state.waiting.front()))
        state.waiting.pop_front();

    state.touches.clear();
    std::ranges::copy_if(state.fingers, std::back_inserter(state.touches), std::not_fn(&Finger::isForWindow));
    // The first frame has no duration, but callers divide by this.
    const float duration = Time::unscaledDelta() > 0 ? Time::unscaledDelta() : 1.0f / 60;
    for (Touch& touch : state.touches) touch.duration = duration;
    // These two run last, when the frame's sample is complete.
    OnScreenKeyboard::step();
    InputMaps::stepAll();
}

void letGo() {
    state.waiting.push_back(LetGo{});
}

// Works at once, unlike letGo(), and held keys vanish without being seen as released. Waiting pad
// changes are still taken, before the pads let go.
void reset() {
    for (const Happening& happening : state.waiting)  // a pad that comes or leaves is told only once
        if (const auto* change = std::get_if<Pads::Change>(&happening)) Pads::take(*change);
    Pads::letGo();
    const State before = std::exchange(state, {});
    // Both positions are set, so the next query reports no mouse movement.
    state.mouse = state.mouseBefore = before.mouse;
    state.mouseActsAsTouch = before.mouseActsAsTouch;
    // The count lies outside State, as the exchange above would have cleared it.
    ++resetCount;
}
int resets() {
    return resetCount;
}

void open(bool withPads) {
    reset();
    state = {};                                                // where the last game's mouse was doesn't count
    if (withPads) SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // SDL then reports pads that are already connected
    hasPads = withPads;
}

void close() {
    reset();
    Pads::close();
    // SDL counts how often a subsystem was started, so it is stopped only if open() started it.
    if (hasPads) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    hasPads = false;
}

}
