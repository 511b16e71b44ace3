/*
 * Feeds the mixer from one of two sides. With a sound card, SDL's audio thread pulls samples
 * through fill(); without one, step() mixes as many as the real time since the last step calls for
 * and keeps them in frame. When a card is lost, step() tries to open another at once, and the
 * clock takes over until that succeeds. mix() takes the mixing's lock itself, so it is called here
 * without it.
 */
#include "engine/sound/Audio.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <vector>

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/sound/AudioSource.h"

namespace Engine::Audio {

namespace {

constexpr double longestGap = 10;  // seconds; after the machine has slept, sounds don't catch up
// In floats of both channels: 4,800, which is 50 ms.
constexpr size_t longestBlock = 2 * Mixing::rate / 20;

SDL_AudioDeviceID device = 0;
std::atomic<bool> isCardDue = false;  // a sound card was plugged in
double lastStep = 0;
double owed = 0;  // samples by which the clock is ahead of the mixing
std::vector<float> frame;

void fill(void* /*unused*/, Uint8* stream, int bytes) {
    mixing().mix({reinterpret_cast<float*>(stream), static_cast<size_t>(bytes) / sizeof(float)});
}

int watch(void* /*unused*/, SDL_Event* event) {  // called on any thread
    if (event->type == SDL_AUDIODEVICEADDED && !event->adevice.iscapture) isCardDue = true;
    return 0;
}

void openSoundCard() {
    // Cleared before opening, so that a card plugged in meanwhile sets it again and isn't missed.
    isCardDue = false;
    SDL_AudioSpec wanted{};
    wanted.freq = Mixing::rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.callback = fill;
    device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device)
        SDL_PauseAudioDevice(device, 0);
    else
        Log::info(std::string("No sound card: ") + SDL_GetError());
}

void closeSoundCard() {
    // SDL waits here for a running callback, which may itself be waiting for the mixing's lock. So
    // this must not be called with the lock held.
    if (device) SDL_CloseAudioDevice(device);
    device = 0;
}

}

Mixing& mixing() {
    static Mixing instance;
    return instance;
}

double time() {
    const std::lock_guard guard(mixing().lock);
    return static_cast<double>(mixing().time) / Mixing::rate;
}

bool isPaused() {
    return mixing().isPaused();
}

void setPaused(bool paused) {
    const std::lock_guard guard(mixing().lock);
    mixing().setPaused(paused);
}

void setStopped(bool stopped) {
    const std::lock_guard guard(mixing().lock);
    mixing().setStopped(stopped);
}

std::span<const float> lastFrame() {
    return frame;
}

void open(bool withSoundCard) {
    lastStep = Time::real();
    owed = 0;
    if (!withSoundCard) return;
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    SDL_AddEventWatch(watch, nullptr);
    openSoundCard();
}

void step() {
    AudioSource::updateAll();
    const double now = Time::real();
    const double gap = std::min(now - lastStep, longestGap);
    // Kept up to date while a card plays too, or the clock would make up for that time once the
    // card is lost.
    lastStep = now;
    const bool isLost = device && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED;
    if (isLost) closeSoundCard();
    if (!device && (isLost || isCardDue)) openSoundCard();
    frame.clear();
    if (device) return;

    // The fraction is carried over: 801.6 samples owed give 802 now and leave -0.4 for the next
    // step.
    owed += gap * Mixing::rate;
    const auto count = static_cast<int>(std::lround(owed));
    owed -= count;
    frame.resize(static_cast<size_t>(2 * std::max(count, 0)));
    const std::span<float> all(frame);
    for (size_t start = 0; start < all.size(); start += longestBlock)
        mixing().mix(all.subspan(start, std::min(longestBlock, all.size() - start)));
}

void close() {
    SDL_DelEventWatch(watch, nullptr);
    isCardDue = false;
    closeSoundCard();
    frame.clear();
    const std::lock_guard guard(mixing().lock);
    mixing().reset();
}

}
