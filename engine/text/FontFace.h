#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

namespace Engine {

/// A glyph's picture: opacity a byte each, rows from the top down.
struct GlyphImage {
    int width = 0, height = 0;
    int left = 0, top = 0;  // of the first pixel from the pen, y up
    std::vector<uint8_t> pixels;
};

/// How a glyph is to be drawn.
struct GlyphForm {
    float pixelsPerEm = 16;
    float shift = 0;                    // to the right, part of a pixel
    bool bold = false, italic = false;  // made from the upright, regular outline
};

/// One face of one font file. Measures are in em.
class FontFace {
public:
    /// The same object for the same file; none, with one warning, for a missing or broken one.
    static FontFace* open(const std::string& file, int index = 0);
    ~FontFace();

    bool has(char32_t character) const;
    float ascender() const { return ascender_; }
    float descender() const { return descender_; }  // below the baseline, so negative
    int unitsPerEm() const { return unitsPerEm_; }
    hb_font_t* shaper() const { return shaper_; }  // scaled to units per em

    /// False for a glyph without a picture, such as a space.
    bool render(uint32_t glyph, const GlyphForm& form, GlyphImage& image);
    /// Of all faces. One with many letters takes a megabyte for them, and a fifth of a millisecond to open them
    /// again.
    static void closeOutlines();

private:
    FontFace() = default;
    struct Outlines;
    void openOutlines();

    hb_font_t* shaper_ = nullptr;
    int unitsPerEm_ = 1000;
    float ascender_ = 1, descender_ = 0;
    std::string name;
    std::unique_ptr<Outlines> outlines;
};

}
