#pragma once
#include "engine/sound/SoundFile.h"

namespace Engine {

/// Decodes a long sound for one voice, shortly before the samples are needed.
class SoundStream {
public:
    SoundStream(std::shared_ptr<const std::string> bytes, int64_t length)
        : file(std::move(bytes)), length(length) {}

    /// Makes a range of samples available. Past the end, the sound begins again or there is silence.
    void provide(int64_t from, int64_t to, bool loops);
    int64_t first() const { return start; }  // the first sample that is available
    int64_t end() const { return start + static_cast<int64_t>(ready.size()) / file.channels(); }
    const int16_t* data() const { return ready.data(); }
    /// A sample that was played recently; 0 if it is no longer stored.
    float recent(int64_t index, int channel) const;

private:
    void startAt(int64_t index);

    SoundFile file;
    int64_t length;
    int64_t next = 0;  // the next sample to decode
    std::vector<int16_t> ready;
    int64_t start = 0;  // the index of the first stored sample; below 0 after a loop has begun again
};

}
