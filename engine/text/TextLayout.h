#pragma once
#include "engine/text/TextLines.h"

namespace Engine {

/// Lays out rich text in a box: lines, glyphs, and the position of each character. y points up, and all positions
/// are in the box's own space. Revealing a text gradually never changes its layout.
class TextLayout {
public:
    using Line = TextLine;
    struct Glyph {
        FontFace* face;
        uint32_t id;
        int character;  // the character whose look it shares
        int end;        // it is visible once this many characters are
        int span;       // index in the markup
        float x, y, size;
        bool emboldened;
    };
    struct Stroke {  // underlines or strikes out characters of one line
        int start, end;
        int span;
        float y, thickness;  // y is its middle
    };

    /// Updates only what has changed since the last call, often nothing. Returns true if anything was updated.
    bool update(const std::string& source, const TextStyle& style, Rect box);

    int count() const { return text.count(); }  // of all displayed characters, visible yet or not
    const Markup& markup() const { return text.markup(); }
    const std::vector<Line>& lines() const { return lines_; }
    const std::vector<Glyph>& glyphs() const { return glyphs_; }
    const std::vector<Stroke>& strokes() const { return strokes_; }
    float size() const { return size_; }        // the font size in use
    int shapings() const { return shapings_; }  // changes when the text or its glyphs do
    Rect bounds() const;                        // of all characters that have a width

    /// The character's area on its line, from descender to ascender.
    Rect cell(int character) const;
    int lineOf(int character) const { return cells[character].line; }
    bool isBlank(int character) const { return text.isBlank(character); }
    bool isLeftwards(int character) const { return text.isLeftwards(character); }
    /// The range of the unit that contains the character: a letter with its marks, a syllable, or joined letters.
    /// It becomes visible as a whole.
    int unitStart(int character) const { return text.unitStart(character); }
    int unitEnd(int character) const { return text.unitEnd(character); }

    float preferredWidth() const;  // with line breaks only where the text itself has them
    float heightAt(float width) const;

private:
    struct Cell {
        float left, right;
        int line;
    };
    Vector2 room() const;  // in the box, without the margins
    float fittingSize() const;
    void place();
    void placeLine(int number, size_t& firstRun);
    float placeRun(const ShapedText::Run& run, int start, int end, float pen, int line);
    void placeStrokes(const Line& line);
    void placeRuby(const Markup::Ruby& ruby);

    // What it was made from.
    std::string source, language;
    int standardFont = 0;  // see Font::standardID()
    TextStyle style;
    Rect box{0, 0, -1, -1};

    ShapedText text;
    int shapings_ = 0;
    bool startsAtRight = false;
    float size_ = 0;
    std::vector<Line> lines_;
    std::vector<Glyph> glyphs_;
    std::vector<Stroke> strokes_;
    std::vector<Cell> cells;
    mutable float knownWidth = -1;                          // caches of the preferred width
    mutable float knownHeight = -1, knownHeightWidth = -1;  // and height, which layouts request in every frame
};

}
