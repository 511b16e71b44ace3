#pragma once
#include <span>

namespace Engine {
class Mixing;
}

/// The sound output. Without a sound card, and in headless runs, sounds advance with the game's clock instead.
namespace Engine::Audio {

double time();  // seconds played so far: use this clock to start sounds exactly to the sample

/// While paused, only sources with ignoresPause go on.
bool isPaused();
void setPaused(bool paused);

/// The samples played in the last frame: interleaved stereo at 48,000 Hz. Empty if there is a sound card.
std::span<const float> lastFrame();

Mixing& mixing();

// ---- For the loop

void open(bool withSoundCard);
void step();                    // called once a frame, after the callbacks
void setStopped(bool stopped);  // silent; everything comes back where it was
void close();

}
