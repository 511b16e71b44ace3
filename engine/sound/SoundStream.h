#pragma once
#include "engine/sound/SoundFile.h"

namespace Engine {

/// A long sound as one voice hears it, decoded from its file a little before it is due.
class SoundStream {
public:
    SoundStream(std::shared_ptr<const std::string> bytes, int64_t length)
        : file(std::move(bytes)), length(length) {}

    /// Makes the samples of a range ready. Past the end come the first ones again, or silence.
    void provide(int64_t from, int64_t to, bool loops);
    int64_t first() const { return start; }  // of those that are ready
    int64_t end() const { return start + static_cast<int64_t>(ready.size()) / file.channels(); }
    const int16_t* data() const { return ready.data(); }
    /// One that has been heard lately; else silence.
    float recent(int64_t index, int channel) const;

private:
    void startAt(int64_t index);

    SoundFile file;
    int64_t length;
    int64_t next = 0;  // where the file is read on
    std::vector<int16_t> ready;
    int64_t start = 0;  // its first sample; below 0 once a loop has begun again
};

}
