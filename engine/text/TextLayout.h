#pragma once
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/Utf.h"

namespace Engine {

/// The language of every text that names none, as in "ja" or "pt-BR". It decides which font is asked first, which
/// forms of shared letters are shown, and details of line breaks.
namespace TextLanguage {
const std::string& current();
void set(std::string_view language);
}

ENUMERATION(VerticalAlignment, Top, Middle, Bottom)

/// All that decides a layout besides the text and its box. Spacings are in hundredths of the letters' size.
struct TextStyle {
    FIELD(Ref<Font>, font);
    FIELD(std::string, language);
    FIELD(float, size, 36);
    FIELD(bool, autoSize, false);  // the largest size that fits the box, between these two
    FIELD(float, smallestSize, 10);
    FIELD(float, largestSize, 72);
    FIELD(bool, bold, false);
    FIELD(bool, italic, false);
    FIELD(bool, underlined, false);
    FIELD(bool, struck, false);
    FIELD(TextAlignment, alignment, TextAlignment::Start);
    FIELD(VerticalAlignment, verticalAlignment, VerticalAlignment::Top);
    FIELD(float, characterSpacing, 0);
    FIELD(float, wordSpacing, 0);
    FIELD(float, lineSpacing, 0);
    FIELD(float, paragraphSpacing, 0);
    FIELD(Vector4, margins, 0, 0, 0, 0);  // left, top, right, bottom
    FIELD(bool, wraps, true);
    // Of the kind of text, not of one:
    bool showsRuby = false;
    bool rightToLeft = false;

    bool operator==(const TextStyle&) const = default;
};

/// A rich text shaped and laid out in a box: lines, glyphs, and where each character is. y points up, and all
/// places are in the box's own space. Revealing a text never changes its layout.
class TextLayout {
public:
    struct Line {
        int start, end;  // characters, with the blanks behind it
        float left, width;
        float ascender, baseline, descender;
    };
    struct Glyph {
        FontFace* face;
        uint32_t id;
        int character;  // it moves and is coloured with
        int end;        // it shows once so many characters do
        int span;       // of the markup
        float x, y, size;
        bool emboldened;
    };
    struct Stroke {  // under or through characters of one line
        int start, end;
        int span;
        float y, thickness;  // of its middle
    };

    /// Does again what has to be done since the last time, often nothing; true when something was.
    bool update(const std::string& source, const TextStyle& style, Rect box);

    int count() const { return markup_.count; }  // characters displayed once all is shown
    const Markup& markup() const { return markup_; }
    const std::vector<Line>& lines() const { return lines_; }
    const std::vector<Glyph>& glyphs() const { return glyphs_; }
    const std::vector<Stroke>& strokes() const { return strokes_; }
    float size() const { return size_; }        // in use
    int shapings() const { return shapings_; }  // another number: another text, or other letters for it
    Rect bounds() const;                        // of all characters that have a width

    /// A character's room on its line, from its descender to its ascender.
    Rect cell(int character) const;
    int lineOf(int character) const { return cells[character].line; }
    bool isBlank(int character) const { return traits[character] & Blank; }
    /// Where the unit that the character belongs to begins and ends: a letter with its marks, a syllable, a pair of
    /// joined letters. It is shown as a whole.
    int unitStart(int character) const;
    int unitEnd(int character) const;

    float preferredWidth() const;  // on as few lines as the text itself asks for
    float heightAt(float width) const;

private:
    enum Trait : uint8_t { Begins = 1, Blank = 2 };
    struct Run {  // of one face, script and direction
        int start, end;
        int faces;  // number in the list
        uint32_t script;
        uint8_t level;
        bool isBold, hasLigatures = false;
        int firstGlyph = 0, lastGlyph = 0;
    };
    struct Shaped {  // in em, in the order of the line
        uint32_t id;
        int character;
        float x, y, advance;
    };
    struct Cell {
        float left, right;
        int line;
    };
    struct Extent {
        float width = 0, height = 0;
        bool hasBrokenWord = false;
    };

    void shape();
    void findLevels();
    void findRuns(int start, int end);
    void shapeRun(Run& run);
    void makeRoomForRubies();
    void measure();
    void findBreaks();
    Extent breakLines(float size, float width, std::vector<Line>* lines) const;
    float widthOf(int start, int end, float size) const;
    float sizeAt(const Markup::Span& span, float size) const {
        return span.size > 0 ? span.size : span.scale * size;
    }
    int trimmedEnd(int start, int end) const;
    void chooseSize();
    void place();
    void placeLine(int number, size_t& firstRun);
    float placeRun(const Run& run, int start, int end, float pen, int line);
    void placeStrokes(int line);
    void placeRuby(const Markup::Ruby& ruby);
    bool readsLeftwards(const Line& line) const;
    FontFace* faceOf(const Run& run) const;

    std::string source;
    std::string language;
    bool startsAtRight = false;
    TextStyle style;
    Rect box{0, 0, -1, -1};
    int shapings_ = 0;

    Markup markup_;
    std::shared_ptr<const FontFaces> faces;
    std::vector<uint8_t> traits;
    std::vector<uint8_t> levels;                      // empty when all runs from left to right
    std::vector<std::pair<int, uint8_t>> paragraphs;  // end and direction
    std::vector<Run> runs;
    std::vector<Shaped> shaped;
    std::vector<float> advances;  // in em
    std::vector<float> leads;     // room before a character that a wide ruby makes; empty without one
    // Widths up to a character: in text sizes, and in units (empty if nothing is).
    std::vector<double> relative, fixed;
    std::vector<Utf::LineBreak> breaks;

    float size_ = 0;
    mutable float knownWidth = -1;                          // the preferred one,
    mutable float knownHeight = -1, knownHeightWidth = -1;  // and the height at some width: layouts ask each frame
    std::vector<Line> lines_;
    std::vector<Glyph> glyphs_;
    std::vector<Stroke> strokes_;
    std::vector<Cell> cells;
};

}
