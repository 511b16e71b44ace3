#pragma once
#include <span>
#include <string>

struct sf_private_tag;

namespace Engine {

/// Keeps what is heard as a WAV file, frame by frame.
class Recording {
public:
    explicit Recording(const std::string& file);  // throws std::runtime_error for one that can't be written
    ~Recording();
    Recording(const Recording&) = delete;

    void add(std::span<const float> stereo);

private:
    sf_private_tag* file;
};

}
