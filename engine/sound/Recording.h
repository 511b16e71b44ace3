#pragma once
#include <span>
#include <string>

struct sf_private_tag;

namespace Engine {

/// Records the game's sound to a WAV file, frame by frame.
class Recording {
public:
    explicit Recording(const std::string& file);  // throws std::runtime_error if the file can't be written
    ~Recording();
    Recording(const Recording&) = delete;

    void add(std::span<const float> stereo);

private:
    sf_private_tag* file;
};

}
