/*
 * Decodes a sound at the latest when its samples or its length are first asked for, and shares the
 * result with the voices that play it. Short sounds are kept decoded as a whole; long ones keep
 * the file's bytes, which are decoded during playing.
 */
#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/sound/SoundFile.h"

namespace Engine {

namespace {

constexpr int longestWhole = 5;  // seconds; longer sounds are decoded while they play

}

float AudioClip::seconds() const {
    return sound() ? static_cast<float>(static_cast<double>(sound()->count()) / sound()->rate) : 0;
}
int AudioClip::samples() const {
    return sound() ? static_cast<int>(sound()->count()) : 0;
}
int AudioClip::rate() const {
    return sound() ? sound()->rate : 0;
}

const std::shared_ptr<const Samples>& AudioClip::sound() const {
    if (!decoded && !isBroken && !address().empty()) {
        auto& self = const_cast<AudioClip&>(*this);
        try {
            self.decode(Assets::fileOf(address()));
        } catch (const std::exception& error) {
            // Remembered, or each later call would read the file and warn again.
            self.isBroken = true;
            Log::warning("The sound \"" + address() + "\" can't be heard: " + error.what());
        }
    }
    return decoded;
}

void AudioClip::decode(const std::string& file) {
    auto bytes = std::make_shared<std::string>(Files::readPath(file).value_or(""));
    SoundFile opened(bytes);
    auto made = std::make_shared<Samples>();
    made->channels = opened.channels();
    made->rate = opened.rate();
    made->length = opened.statedLength();
    const int64_t some = static_cast<int64_t>(made->rate) * longestWhole;
    // A long sound is streamed only if its last sample can be reached and read. Otherwise
    // everything is decoded from the start.
    if (made->length > some && opened.seek(made->length - 1) && opened.read(made->data, 1) == 1) {
        made->data.clear();
        made->file = std::move(bytes);
    } else {
        opened.seek(0);
        // However long the file claims to be, no more than five seconds are reserved in advance.
        made->data.reserve(static_cast<size_t>(std::clamp<int64_t>(made->length, 0, some) * made->channels));
        opened.read(made->data, std::numeric_limits<int64_t>::max());
        if (made->data.empty()) throw std::runtime_error("it contains no sound");
    }
    // Set last, so a decoding that fails leaves the earlier samples in place.
    decoded = std::move(made);
}

}
