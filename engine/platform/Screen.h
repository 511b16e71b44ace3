#pragma once
#include "engine/core/Math.h"

/// The player's screen. Any of this can change from one frame to the next.
namespace Engine::Screen {

int width();
int height();
void setSize(int width, int height);

/// The part that isn't hidden by a notch or rounded corners, in pixels from the bottom left; by default the whole
/// screen.
Rect safeArea();
void setSafeArea(Rect area);  // an empty one resets it to the whole screen

struct Ratio {
    int numerator, denominator;
    double value() const { return static_cast<double>(numerator) / denominator; }
};
Ratio refreshRate();
struct Size {
    int width, height;
};
/// The size in pixels of the display with the game's window; without a display, the size of the picture.
Size displaySize();

/// The maximum frame rate, used when verticalSync() is 0; -1 for the display's refresh rate.
int frameRate();
void setFrameRate(int rate);
/// The number of refreshes that each frame waits for; 0 turns it off.
int verticalSync();
void setVerticalSync(int refreshes);

bool isFullScreen();
void setFullScreen(bool on);

/// Whether the system may turn the screen off when nobody touches it.
bool maySleep();
void setMaySleep(bool may);

}
