#pragma once
#include "engine/files/Assets.h"
#include "engine/sound/Mixing.h"

namespace Engine {

/// A sound file: Ogg, WAV or FLAC, mono or stereo. If it was loaded synchronously, it is decoded only when first
/// needed, since most sounds of a scene aren't heard for a long time.
class AudioClip : public Asset {
public:
    OBJECT_CLASS(AudioClip)

    AudioClip() = default;
    explicit AudioClip(std::shared_ptr<const Samples> sound) : decoded(std::move(sound)) {}

    float seconds() const;
    int samples() const;  // its length; positions are counted in these
    int rate() const;     // per second

    void decode(const std::string& file) override;
    void loadAtOnce(const std::string& /*file*/) override {}

private:
    friend class AudioSource;
    const std::shared_ptr<const Samples>& sound() const;  // null for a broken file

    std::shared_ptr<const Samples> decoded;
    bool isBroken = false;
};

}
