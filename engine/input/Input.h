#pragma once

// What mouse, keyboard and fingers do, as one sample a frame that does not change until the next.
//
// Positions are in pixels of the screen, (0, 0) being its bottom left corner.
// Keys are named by what stands on them, in any case: "a", "7", "space", "return", "escape", "left", "left shift",
// "keypad 1", "f5". A name that no key bears is never pressed.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

union SDL_Event;

namespace Engine {

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };

    int finger = 0;  // the same from its first to its last frame; the lowest number free when it began
    Phase phase = Phase::Began;
    Vector2 position{0, 0};
    Vector2 movement{0, 0};  // since the last frame
    float duration = 0;      // seconds that the movement took
};

namespace Input {

/// The first finger on the screen acts as the mouse too, with button 0 held for as long as it stays.
Vector2 mousePosition();
Vector2 mouseMovement();
Vector2 wheel();  // in notches, positive up and to the right
// Button 0 is the primary one, 1 the secondary, 2 the middle one.
bool isMousePressed(int button);   // went down in this frame
bool isMouseReleased(int button);  // went up in this frame
bool isMouseHeld(int button);      // is down, from the frame it was pressed to the one before it is released

bool isKeyPressed(std::string_view key);
bool isKeyReleased(std::string_view key);
bool isKeyHeld(std::string_view key);
bool isAnyHeld();  // a key or a mouse button
bool isAnyKeyHeld();
bool isAnyKeyPressed();
/// The keys struck in this frame in their order, with the repeats of one that is held: for editing text.
const std::vector<std::string>& keyStrokes();
const std::string& text();  // typed in this frame, UTF-8

/// In the order in which they began. One that ended is listed for one more frame.
const std::vector<Touch>& touches();

/// What windows over the game see: every press, since one beside them ends what they do, and what is meant for them
/// alone. The game sees nothing of a press that begins in such a window, nor of keys while somebody writes there.
struct ForWindows {
    Vector2 wheel{0, 0};
    std::string text;
    bool isMouseDown(int button) const;
    bool isKeyDown(std::string_view key) const;
};
const ForWindows& forWindows();

/// For a desk: the mouse with its button 0 down also counts as a finger.
void setMouseActsAsTouch(bool on);

// ---- What happens, in its order; seen from the next frame on. A press shorter than a frame is seen for a whole
// one.

void feed(const SDL_Event& event);  // from the window; what is not input is ignored
void feedMouse(Vector2 position);
void feedMouseButton(int button, bool down);
void feedWheel(Vector2 notches);
void feedKey(std::string_view key, bool down);
void feedText(std::string_view text);
/// The finger's number is the device's own. Only Began, Moved, Ended and Cancelled happen to a finger.
void feedTouch(int64_t finger, Touch::Phase phase, Vector2 position);

/// Takes the frame's sample; the loop does so once at the frame's start.
void step();
/// Nothing held, nothing waiting.
void reset();
void open(bool withPads);
void close();

}

}
