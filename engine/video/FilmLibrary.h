#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct Samples;

/// The pictures of a film in their order, RGBA, rows from the bottom up.
class FilmReader {
public:
    struct Facts {
        int width = 0, height = 0;
        double seconds = 0;
        double rate = 0;  // frames a second
    };
    struct Picture {
        double time = 0;
        std::vector<uint8_t> pixels;
    };

    virtual ~FilmReader() = default;
    virtual Facts facts() = 0;
    /// The first one that is still shown at the time; false at the end.
    virtual bool next(double from, Picture& picture) = 0;
    virtual void seek(double time) = 0;
};

/// Reads films. It brings more than a hundred other libraries along, so it is a module of its own that is loaded
/// with the first film. Everything here throws std::runtime_error for what cannot be read.
class FilmLibrary {
public:
    static const FilmLibrary& get();
    /// After a film: those libraries can't be unloaded, but what was read of them comes back from their files when it
    /// is needed again.
    static void rest();

    virtual std::unique_ptr<FilmReader> open(const std::string& file) const = 0;
    /// A film's whole sound track; none if it has no sound.
    virtual std::shared_ptr<const Samples> soundOf(const std::string& file) const = 0;

protected:
    ~FilmLibrary() = default;
};

}
