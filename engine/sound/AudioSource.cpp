/*
 * Turns the fields of a source into the state of its voices, which the mixer renders, possibly on
 * the audio thread. A source has one voice for its clip and further ones for one-shots. Once a
 * frame updateAll() empties the mixer's list and fills it again with what still plays, at fresh
 * volumes; play() and playOnce() add their voice without waiting for that. Clips are decoded
 * before the lock is taken, as the audio thread would otherwise have to wait for the decoding.
 */
#include "engine/sound/AudioSource.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Audio.h"

namespace Engine {

namespace {

std::vector<AudioSource*> active;
std::vector<AudioListener*> listeners;

}

// Looks at decoded directly instead of calling sound(), so asking doesn't start a decoding while
// the lock is held. A clip that was exchanged or decoded anew no longer counts as held.
bool AudioSource::holdsClip() const {
    return clip && clip->decoded && voice->samples == clip->decoded;
}

void AudioSource::takeClip() {
    if (holdsClip()) return;
    letGo();
    voice->samples = clip ? clip->sound() : nullptr;
}

void AudioSource::letGo() {
    // Released first, because the mixer copies the voice as it still plays and fades that copy
    // out. The caller holds the lock.
    Audio::mixing().release(*voice);
    voice->isPlaying = false;
    voice->position = 0;
    voice->samples = nullptr;
}

/// Sets the volume of both channels, depending on the listener's position.
void AudioSource::apply(Voice& target, float ownVolume) const {
    float sides[2] = {1, 1};
    const AudioListener* listener = spatialBlend > 0 ? AudioListener::present() : nullptr;
    if (listener) {
        const Vector3 way = glm::inverse(listener->transform().rotation()) *
                            (transform().position() - listener->transform().position());
        const float distance = glm::length(way);
        // For example, at full blend with nearDistance 10 and the source 20 units straight to the
        // right, nearness and side are both 0.5: the left gets 0.5 * 0.5 = 0.25, the right 0.5.
        // Within nearDistance side is 0, so the sound is centred.
        const float nearness = distance > nearDistance ? nearDistance / distance : 1;
        const float side = distance > 0 ? way.x / distance * (1 - nearness) : 0;
        sides[0] = lerp(1, nearness * std::min(1 - side, 1.0f), spatialBlend);
        sides[1] = lerp(1, nearness * std::min(1 + side, 1.0f), spatialBlend);
    }
    const float whole = clamp01(volume) * ownVolume * (group ? group->gain() : 1);
    target.volume[0] = whole * sides[0];
    target.volume[1] = whole * sides[1];
    target.pitch = pitch;
    target.ignoresPause = ignoresPause;
}

void AudioSource::play() {
    playAt(0);
}

void AudioSource::playAt(double audioTime) {
    if (!isActive()) return Log::warning(object().path() + ": a source that is switched off can't play");
    if (clip) clip->sound();  // decode it now, before the lock is taken
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    takeClip();
    // A source that is already playing starts over, while the old sound fades out. After
    // setPosition() it goes on from the new place instead, and a paused voice, which isn't
    // playing, has kept its position.
    if (voice->isPlaying && !isPlaced) {
        mixing.release(*voice);
        voice->position = 0;
    }
    isPlaced = false;
    voice->loops = loops;
    // The 0 from play() isn't later than the mixer's time, so the voice starts with the next
    // block; 1.5 seconds means sample 72,000.
    voice->startsAt = std::llround(audioTime * Mixing::rate);
    apply(*voice, 1);
    voice->start();
    mixing.add(voice);
}

void AudioSource::pause() {
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    // The mixer fades out a copy, so the voice itself stays exactly where it was paused.
    mixing.release(*voice);
    voice->isPlaying = false;
}

void AudioSource::stop() {
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    letGo();
    for (const Shot& shot : shots) {
        mixing.release(*shot.voice);
        shot.voice->isPlaying = false;
    }
}

void AudioSource::playOnce(AudioClip* once, float ownVolume) {
    if (!once) return;
    if (!isActive()) return Log::warning(object().path() + ": a source that is switched off can't play");
    // updateAll() frees a voice by taking its samples once its sound has ended. If none is free,
    // one more is made, so one-shots don't cut each other off.
    auto shot = std::ranges::find_if(shots, [](const Shot& other) { return !other.voice->samples; });
    if (shot == shots.end()) shot = shots.insert(shot, {std::make_shared<Voice>(), 1});
    shot->volume = ownVolume;
    *shot->voice = {};
    shot->voice->samples = once->sound();
    apply(*shot->voice, ownVolume);
    shot->voice->start();
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    mixing.add(shot->voice);
}

AudioSource* AudioSource::playAtPoint(AudioClip* clip, Vector3 point, float volume) {
    if (!clip) return nullptr;
    SceneObject& object = SceneObject::make("Sound at a point");
    object.transform().setPosition(point);
    Scenes::keep(object);
    auto& source = object.add<AudioSource>();
    source.clip = clip;
    source.volume = volume;
    source.spatialBlend = 1;
    source.endsWithSound = true;
    source.ignoresPause = Audio::isPaused();
    source.play();
    return &source;
}

bool AudioSource::isPlaying() const {
    const std::lock_guard guard(Audio::mixing().lock);
    // After a change of clip this is false at once, even before updateAll() lets the old sound go.
    return (voice->isPlaying && holdsClip()) ||
           std::ranges::any_of(shots, [](const Shot& shot) { return shot.voice->isPlaying; });
}

int AudioSource::position() const {
    const std::lock_guard guard(Audio::mixing().lock);
    return holdsClip() ? static_cast<int>(voice->position) : 0;
}

void AudioSource::setPosition(int sample) {
    if (clip) clip->sound();  // decode it now, before the lock is taken
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    takeClip();
    if (!voice->samples) return;
    mixing.release(*voice);
    voice->position = static_cast<double>(std::clamp<int64_t>(sample, 0, voice->samples->count() - 1));
    // A playing voice fades in at the new place; a paused one just moves.
    if (voice->isPlaying) voice->start();
    isPlaced = true;
}

void AudioSource::lastSamples(std::span<float> to) const {
    std::ranges::fill(to, 0.0f);
    const std::lock_guard guard(Audio::mixing().lock);
    Mixing::addLastSamples(*voice, to);
    for (const Shot& shot : shots) Mixing::addLastSamples(*shot.voice, to);
}

void AudioSource::updateAll() {
    Mixing& mixing = Audio::mixing();
    const std::lock_guard guard(mixing.lock);
    mixing.clear();
    for (AudioSource* source : active) {
        if (source->voice->samples && !source->holdsClip()) source->letGo();  // its clip was replaced
        source->isPlaced = false;
        source->voice->loops = source->loops;
        source->apply(*source->voice, 1);
        if (source->voice->isPlaying) mixing.add(source->voice);
        for (const Shot& shot : source->shots) {
            if (!shot.voice->isPlaying) {
                shot.voice->samples = nullptr;  // the next sound reuses the voice
                continue;
            }
            source->apply(*shot.voice, shot.volume);
            mixing.add(shot.voice);
        }
        // A voice that reached its end is back at position 0 with an age above 0. One that stands
        // elsewhere, or has samples but wasn't rendered since its start, is still waiting, so its
        // object must stay. A clip that can't be decoded gives no samples, so its object goes.
        const bool isPaused = source->voice->position > 0 || (source->voice->samples && !source->voice->age);
        if (source->endsWithSound && !source->voice->isPlaying && !isPaused) destroy(&source->object());
    }
}

void AudioSource::onEnabled() {
    active.push_back(this);
    if (playsOnCreation && clip) play();
}

void AudioSource::onDisabled() {
    // The fade-out runs on copies within the mixer, so it goes on after the source has left the
    // list.
    stop();
    std::erase(active, this);
}

AudioListener* AudioListener::present() {
    return listeners.empty() ? nullptr : listeners.back();
}

void AudioListener::onEnabled() {
    listeners.push_back(this);
}

void AudioListener::onDisabled() {
    std::erase(listeners, this);
}

}
