#pragma once
#include "engine/files/Assets.h"
#include "engine/sound/Mixing.h"

namespace Engine {

/// A sound file: Ogg, WAV or FLAC with one or two channels. Loaded by somebody who goes on at once, it is decoded
/// only when it is first needed: most of a scene's sounds wait long until they are heard.
class AudioClip : public Asset {
public:
    OBJECT_CLASS(AudioClip)

    AudioClip() = default;
    explicit AudioClip(std::shared_ptr<const Samples> sound) : decoded(std::move(sound)) {}

    float seconds() const;
    int samples() const;  // the unit of positions in it
    int rate() const;     // samples a second

    void decode(const std::string& file) override;
    void loadAtOnce(const std::string& /*file*/) override {}

private:
    friend class AudioSource;
    const std::shared_ptr<const Samples>& sound() const;  // none for a broken file

    std::shared_ptr<const Samples> decoded;
    bool isBroken = false;
};

}
