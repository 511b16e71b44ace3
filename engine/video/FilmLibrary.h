#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct Samples;

/// Reads the frames of a film in order: RGBA, rows from bottom to top.
class FilmReader {
public:
    struct Facts {
        int width = 0, height = 0;
        double seconds = 0;
        double rate = 0;  // frames per second
    };
    struct Picture {
        double time = 0;
        std::vector<uint8_t> pixels;
    };

    virtual ~FilmReader() = default;
    virtual Facts facts() = 0;
    /// Reads the first frame that is still shown at the time `from`; false at the end.
    virtual bool next(double from, Picture& picture) = 0;
    virtual void seek(double time) = 0;
};

/// Reads films. Since it depends on more than a hundred other libraries, it is a separate module that is loaded
/// with the first film. All functions throw std::runtime_error if a file can't be read.
class FilmLibrary {
public:
    static const FilmLibrary& get();
    /// Call it after a film. The libraries can't be unloaded, but their memory pages can be dropped and are read
    /// again when needed.
    static void rest();

    virtual std::unique_ptr<FilmReader> open(const std::string& file) const = 0;
    /// The complete sound track of a film; null if it has none.
    virtual std::shared_ptr<const Samples> soundOf(const std::string& file) const = 0;

protected:
    ~FilmLibrary() = default;
};

}
