/*
 * Renders glyphs on demand and packs them into shared square textures, so that a glyph shown again
 * costs one hash lookup. `find` folds face, glyph and form into a key and calls `draw` for a key
 * it has not met; `draw` fits the picture on the last page or opens another. `generation` starts
 * afresh when too many pages have piled up, and a changed number tells callers that the texture
 * pointers and references they hold are dead.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <unordered_map>

#include "engine/frame/Time.h"
#include "engine/picture/Texture.h"

namespace Engine::GlyphAtlas {

namespace {

constexpr int smallSide = 512, largeSide = 2048;  // of the first page and of all others
constexpr size_t usualPages = 2;                  // one more may be added within a frame
constexpr int gap = 1;                            // prevents neighbours from bleeding into each other

struct Shelf {
    int y, height, used;
};
struct Page {
    int side;
    std::unique_ptr<Texture> texture = std::make_unique<Texture>(side, side, TextureFormat::Alpha);
    std::vector<Shelf> shelves;
    int top = gap;

    /// Reserves space and gives its lower corner; false if there is none.
    bool take(int width, int height, int& x, int& y) {
        // A shelf may be up to a quarter and two pixels too tall, which limits the waste: a
        // picture 20 high goes on shelves of 20 to 27.
        auto shelf = std::ranges::find_if(shelves, [&](const Shelf& one) {
            return one.height >= height && one.height <= height + height / 4 + 2 && one.used + width + gap <= side;
        });
        if (shelf == shelves.end()) {
            if (top + height + gap > side || width + 2 * gap > side) return false;
            shelves.push_back({top, height, gap});
            top += height + gap;
            shelf = shelves.end() - 1;
        }
        x = shelf->used;
        y = shelf->y;
        shelf->used += width + gap;
        return true;
    }
};

struct Key {
    const FontFace* face;
    uint64_t look;
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        return (reinterpret_cast<uintptr_t>(key.face) >> 4 ^ key.look) * 0x9E3779B97F4A7C15ull >> 16;
    }
};

std::vector<Page> pages;
std::unordered_map<Key, Picture, KeyHash> pictures;
size_t fullAt = 0;  // so many pages; 0 until it is known how many the frame after a new beginning needs
int64_t frame = 0;
int made = 1;

Picture draw(FontFace& face, uint32_t glyph, const GlyphForm& form) {
    static GlyphImage image;
    if (!face.render(glyph, form, image)) return {};
    int x = 0, y = 0;
    if (pages.empty() || !pages.back().take(image.width, image.height, x, y)) {
        const bool isSmall = pages.empty() && std::max(image.width, image.height) < smallSide / 2;
        pages.push_back({isSmall ? smallSide : largeSide});
        if (!pages.back().take(image.width, image.height, x, y)) return {};
    }
    Texture& texture = *pages.back().texture;
    texture.update(x, y, image.width, image.height, image.pixels.data());
    const auto side = float(pages.back().side);
    const float width = float(image.width), height = float(image.height);
    return {&texture,
            {float(x) / side, (float(y) + height) / side, width / side, -height / side},
            {float(image.left), float(image.top) - height, width, height}};
}

}

float roundedSize(float pixelsPerEm) {
    return std::clamp(std::round(pixelsPerEm / sizeStep) * sizeStep, 2.0f, largest);
}

const Picture& find(FontFace& face, uint32_t glyph, const GlyphForm& form) {
    const auto size = static_cast<uint64_t>(form.pixelsPerEm / sizeStep),
               shift = static_cast<uint64_t>(form.shift / shiftStep);
    // `size` has 16 bits: 12.25 pixels per em becomes 49, and `largest` 1024. The casts truncate,
    // so sizes and shifts must already be rounded to their steps, or different forms would share a
    // picture.
    const Key key{
        &face, uint64_t(glyph) << 32 | size << 16 | shift << 2 | uint64_t(form.bold) << 1 | uint64_t(form.italic)};
    const auto [place, isNew] = pictures.try_emplace(key);
    // Blanks are stored too, so a space is rendered once. The reference stays valid while the map
    // grows, until `end` clears it.
    if (isNew) place->second = draw(face, glyph, form);
    return place->second;
}

int generation() {
    if (frame != Time::frame()) {
        frame = Time::frame();
        FontFace::closeOutlines();
        // If the frame after a new beginning needs three pages, the limit becomes three. With a
        // fixed limit of two they would be dropped and rendered again and again.
        if (fullAt == 0) fullAt = std::max(usualPages, pages.size());
        if (pages.size() > fullAt) end();
    }
    return made;
}

void end() {
    pages.clear();
    pictures.clear();
    fullAt = 0;
    ++made;
}

}
