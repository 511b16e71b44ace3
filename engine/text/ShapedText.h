#pragma once
#include <span>

#include "engine/text/TextStyle.h"
#include "engine/text/Utf.h"

namespace Engine {

/// The letters of a text in their fonts: all that is the same for every font size and box. Lengths are in em.
class ShapedText {
public:
    // Ruby readings are smaller than their base, and stand this far above the baseline, in em of the base.
    static constexpr float rubyScale = 0.5f, rubyRise = 0.95f;

    struct Run {  // characters with the same face, script and direction
        int start, end;
        const FontFaces::Cut* cut;
        uint32_t script;
        uint8_t level;  // odd ones run from right to left
        bool hasLigatures = false;
        int firstGlyph = 0, lastGlyph = 0;
    };
    struct Glyph {
        uint32_t id;
        int character;
        float x, y, advance;
    };

    void shape(const std::string& source, const TextStyle& style, const std::string& language);

    const Markup& markup() const { return markup_; }
    int count() const { return markup_.count; }
    float ascender() const { return faces->ascender(); }
    float descender() const { return faces->descender(); }
    const std::vector<Run>& runs() const { return runs_; }  // those of ruby readings come last
    std::span<const Glyph> glyphs(const Run& run) const {   // from left to right
        return std::span(glyphs_).subspan(run.firstGlyph, run.lastGlyph - run.firstGlyph);
    }
    const std::vector<Utf::LineBreak>& breaks() const { return breaks_; }

    float advance(int character) const { return advances[character]; }
    float lead(int character) const { return leads.empty() ? 0 : leads[character]; }  // extra space before it
    float widthOf(int start, int end, float size) const;                              // in a font of this size
    bool isBlank(int character) const { return traits[character] & Blank; }
    int trimmedEnd(int start, int end) const;  // without the blanks at the end
    // See TextLayout.
    int unitStart(int character) const;
    int unitEnd(int character) const;

    bool hasLeftwards() const { return !levels.empty(); }
    bool isLeftwards(int character) const { return hasLeftwards() && levels[character] & 1; }
    bool readsLeftwards(int character) const;  // the paragraph around it

private:
    enum Trait : uint8_t { Begins = 1, Blank = 2 };  // Begins: a unit

    void findLevels(bool startsAtRight);
    void findRuns(int start, int end, bool isAllBold);
    void shapeRun(Run& run, const std::string& language);
    void makeRoomForRubies();
    void addSpacing(float betweenAll, float betweenWords);
    void measure();
    void findBreaks(const std::string& language);

    Markup markup_;
    std::shared_ptr<const FontFaces> faces;
    std::vector<Run> runs_;
    std::vector<Glyph> glyphs_;
    std::vector<Utf::LineBreak> breaks_;
    std::vector<uint8_t> levels;                      // bidi levels; empty if all text runs from left to right
    std::vector<std::pair<int, uint8_t>> paragraphs;  // end and level; only if there are levels
    // Of each character:
    std::vector<uint8_t> traits;
    std::vector<float> advances, leads;  // leads are empty if no ruby is wider than its base
    // Summed widths up to each character: one part scales with the font size, the other (empty if unused) is fixed.
    std::vector<double> relative, fixed;
};

}
