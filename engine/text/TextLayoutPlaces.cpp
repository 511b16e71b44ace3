// Puts shaped text into its place: breaks it into lines and positions their glyphs.
#include <unicode/ubidi.h>

#include <algorithm>
#include <cmath>

#include "engine/text/TextLayout.h"

namespace Engine {

namespace {

// Adding margins to a width and subtracting them again can round to slightly less than the line
// needs. Without this slack, such a line would wrap.
constexpr float tolerance = 0.01f;  // a text must fit into its own preferred size

}

// ---- Lines: once per font size and width

float TextLayout::widthOf(int start, int end, float size) const {
    // Both vectors hold running sums, so a range of any length costs only a subtraction. Sums of
    // 1.5 and 3.5 em at size 20 give 40, and fixed sums of 2 and 6 add 4. The sums are subtracted
    // as doubles, since in a long text a float would lose precision in the small difference.
    double width = (relative[end] - relative[start]) * size;
    if (!fixed.empty()) width += fixed[end] - fixed[start];
    return static_cast<float>(width);
}

// Returns start if the whole range is blank, so a line of blanks has a width of 0.
int TextLayout::trimmedEnd(int start, int end) const {
    while (end > start && traits[end - 1] & Blank) --end;
    return end;
}

/// Stacks the lines of a text from top to bottom.
class TextLayout::LineStack {
public:
    // Lines must be added in the order of the text, because the searches for spans and rubies only
    // move forwards. Without a vector for the lines, just the extent is found, so sizes can be
    // tried without touching the layout.
    LineStack(const TextLayout& text, float size, std::vector<Line>* lines)
        : text(text), size(size), lines(lines) {}

    // top begins at 0 and sinks with each line, so the stored heights are relative until place()
    // shifts them. The left edge stays 0 until placeLine() aligns the line.
    void add(int start, int end, bool endsParagraph) {
        const float largest = largestSize(start, end);
        const float ascender = text.faces->ascender() * largest, descender = text.faces->descender() * largest;
        float above = ascender;
        // Makes room for a reading above the letters. With an ascender of 0.9, a descender of -0.2
        // and size 20, a first line needs 1.4 * 20 = 28 instead of 18. A later line needs 1.5 * 20
        // - 4 = 26, since its reading may reach into the strip for descenders above it.
        if (hasRuby(start, end))
            above = std::max(above, isFirst ? rubyTop * largest : rubyRoom * largest + descender);
        const float baseline = top - above, width = text.widthOf(start, text.trimmedEnd(start, end), size);
        if (lines) lines->push_back({start, end, 0, width, baseline + ascender, baseline, baseline + descender});
        extent.width = std::max(extent.width, width);
        // Measured before the spacing is subtracted, so spacing behind the last line doesn't
        // count.
        extent.height = -(baseline + descender);
        // Spacing is a percentage of the text's own size, not of the largest letters on the line:
        // 50 at size 20 adds 10.
        top = baseline + descender - text.style.lineSpacing / 100 * size;
        if (endsParagraph) top -= text.style.paragraphSpacing / 100 * size;
        isFirst = false;
    }

    Extent extent;

private:
    static constexpr float rubyTop = rubyRise + rubyScale * 0.9f;
    static constexpr float rubyRoom = rubyTop + 0.1f;  // it must not touch the line above

    float largestSize(int start, int end) {
        const auto& spans = text.markup_.spans;
        while (span + 1 < spans.size() && spans[span + 1].start <= start) ++span;
        float largest = 0;
        // The span at the start counts even if the line is empty, so that an empty last line still
        // has a height.
        for (size_t s = span; s < spans.size() && (s == span || spans[s].start < end); ++s)
            largest = std::max(largest, text.sizeAt(spans[s], size));
        return largest;
    }
    // A ruby whose base crosses a line break makes room on both lines, as it is only passed once
    // it ends at or before a line's start.
    bool hasRuby(int start, int end) {
        const auto& rubies = text.markup_.rubies;
        while (ruby < rubies.size() && rubies[ruby].end <= start) ++ruby;
        return ruby < rubies.size() && rubies[ruby].start < end;
    }

