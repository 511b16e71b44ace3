#pragma once
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/Utf.h"

namespace Engine {

/// The default language of texts, such as "ja" or "pt-BR". It decides which font is preferred, which regional forms
/// of characters are used, and details of line breaking.
namespace TextLanguage {
constexpr std::string_view standard = "ja";  // until the game chooses one
const std::string& current();
void set(std::string_view language);
}

ENUMERATION(VerticalAlignment, Top, Middle, Bottom)

/// Everything that affects the layout besides the text and its box. Spacings are in hundredths of the font size.
struct TextStyle {
    FIELD(Ref<Font>, font);        // null for the standard one
    FIELD(std::string, language);  // "" for TextLanguage::current()
    FIELD(float, size, 36);
    FIELD(bool, autoSize, false);  // picks the largest size between these two that fits the box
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
    // Set by code, not by authors:
    bool showsRuby = false;
    bool rightToLeft = false;
    bool isPlain = false;  // what players have written: tags are shown as they are

    bool operator==(const TextStyle&) const = default;
};

/// Lays out rich text in a box: lines, glyphs, and the position of each character. y points up, and all positions
/// are in the box's own space. Revealing a text gradually never changes its layout.
class TextLayout {
public:
    struct Line {
        int start, end;  // characters, including trailing blanks
        float left, width;
        float ascender, baseline, descender;
    };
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

    int count() const { return markup_.count; }  // of all displayed characters, visible yet or not
    const Markup& markup() const { return markup_; }
    const std::vector<Line>& lines() const { return lines_; }
    const std::vector<Glyph>& glyphs() const { return glyphs_; }
    const std::vector<Stroke>& strokes() const { return strokes_; }
    float size() const { return size_; }        // the font size in use
    int shapings() const { return shapings_; }  // changes when the text or its glyphs do
    Rect bounds() const;                        // of all characters that have a width

    /// The character's area on its line, from descender to ascender.
    Rect cell(int character) const;
    int lineOf(int character) const { return cells[character].line; }
    bool isBlank(int character) const { return traits[character] & Blank; }
    bool isLeftwards(int character) const { return !levels.empty() && levels[character] & 1; }
    /// The range of the unit that contains the character: a letter with its marks, a syllable, or joined letters.
    /// It becomes visible as a whole.
    int unitStart(int character) const;
    int unitEnd(int character) const;

    float preferredWidth() const;  // with line breaks only where the text itself has them
    float heightAt(float width) const;

private:
    static constexpr float rubyScale = 0.5f;  // relative to its base
    static constexpr float rubyRise = 0.95f;  // above the baseline, in em of the base
    enum Trait : uint8_t { Begins = 1, Blank = 2 };
    struct Run {  // characters with the same face, script and direction
        int start, end;
        int faces;  // index in the list of faces
        uint32_t script;
        uint8_t level;
        bool isBold, hasLigatures = false;
        int firstGlyph = 0, lastGlyph = 0;
    };
    struct Shaped {  // in em, in visual order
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
    class LineStack;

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
    int standardFont = 0;  // see Font::standardID()
    bool startsAtRight = false;
    TextStyle style;
    Rect box{0, 0, -1, -1};
    int shapings_ = 0;

    Markup markup_;
    std::shared_ptr<const FontFaces> faces;
    std::vector<uint8_t> traits;
    std::vector<uint8_t> levels;                      // bidi levels; empty if all text runs from left to right
    std::vector<std::pair<int, uint8_t>> paragraphs;  // end and direction
    std::vector<Run> runs;
    std::vector<Shaped> shaped;
    std::vector<float> advances;  // in em
    std::vector<float> leads;     // extra space before characters with wide ruby; empty if there is none
    // Summed widths up to each character: one part scales with the font size, the other (empty if unused) is fixed.
    std::vector<double> relative, fixed;
    std::vector<Utf::LineBreak> breaks;

    float size_ = 0;
    mutable float knownWidth = -1;                          // caches of the preferred width
    mutable float knownHeight = -1, knownHeightWidth = -1;  // and height, which layouts request in every frame
    std::vector<Line> lines_;
    std::vector<Glyph> glyphs_;
    std::vector<Stroke> strokes_;
    std::vector<Cell> cells;
};

}
