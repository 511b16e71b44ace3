#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

namespace Engine {

/// The picture of a glyph: one byte of opacity per pixel, rows from top to bottom.
struct GlyphImage {
    int width = 0, height = 0;
    int left = 0, top = 0;  // of the first pixel relative to the pen, y up
    std::vector<uint8_t> pixels;
};

/// How to draw a glyph.
struct GlyphForm {
    float pixelsPerEm = 16;
    float shift = 0;                    // to the right, in fractions of a pixel
    bool bold = false, italic = false;  // synthesised from the regular outline
};

/// One face of a font file. Sizes are in em.
class FontFace {
public:
    /// Returns the same object for the same file; null, with one warning, if the file is missing or broken.
    static FontFace* open(const std::string& file, int index = 0);
    ~FontFace();

    bool has(char32_t character) const;
    float ascender() const { return ascender_; }
    float descender() const { return descender_; }  // below the baseline, so negative
    int unitsPerEm() const { return unitsPerEm_; }
    hb_font_t* shaper() const { return shaper_; }  // scaled to units per em

    /// False for a glyph without a picture, such as a space.
    bool render(uint32_t glyph, const GlyphForm& form, GlyphImage& image);
    /// Frees the outlines of all faces: about a megabyte for one with many characters, which takes 0.2 ms to open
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
