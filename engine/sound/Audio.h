#pragma once
#include <span>

/// What leaves the speakers. Without a sound card, and in headless runs, sources play on by the game's own clock.
namespace Engine {
class Mixing;
}

namespace Engine::Audio {

double time();  // seconds given out so far: the clock for starts that must be exact to the sample

/// While paused, only sources that ignore it go on.
bool isPaused();
void setPaused(bool paused);

/// What the last frame gave out, left and right in turn, 48,000 of each a second; empty with a sound card.
std::span<const float> lastFrame();

Mixing& mixing();

// ---- For the loop

void open(bool withSoundCard);
void step();  // once a frame, when its callbacks have run
void close();

}
