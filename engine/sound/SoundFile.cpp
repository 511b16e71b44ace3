/*
 * Lets libsndfile decode a sound that lies in memory. The constructor hands the library a set of
 * callbacks and this object, and each later seek() or read() comes back through them to the shared
 * bytes and the current place in them. Decoded samples leave as 16-bit integers, appended to the
 * caller's vector.
 */
#include "engine/sound/SoundFile.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace Engine {

/// The library's callbacks for file access, reading from memory.
struct SoundFile::Access {
    static SoundFile& of(void* file) { return *static_cast<SoundFile*>(file); }
    static sf_count_t size(void* file) { return static_cast<sf_count_t>(of(file).bytes->size()); }
    static sf_count_t tell(void* file) { return of(file).place; }
    static sf_count_t seek(sf_count_t offset, int from, void* file) {
        sf_count_t start = 0;
        if (from == SEEK_CUR) start = tell(file);
        if (from == SEEK_END) start = size(file);
        // Stays within the bytes, so the subtraction in read() can't go below 0.
        return of(file).place = std::clamp<sf_count_t>(start + offset, 0, size(file));
    }
    static sf_count_t read(void* to, sf_count_t count, void* file) {
        count = std::clamp<sf_count_t>(count, 0, size(file) - tell(file));
        std::memcpy(to, of(file).bytes->data() + tell(file), static_cast<size_t>(count));
        of(file).place += count;
        return count;
    }
};

SoundFile::SoundFile(std::shared_ptr<const std::string> from) : bytes(std::move(from)) {
    SF_VIRTUAL_IO access{Access::size, Access::seek, Access::read, nullptr, Access::tell};
    SF_INFO info{};
    // The library keeps this pointer for its callbacks, so the object must not move while the file
    // is open.
    file = sf_open_virtual(&access, SFM_READ, &info, this);
    if (!file) throw std::runtime_error(sf_strerror(nullptr));
    channels_ = info.channels;
    rate_ = info.samplerate;
    length = info.frames;
    if (channels_ <= 2) return;
    // The destructor doesn't run when a constructor throws, so the file is closed here.
    sf_close(file);
    throw std::runtime_error("more than two channels");
}

SoundFile::~SoundFile() {
    sf_close(file);
}

bool SoundFile::seek(int64_t sample) {
    return sf_seek(file, sample, SEEK_SET) == sample;
}

int64_t SoundFile::read(std::vector<int16_t>& to, int64_t count) {
    float part[4096];
    // Only whole samples fit: 4096 for mono, 2048 for stereo.
    const int64_t most = static_cast<int64_t>(std::size(part)) / channels_;
    int64_t done = 0;
    while (done < count) {
        const sf_count_t got = sf_readf_float(file, part, std::min(most, count - done));
        if (got <= 0) break;
        const size_t before = to.size(), more = static_cast<size_t>(got * channels_);
        to.resize(before + more);
        // A full 1.0 becomes 32768, one more than int16_t holds, and is clamped to 32767.
        for (size_t i = 0; i < more; ++i)
            to[before + i] = static_cast<int16_t>(std::lrint(std::clamp(part[i] * 32768.0f, -32768.0f, 32767.0f)));
        done += got;
    }
    return done;
}

}
