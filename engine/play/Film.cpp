#include "engine/play/Film.h"

#include <imgui.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace Engine {

namespace {

/// Each pixel is the average of those that it replaces.
Bitmap shrunk(const Bitmap& from, int width, int height) {
    Bitmap small{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 255)};
    uint8_t* to = small.pixels.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, to += 4) {
            const int left = x * from.width / width, right = std::max((x + 1) * from.width / width, left + 1);
            const int low = y * from.height / height, high = std::max((y + 1) * from.height / height, low + 1);
            int sum[3]{};
            for (int row = low; row < high; ++row) {
                const uint8_t* pixel = &from.pixels[(size_t(row) * from.width + left) * 4];
                for (int at = left; at < right; ++at, pixel += 4)
                    for (int part = 0; part < 3; ++part) sum[part] += pixel[part];
            }
            for (int part = 0; part < 3; ++part) to[part] = uint8_t(sum[part] / ((right - left) * (high - low)));
        }
    return small;
}

bool areAlike(const std::vector<uint8_t>& a, const std::vector<uint8_t>& b) {
    constexpr int clearly = 7, few = 4;
    int different = 0;
    for (size_t at = 0; at < a.size() && at < b.size(); at += 4)
        different += std::abs(a[at] - b[at]) + std::abs(a[at + 1] - b[at + 1]) + std::abs(a[at + 2] - b[at + 2]) >
                     3 * clearly;
    return a.size() == b.size() && different < few;
}

constexpr int columns = 6, rows = 7;                  // of a sheet
constexpr int width = 320, gap = 2, lineHeight = 13;  // of a picture

}

void Film::add(const Bitmap& seen, const std::string& line) {
    const int newHeight = width * seen.height / seen.width;
    Bitmap small = shrunk(seen, width, newHeight);
    std::vector<uint8_t> present = shrunk(small, width / 8, newHeight / 8).pixels;
    if (areAlike(present, last)) return;
    last = std::move(present);
    if (newHeight != height || count == columns * rows) endSheet();
    height = newHeight;

    const int cellHeight = height + lineHeight + gap;
    if (!count) {
        sheet = {columns * (width + gap), rows * cellHeight, {}};
        sheet.pixels.assign(size_t(sheet.width) * sheet.height * 4, 255);
    }
    const int x = count % columns * (width + gap), top = sheet.height - count / columns * cellHeight;
    for (int row = 0; row < height; ++row)
        std::copy_n(&small.pixels[size_t(row) * width * 4], width * 4,
                    &sheet.pixels[(size_t(top - height + row) * sheet.width + x) * 4]);
    write(line, x, top - height);
    ++count;
}

/// Below `y`, as far as there is room.
void Film::write(const std::string& line, int x, int y) {
    static ImFontAtlas letters;
    static const ImFont* font = letters.AddFontDefault();
    uint8_t* ink;
    int inkWidth, inkHeight;
    letters.GetTexDataAsAlpha8(&ink, &inkWidth, &inkHeight);
    const int end = x + width;
    for (const char letter : line) {
        const ImFontGlyph& glyph = *font->FindGlyph(ImWchar(letter));
        if (x + int(glyph.AdvanceX) > end) return;
        const uint8_t* from = ink + int(glyph.V0 * inkHeight) * inkWidth + int(glyph.U0 * inkWidth);
        for (int row = int(glyph.Y0); row < int(glyph.Y1); ++row, from += inkWidth)
            for (int column = 0; column < int(glyph.X1 - glyph.X0); ++column)
                if (from[column])
                    std::fill_n(&sheet.pixels[(size_t(y - 1 - row) * sheet.width + x + int(glyph.X0) + column) * 4],
                                3, 0);
        x += int(glyph.AdvanceX);
    }
}

void Film::endSheet() {
    if (!count) return;
    const int empty = rows - (count + columns - 1) / columns;  // at the bottom, where the pixels begin
    const int unused = sheet.height / rows * empty;
    sheet.height -= unused;
    sheet.pixels.erase(sheet.pixels.begin(), sheet.pixels.begin() + ptrdiff_t(unused) * sheet.width * 4);
    std::filesystem::create_directories(folder);
    int number = 100;  // so that the names are in order
    const auto name = [&] { return folder + "/sheet-" + std::to_string(number) + ".png"; };
    while (std::filesystem::exists(name())) ++number;  // a play that restarts goes on in the same folder
    if (!Files::writePath(name(), sheet.png())) Log::warning(name() + " cannot be written");
    count = 0;
}

}
