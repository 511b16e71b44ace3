/*
 * Measures the loudness of the speech after each frame and turns it into an offset of one
 * coordinate of the jaw's rotation. Listen smooths the offset over time, and onAfterFrame applies
 * it to the jaw bone, without which nothing happens.
 */
#include "vekworks/speech/AutoLipSync.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/character/Char.h"
#include "vekworks/options/Options.h"

namespace Vek {

void AutoLipSync::onCreated() {
    audioSource = get<Engine::AudioSource>();
    character = get<Char>();
    samples.resize(size_t(std::max(width, 1)));
    if (jawBone) originalRotation = jawBone->localRotation();
}

void AutoLipSync::Listen() {
    audioSource->lastSamples(samples);
    float loudness = 0;
    for (const float sample : samples) loudness += std::abs(sample) / float(samples.size());
    // Makes the jaw independent of the player's volume setting. At 0 there is nothing to divide
    // by.
    if (const float speechVolume = Options::GetSpeechVolume(); speechVolume > 0) loudness /= speechVolume;
    if (std::abs(volume - loudness) > bin) volume = loudness;
    constexpr float widest = 0.3f;  // change of the rotation's coordinate at half the full volume and above
    // For example, 0.25 becomes 0.15, and 0.5 or more becomes 0.3.
    volume = Engine::clamp01(volume * 2) * widest;
    // With a factor of 10 and a frame of 0.02 seconds, it moves a fifth of the way.
    output = Engine::lerp(output, volume, Engine::clamp01(Engine::Time::delta() * std::abs(rotationFactor)));
}

void AutoLipSync::onAfterFrame() {
    if (!jawBone) return;
    if (audioSource && audioSource->isPlaying())
        Listen();
    else
        output = 0;
    const bool wasOpen = std::exchange(isOpen, !Engine::isNear(output, 0));
    // In the first frame after closing, the rotation is still set once more, so that the jaw
    // doesn't stay open.
    if (character && !character->isTalking() && !isOpen && !wasOpen) return;
    Engine::Quaternion rotation = isAdditive ? jawBone->localRotation() : originalRotation;
    // In the order of Coord, whose value is the index.
    float* const coordinates[] = {&rotation.w, &rotation.x, &rotation.y, &rotation.z};
    *coordinates[std::clamp(int(coordinateToAffect), 0, 3)] -= rotationFactor < 0 ? -output : output;
    jawBone->setLocalRotation(rotation);
}

}
