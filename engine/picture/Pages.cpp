#include "engine/picture/Pages.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <cstring>
#include <vector>

namespace Engine::Pages {

namespace {

constexpr int smallSide = 512, largeSide = 1024;
constexpr size_t smallPages = 8;  // most scenes need no more, and few exceed it by much

/// A row of pictures with about the same height; `gaps` is the free space in it.
struct Shelf {
    int y, height;
    struct Gap {
        int x, width;
    };
    std::vector<Gap> gaps;
};

/// A page consists entirely of shelves. Free space is an empty shelf, from which new ones are cut at the height
/// they need.
struct Page {
    unsigned texture;
    int side;
    std::vector<Shelf> shelves{{0, side, {{0, side}}}};

    bool isEmpty(const Shelf& shelf) const { return shelf.gaps.size() == 1 && shelf.gaps[0].width == side; }
};

std::vector<Page> pages;
std::vector<Spot> spots;
std::vector<int> freeSlots;

bool place(Page& page, int width, int height, int& x, int& y) {
    Shelf* chosen = nullptr;
    for (Shelf& shelf : page.shelves) {
        // On a much higher shelf, the space above the picture would be wasted.
        const int highest = page.isEmpty(shelf) ? page.side : height + height / 2 + 8;
        if (shelf.height < height || shelf.height > highest) continue;
        if (std::ranges::none_of(shelf.gaps, [&](const Shelf::Gap& gap) { return gap.width >= width; })) continue;
        const auto rank = [&](const Shelf& one) { return std::pair(page.isEmpty(one), one.height); };
        if (!chosen || rank(shelf) < rank(*chosen)) chosen = &shelf;
    }
    if (!chosen) return false;
    const int needed = (height + 7) / 8 * 8;
    if (page.isEmpty(*chosen) && chosen->height > needed) {
        const auto at = page.shelves.begin() + (chosen - page.shelves.data());
        Shelf rest{at->y + needed, at->height - needed, at->gaps};
        at->height = needed;
        chosen = &*page.shelves.insert(at + 1, std::move(rest)) - 1;
    }
    Shelf::Gap& gap =
        *std::ranges::find_if(chosen->gaps, [&](const Shelf::Gap& one) { return one.width >= width; });
    x = gap.x;
    y = chosen->y;
    gap.x += width;
    gap.width -= width;
    return true;
}

void giveBack(Page& page, int x, int y, int width) {
    const auto shelf = std::ranges::find(page.shelves, y, &Shelf::y);
    Shelf::Gap joined{x, width};
    std::erase_if(shelf->gaps, [&](const Shelf::Gap& gap) {
        const bool before = gap.x + gap.width == joined.x, after = joined.x + joined.width == gap.x;
        if (before) joined.x = gap.x;
        if (before || after) joined.width += gap.width;
        return before || after || gap.width == 0;
    });
    shelf->gaps.push_back(joined);
    if (!page.isEmpty(*shelf)) return;
    auto first = shelf, last = shelf;
    if (first != page.shelves.begin() && page.isEmpty(*(first - 1))) --first;
    if (last + 1 != page.shelves.end() && page.isEmpty(*(last + 1))) ++last;
    first->height = last->y + last->height - first->y;
    page.shelves.erase(first + 1, last + 1);
}

/// Repeats the edge pixels around the picture, so that filtering never reaches a neighbour.
std::vector<uint8_t> widened(int width, int height, const uint8_t* pixels) {
    const size_t row = size_t(width + 2) * 4;
    std::vector<uint8_t> wide(row * (height + 2));
    for (int y = 0; y < height + 2; ++y) {
        const uint8_t* from = pixels + size_t(std::clamp(y - 1, 0, height - 1)) * width * 4;
        uint8_t* to = wide.data() + y * row;
        std::memcpy(to, from, 4);
        std::memcpy(to + 4, from, size_t(width) * 4);
        std::memcpy(to + row - 4, from + size_t(width - 1) * 4, 4);
    }
    return wide;
}

}

int add(int width, int height) {
    int x = 0, y = 0;
    size_t at = 0;
    while (at < pages.size() && !place(pages[at], width + 2, height + 2, x, y)) ++at;
    if (at == pages.size()) {
        Page page{.side = pages.size() < smallPages ? smallSide : largeSide};
        glGenTextures(1, &page.texture);
        glBindTexture(GL_TEXTURE_2D, page.texture);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, page.side, page.side);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        place(page, width + 2, height + 2, x, y);
        pages.push_back(std::move(page));
    }
    const Spot spot{pages[at].texture, pages[at].side, x + 1, y + 1, width, height};
    if (freeSlots.empty()) {
        spots.push_back(spot);
        return static_cast<int>(spots.size()) - 1;
    }
    const int slot = freeSlots.back();
    freeSlots.pop_back();
    spots[slot] = spot;
    return slot;
}

void write(int slot, const uint8_t* pixels) {
    const Spot& to = spots[slot];
    const auto wide = widened(to.width, to.height, pixels);
    glBindTexture(GL_TEXTURE_2D, to.texture);
    glTexSubImage2D(GL_TEXTURE_2D, 0, to.x - 1, to.y - 1, to.width + 2, to.height + 2, GL_RGBA, GL_UNSIGNED_BYTE,
                    wide.data());
}

void remove(int slot) {
    if (size_t(slot) >= spots.size()) return;  // the device was closed before this texture was destroyed
    const Spot& spot = spots[slot];
    giveBack(*std::ranges::find(pages, spot.texture, &Page::texture), spot.x - 1, spot.y - 1, spot.width + 2);
    freeSlots.push_back(slot);
}

void dropEmpty() {
    std::erase_if(pages, [](const Page& page) {
        const bool isEmpty = page.shelves.size() == 1 && page.isEmpty(page.shelves[0]);
        if (isEmpty) glDeleteTextures(1, &page.texture);
        return isEmpty;
    });
}

const Spot& spot(int slot) {
    return spots[slot];
}

void end() {
    for (const Page& page : pages) glDeleteTextures(1, &page.texture);
    pages.clear();
    spots.clear();
    freeSlots.clear();
}

}
