#pragma once
#include "engine/files/Assets.h"
#include "engine/sound/Mixing.h"

namespace Engine {

/// A sound file: Ogg, WAV or FLAC with one or two channels.
class AudioClip : public Asset {
public:
    OBJECT_CLASS(AudioClip)

    AudioClip() = default;
    explicit AudioClip(std::shared_ptr<const Samples> sound) : sound(std::move(sound)) {}

    float seconds() const;
    int samples() const;  // the unit of positions in it
    int rate() const;     // samples a second

    void decode(const std::string& file) override;

private:
    friend class AudioSource;
    std::shared_ptr<const Samples> sound;
};

}
