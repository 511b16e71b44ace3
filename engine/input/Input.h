#pragma once

// Mouse, keyboard and touch input, as one sample per frame that does not change until the next.
//
// Positions are in pixels, (0, 0) being the bottom left corner of the screen. Keys have the names printed on them,
// in any case: "a", "7", "space", "return", "escape", "left", "left shift", "keypad 1", "f5". A phone's back key counts as
// "escape", an unknown one as never pressed.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

union SDL_Event;

namespace Engine {

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };

    int finger = 0;  // the same for the whole touch: the lowest number that was free when it began
    Phase phase = Phase::Began;
    Vector2 position{0, 0};
    Vector2 movement{0, 0};  // since the last frame
    float duration = 0;      // seconds over which `movement` happened
    bool isMouse = false;    // the mouse acts as this finger
};

namespace Input {

/// The first finger on the screen also acts as the mouse, with button 0 held while it is down.
Vector2 mousePosition();
Vector2 mouseMovement();
Vector2 wheel();  // in notches; positive is up and right
// Button 0 is the primary one, 1 the secondary, 2 the middle one.
bool isMousePressed(int button);   // went down in this frame
bool isMouseReleased(int button);  // went up in this frame
bool isMouseHeld(int button);      // from the frame of the press until the one before the release

bool isKey(std::string_view name);  // whether keyboards have it
bool isKeyPressed(std::string_view key);
bool isKeyReleased(std::string_view key);
bool isKeyHeld(std::string_view key);
bool isAnyHeld();  // a key or a mouse button
bool isAnyKeyHeld();
bool isAnyKeyPressed();
/// The keys struck in this frame, in order and with auto-repeat: for editing text.
const std::vector<std::string>& keyStrokes();
const std::string& text();  // typed in this frame, UTF-8

/// In the order in which they began. A touch that has ended stays in the list for one more frame.
const std::vector<Touch>& touches();
bool isTouchedByMouse();  // false for a real finger, and while nothing touches

/// The input for windows that lie over the game. They get every press, since a press outside a window closes it,
/// and also the input that only they get: the game doesn't see presses that begin in such a window, nor keys while
/// the player types in one.
struct ForWindows {
    Vector2 wheel{0, 0};
    std::string text;
    bool isMouseDown(int button) const;
    bool isKeyDown(std::string_view key) const;
};
const ForWindows& forWindows();

/// For development with a mouse: while its button 0 is down, it also counts as a finger.
void setMouseActsAsTouch(bool on);

// ---- Input events, in order; they are seen from the next frame on. A press shorter than a frame lasts one whole
// frame.

void feed(const SDL_Event& event);  // from the window; other kinds of events are ignored
void feedMouse(Vector2 position);
void feedMouseButton(int button, bool down);
void feedWheel(Vector2 notches);
void feedKey(std::string_view key, bool down);
void feedText(std::string_view text);
/// `finger` is the device's own number. The phase must be Began, Moved, Ended or Cancelled.
void feedTouch(int64_t finger, Touch::Phase phase, Vector2 position);

/// Takes the sample of a frame. The loop calls it once, when the frame begins.
void step();
/// Releases mouse buttons and fingers without a click, when the window won't hear of their release.
void letGo();
/// Forgets all held keys and buttons, and all waiting events.
void reset();
int resets();  // how often that has happened: what was pressed before won't be released
void open(bool withPads);
void close();

}

}
