/*
 * Turns blocks of interleaved stereo floats into a 16-bit WAV file through libsndfile, which stays
 * open from the constructor to the destructor.
 */
#include "engine/sound/Recording.h"

#include <sndfile.h>

#include <stdexcept>

#include "engine/sound/Mixing.h"

namespace Engine {

Recording::Recording(const std::string& name) {
    SF_INFO info{};
    info.samplerate = Mixing::rate;
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    file = sf_open(name.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error("The sound " + name + " cannot be written");
}

Recording::~Recording() {
    sf_close(file);
}

void Recording::add(std::span<const float> stereo) {
    // Counts single values, not pairs, so the span's size fits as it is.
    sf_write_float(file, stereo.data(), static_cast<sf_count_t>(stereo.size()));
}

}
