#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct sf_private_tag;

namespace Engine {

/// Decodes a sound file from memory. The bytes can be shared.
class SoundFile {
public:
    /// Throws std::runtime_error if this is no sound file or has more than two channels.
    explicit SoundFile(std::shared_ptr<const std::string> bytes);
    ~SoundFile();
    SoundFile(const SoundFile&) = delete;

    int channels() const { return channels_; }
    int rate() const { return rate_; }
    int64_t statedLength() const { return length; }  // in samples, from the file's header, which can be wrong
    bool seek(int64_t sample);
    /// Appends up to `count` samples and returns how many there were.
    int64_t read(std::vector<int16_t>& to, int64_t count);

private:
    struct Access;
    std::shared_ptr<const std::string> bytes;
    int64_t place = 0;
    sf_private_tag* file = nullptr;
    int channels_ = 0, rate_ = 0;
    int64_t length = 0;
};

}
