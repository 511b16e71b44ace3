#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/picture/Bitmap.h"

namespace Engine {

/// Lays pictures of the game on sheets, small and with a line of text each. One that looks like the last is left out.
class Film {
public:
    explicit Film(std::string folder) : folder(std::move(folder)) {}
    ~Film() { endSheet(); }
    Film(const Film&) = delete;

    static constexpr double interval = 0.2;  // seconds between pictures
    void add(const Bitmap& seen, const std::string& line);

private:
    void write(const std::string& line, int x, int y);
    void endSheet();

    std::string folder;
    std::vector<uint8_t> last;  // the last picture, very small
    Bitmap sheet;
    int height = 0;  // of a picture
    int count = 0;   // on the sheet
};

}
