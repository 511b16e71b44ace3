#pragma once
#include "engine/core/Math.h"

/// What the player looks at. All of it can change from one frame to the next.
namespace Engine::Screen {

int width();
int height();
void setSize(int width, int height);

/// The part that no notch or rounded corner hides, in pixels from the lower left; the whole screen unless set.
Rect safeArea();
void setSafeArea(Rect area);  // an empty one: the whole screen again

struct Ratio {
    int numerator, denominator;
    double value() const { return static_cast<double>(numerator) / denominator; }
};
Ratio refreshRate();
struct Size {
    int width, height;
};
/// Of the whole display that the window is on, in pixels; without one, of the picture.
Size displaySize();

/// Frames a second to stay below while frames do not wait for the screen; -1 for as many as it refreshes.
int frameRate();
void setFrameRate(int rate);
/// How many refreshes a frame waits for; 0 for none.
int verticalSync();
void setVerticalSync(int refreshes);

bool isFullScreen();
void setFullScreen(bool on);

/// Whether it may go dark, as the system is set, while nobody touches anything.
bool maySleep();
void setMaySleep(bool may);

}