    const TextLayout& text;
    const float size;
    std::vector<Line>* lines;  // null if only the extent is needed
    size_t span = 0, ruby = 0;
    float top = 0;
    bool isFirst = true;
};

// Fills each line with as much as fits, going through the possible breaks once. A line is only
// added when a later break turns out not to fit, or when a paragraph ends.
TextLayout::Extent TextLayout::breakLines(float size, float width, std::vector<Line>* lines) const {
    if (lines) lines->clear();
    if (!markup_.count) return {};
    // A width of 0 or less means no limit, which preferredWidth() relies on.
    const auto fits = [&](int start, int end) {
        return !style.wraps || width <= 0 || widthOf(start, end, size) <= width + tolerance;
    };
    LineStack stack(*this, size, lines);
    int start = 0;
    int fitting = 0, fittingInPhrase = 0;  // the last places where this line can end
    bool endsParagraph = false;
    for (const Utf::LineBreak& next : breaks) {
        // Blanks before the break are left out of the measurement, so they never push a word onto
        // the next line.
        const int visible = trimmedEnd(start, next.position);
        // Repeats because the rest behind a cut can still be too long for one line.
        while (!fits(start, std::max(start, visible))) {
            // A break between phrases wins over a later one within a phrase. With letters of width
            // 1, a line width of 10 and breaks at 4, at 8 (in a phrase) and at 12, the line ends
            // at 4, not at 8.
            int cut = fitting > start ? fitting : fittingInPhrase;
            if (cut <= start) {  // a word that is longer than a line ends between its letters
                // Takes at least one unit, however narrow the line, so that the loop makes
                // progress. A word of 25 letters of width 1 in a width of 10 is cut at 10 and 20,
                // and its last 5 letters stay open for what follows.
                cut = unitEnd(start);
                while (cut < visible && fits(start, unitEnd(cut))) cut = unitEnd(cut);
                // A single unit wider than the line can't be split, so it stays and sticks out.
                if (cut >= visible) break;
                stack.extent.hasBrokenWord = true;
            }
            stack.add(start, cut, false);
            start = cut;
        }
        (next.inPhrase ? fittingInPhrase : fitting) = next.position;
        endsParagraph = next.mandatory;
        if (endsParagraph) {
            stack.add(start, next.position, true);
            start = next.position;
        }
    }
    // Adds what is left after the last paragraph. A text that ends with a mandatory break gets one
    // more, empty line.
    if (start < markup_.count || endsParagraph) stack.add(start, markup_.count, false);
    return stack.extent;
}

// The first character counts as the start of a unit even without the trait.
int TextLayout::unitStart(int character) const {
    while (character > 0 && !(traits[character] & Begins)) --character;
    return character;
}

int TextLayout::unitEnd(int character) const {
    // Moves on before testing, so the result is always behind the character, even if that one
    // begins a unit itself. breakLines() needs this to get ahead.
    do ++character;
    while (character < markup_.count && !(traits[character] & Begins));
    return character;
}

float TextLayout::preferredWidth() const {
    if (knownWidth < 0) knownWidth = breakLines(size_, 0, nullptr).width + style.margins.x + style.margins.z;
    return knownWidth;
}

float TextLayout::heightAt(float width) const {
    // Remembers one width only. A width no larger than the margins becomes 0, which breakLines()
    // takes as no limit.
    if (knownHeight < 0 || width != knownHeightWidth) {
        knownHeightWidth = width;
        knownHeight = breakLines(size_, std::max(0.0f, width - style.margins.x - style.margins.z), nullptr).height +
                      style.margins.y + style.margins.w;
    }
    return knownHeight;
}

void TextLayout::chooseSize() {
    size_ = style.size;
    if (!style.autoSize) return;
    const float width = std::max(0.0f, box.width - style.margins.x - style.margins.z);
    const float height = box.height - style.margins.y - style.margins.w;
    const auto fits = [&](float size) {
        const Extent extent = breakLines(size, width, nullptr);
        return !extent.hasBrokenWord && extent.width <= width + tolerance && extent.height <= height + tolerance;
    };
    // Halves the range until it is at most 0.1 wide, keeping low at a size that fits or at the
    // untested smallest one. From 10 to 42 that takes nine steps. If the largest size fits,
    // setting low to it ends the search at once.
    float low = std::min(style.smallestSize, style.largestSize), high = style.largestSize;
    if (fits(high)) low = high;
    while (high - low > 0.1f) (fits((low + high) / 2) ? low : high) = (low + high) / 2;
    size_ = low;
}

// ---- Positions: once per box

bool TextLayout::readsLeftwards(const Line& line) const {
    // Takes the first paragraph that ends behind the line's start, which relies on their being in
    // the order of the text. An empty line at the very end is in none of them and follows the
    // style.
    for (const auto& [end, level] : paragraphs)
        if (line.start < end) return level & 1;
    return style.rightToLeft;
}

void TextLayout::place() {
    glyphs_.clear();
    strokes_.clear();
    cells.resize(markup_.count);
    if (lines_.empty()) return;

    // The last descender is negative, so adding it subtracts the height of the text. A text taller
    // than its room gives a negative value and moves up with Middle or Bottom.
    const float free = box.height - style.margins.y - style.margins.w + lines_.back().descender;
    float top = box.y + box.height - style.margins.y;
    if (style.verticalAlignment == VerticalAlignment::Middle) top -= free / 2;
    if (style.verticalAlignment == VerticalAlignment::Bottom) top -= free;
    const bool hasStrokes =
        style.underlined || style.struck || std::ranges::any_of(markup_.spans, [](const Markup::Span& span) {
            return span.isUnderlined || span.isStruck;
        });
    // Kept from line to line, so that the runs are searched through only once for the whole text.
    size_t firstRun = 0;
    for (int number = 0; number < static_cast<int>(lines_.size()); ++number) {
        Line& line = lines_[number];
        line.ascender += top;
        line.baseline += top;
        line.descender += top;
        placeLine(number, firstRun);
        if (hasStrokes) placeStrokes(number);
    }
    for (const Markup::Ruby& ruby : markup_.rubies) placeRuby(ruby);
}

void TextLayout::placeLine(int number, size_t& firstRun) {
    Line& line = lines_[number];
    const int chosen = markup_.spanAt(line.start).alignment;
    TextAlignment alignment = chosen < 0 ? style.alignment : static_cast<TextAlignment>(chosen);
    if (alignment == TextAlignment::Start) alignment = startsAtRight ? TextAlignment::Right : TextAlignment::Left;
    const float free = box.width - style.margins.x - style.margins.z - line.width;
    line.left = box.x + style.margins.x;
    if (alignment == TextAlignment::Centre) line.left += free / 2;
    if (alignment == TextAlignment::Right) line.left += free;

    const int visible = trimmedEnd(line.start, line.end);
    // The paragraphs are only known if there are levels; otherwise all text runs from left to
    // right.
    const bool isLeftwards = !levels.empty() && readsLeftwards(line);
    float end = isLeftwards ? line.left : line.left + line.width;
    // Gives each character a cell, even if no glyph will replace it. Blanks at the end of a
    // leftwards line go on to the left: from an edge at 20, two of width 4 get 16 to 20 and 12 to
    // 16.
    for (int i = line.start; i < line.end; ++i) {
        const float width = i < visible ? 0 : widthOf(i, i + 1, size_);  // blanks go on behind the end
        cells[i] = isLeftwards ? Cell{end - width, end, number} : Cell{end, end + width, number};
        end += isLeftwards ? -width : width;
    }

    while (firstRun < runs.size() && runs[firstRun].end <= line.start) ++firstRun;
    size_t lastRun = firstRun;
    while (lastRun < runs.size() && runs[lastRun].start < visible) ++lastRun;
    float pen = line.left;
    const auto place = [&](const Run& run) {
        pen = placeRun(run, std::max(run.start, line.start), std::min(run.end, visible), pen, number);
    };
    // Without levels, the order of the text is already the order on the line.
    if (levels.empty()) {
        for (size_t i = firstRun; i < lastRun; ++i) place(runs[i]);
        return;
    }
    // These keep their memory between calls, so they must be cleared or resized before each use.
    static std::vector<UBiDiLevel> directions;
    static std::vector<int32_t> order;
    directions.clear();
    for (size_t i = firstRun; i < lastRun; ++i) directions.push_back(runs[i].level);
    order.resize(directions.size());
    ubidi_reorderVisual(directions.data(), static_cast<int>(directions.size()), order.data());
    for (const int32_t next : order) place(runs[firstRun + next]);
}

float TextLayout::placeRun(const Run& run, int start, int end, float pen, int line) {
    auto first = shaped.begin() + run.firstGlyph, last = shaped.begin() + run.lastGlyph;
    // A run that lies wholly on this line needs no search. Otherwise its glyphs here are one
    // unbroken stretch, since characters only rise or only fall along a run.
    if (start != run.start || end != run.end) {
        const auto isInside = [&](const Shaped& glyph) {
            return glyph.character >= start && glyph.character < end;
        };
        first = std::find_if(first, last, isInside);
        last = std::find_if_not(first, last, isInside);
    }
    const auto& spans = markup_.spans;
    const float baseline = lines_[line].baseline;
    FontFace* const face = faceOf(run);
    // Bold is imitated only if the run asks for it and its faces have no bold one.
    const bool emboldened = run.isBold && !faces->list()[run.faces].bold;
    size_t span = &markup_.spanAt(start) - spans.data();
    while (first != last) {
        const int character = first->character;
        while (spans[span].start > character) --span;
        while (span + 1 < spans.size() && spans[span + 1].start <= character) ++span;
        const float size = sizeAt(spans[span], size_);
        const float width = advances[character] * size;
        const int unitEnd = this->unitEnd(character);
        // The whole unit gets the same cell, so asking for any of its characters gives the full
        // area.
        for (int i = character; i < unitEnd; ++i) cells[i] = {pen, pen + width, line};
        const bool isBlank = traits[character] & Blank;
        // The lead moves the glyphs within their cell; the pen still advances by the width alone.
        float x = pen + (leads.empty() ? 0 : leads[character] * size);
        for (; first != last && first->character == character; ++first) {
            if (!isBlank)
                glyphs_.push_back({face, first->id, character, unitEnd, static_cast<int>(span), x + first->x * size,
                                   baseline + (first->y + spans[span].rise) * size, size, emboldened});
            x += first->advance * size;
        }
        pen += width;
    }
    return pen;
}

void TextLayout::placeStrokes(int number) {
    const Line& line = lines_[number];
    const int visible = trimmedEnd(line.start, line.end);
    const auto& spans = markup_.spans;
    for (size_t s = 0; s < spans.size() && spans[s].start < visible; ++s) {
        const int start = std::max(spans[s].start, line.start);
        const int end = s + 1 < spans.size() ? std::min(spans[s + 1].start, visible) : visible;
        // Skips spans that end before this line, as well as empty ones.
        if (end <= start) continue;
        const float size = sizeAt(spans[s], size_), thickness = size * 0.06f;
        const float baseline = line.baseline + spans[s].rise * size;
        const auto add = [&](float rise) {
            strokes_.push_back({start, end, static_cast<int>(s), baseline + rise * size, thickness});
        };
        // Heights are in em around the span's raised baseline. At size 50 an underline is 3 thick
        // with its middle 6 below it, and a strike is 15 above.
        if (style.underlined || spans[s].isUnderlined) add(-0.12f);
        if (style.struck || spans[s].isStruck) add(0.3f);
    }
}

void TextLayout::placeRuby(const Markup::Ruby& ruby) {
    const int line = cells[ruby.start].line;
    float left = cells[ruby.start].left, right = cells[ruby.start].right;
    for (int i = ruby.start; i < ruby.end && cells[i].line == line; ++i) {
        left = std::min(left, cells[i].left);
        right = std::max(right, cells[i].right);
    }
    const size_t span = &markup_.spanAt(ruby.start) - markup_.spans.data();
    const float baseSize = sizeAt(markup_.spans[span], size_), size = baseSize * rubyScale;
    float width = 0;
    for (int i = ruby.readingStart; i < ruby.readingEnd; ++i) width += advances[i] * size;
    // Centres the reading over its base. Over 0 to 40, a reading of width 30 starts at 5; one of
    // width 50 starts at -5 and sticks out equally on both sides.
    float pen = (left + right - width) / 2;
    const float baseline = lines_[line].baseline + (markup_.spans[span].rise + rubyRise) * baseSize;

    // The reading appears and moves with the last letter of its base.
    const int character = unitStart(ruby.end - 1), end = unitEnd(character);
    auto run = std::ranges::lower_bound(runs, ruby.readingStart, {}, &Run::start);
    for (; run != runs.end() && run->start < ruby.readingEnd; ++run) {
        for (int i = run->firstGlyph; i < run->lastGlyph; ++i) {
            glyphs_.push_back({faceOf(*run), shaped[i].id, character, end, static_cast<int>(span),
                               pen + shaped[i].x * size, baseline + shaped[i].y * size, size,
                               run->isBold && !faces->list()[run->faces].bold});
            pen += shaped[i].advance * size;
        }
    }
}

Rect TextLayout::cell(int character) const {
    const Cell& cell = cells[character];
    const Markup::Span& span = markup_.spanAt(character);
    const float size = sizeAt(span, size_);
    // y points up, so the rectangle starts at the descender. With a baseline at 100, size 20, an
    // ascender of 0.9 and a descender of -0.2, it starts at 96 and is 22 high.
    const float bottom = lines_[cell.line].baseline + (faces->descender() + span.rise) * size;
    return {cell.left, bottom, cell.right - cell.left, (faces->ascender() - faces->descender()) * size};
}

Rect TextLayout::bounds() const {
    // Starting with crossed infinite limits lets the first visible character set all four sides.
    // If there is none, they stay crossed, which the last line checks.
    Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (int i = 0; i < count(); ++i) {
        if (isBlank(i)) continue;
        const Rect room = cell(i);
        low = glm::min(low, Vector2(room.x, room.y));
        high = glm::max(high, Vector2(room.x + room.width, room.y + room.height));
    }
    return low.x > high.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

}
