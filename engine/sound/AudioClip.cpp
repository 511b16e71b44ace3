#include "engine/sound/AudioClip.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Engine {

float AudioClip::seconds() const {
    return sound ? static_cast<float>(static_cast<double>(sound->count()) / sound->rate) : 0;
}
int AudioClip::samples() const {
    return sound ? static_cast<int>(sound->count()) : 0;
}
int AudioClip::rate() const {
    return sound ? sound->rate : 0;
}

void AudioClip::decode(const std::string& file) {
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> opened(sf_open(file.c_str(), SFM_READ, &info), sf_close);
    if (!opened) throw std::runtime_error(sf_strerror(nullptr));
    if (info.channels > 2) throw std::runtime_error("more than two channels");

    auto made = std::make_shared<Samples>();
    made->channels = info.channels;
    made->rate = info.samplerate;
    // The length that a file states can be wrong, so it only serves as a hint.
    made->data.reserve(static_cast<size_t>(std::clamp<sf_count_t>(info.frames, 0, 1 << 24) * info.channels));
    std::vector<float> part(static_cast<size_t>(4096 * info.channels));
    while (const sf_count_t count = sf_readf_float(opened.get(), part.data(), 4096)) {
        for (sf_count_t i = 0; i < count * info.channels; ++i)
            made->data.push_back(
                static_cast<int16_t>(std::lrint(std::clamp(part[i] * 32768.0f, -32768.0f, 32767.0f))));
    }
    if (made->data.empty()) throw std::runtime_error("no sound in it");
    made->data.shrink_to_fit();
    sound = std::move(made);
}

}
