/*
 * Turns a rich text and a box into placed glyphs, strokes and character cells, and shapes the text
 * anew only if its content or a shaping option has changed. update() shapes, picks a font size,
 * breaks lines at that size and then places them, each step reading what the one before has
 * stored. Lines arrive measured from a top of 0, with y pointing up. place() shifts them into the
 * box, and placeLine() and placeRun() fill the cells that rubies, cell() and bounds() read later.
 * Preferred sizes are measured on request and cached until the next update.
 */
#include "engine/text/TextLayout.h"

#include <unicode/ubidi.h>
#include <unicode/uloc.h>

#include <algorithm>
#include <cmath>

namespace Engine {

bool TextLayout::update(const std::string& newSource, const TextStyle& newStyle, Rect newBox) {
    const std::string& newLanguage = newStyle.language.empty() ? TextLanguage::current() : newStyle.language;
    // shapings_ is 0 before the first call, so that call does the full work even for an empty
    // text. A new ID of the standard font also counts as a new text and leads to new shaping.
    const bool isSameText =
        shapings_ && newSource == source && newLanguage == language && Font::standardID() == standardFont;
    if (isSameText && newBox == box && newStyle == style) return false;

    // The style fields that need new shaping when they change. Others, such as margins or
    // alignment, only lead to new lines and positions. The comparison must come before style is
    // overwritten below.
    const auto shapingOf = [](const TextStyle& s) {
        return std::tuple(s.font.get(), s.bold, s.characterSpacing, s.wordSpacing, s.showsRuby, s.rightToLeft,
                          s.isPlain);
    };
    const bool needsShaping = !isSameText || shapingOf(newStyle) != shapingOf(style);
    if (newSource != source) source = newSource;
    language = newLanguage;
    standardFont = Font::standardID();
    style = newStyle;
    box = newBox;
    if (needsShaping) {
        ++shapings_;
        text.shape(source, style, language);
        startsAtRight = style.rightToLeft || uloc_isRightToLeft(language.c_str());
    }
    // Both caches depend on the text, the style and the size, so a negative value marks them as
    // unknown again.
    knownWidth = knownHeight = -1;
    size_ = style.autoSize ? fittingSize() : style.size;
    breakLines(text, style, size_, room().x, &lines_);
    place();
    return true;
}

// ---- Sizes

Vector2 TextLayout::room() const {
    return {box.width - style.margins.x - style.margins.z, box.height - style.margins.y - style.margins.w};
}

/// The largest that lets the text fit, or else the smallest.
float TextLayout::fittingSize() const {
    constexpr float tolerance = 0.01f;  // a text must fit into its own preferred size
    const Vector2 most(std::max(0.0f, room().x) + tolerance, room().y + tolerance);
    // A size that splits a word counts as too large, even if the broken lines would fit into the
    // box.
    const auto fits = [&](float size) {
        const TextExtent extent = breakLines(text, style, size, std::max(0.0f, room().x));
        return !extent.hasBrokenWord && extent.width <= most.x && extent.height <= most.y;
    };
    // If the style's smallest size is above its largest, both ends become the largest.
    float low = std::min(style.smallestSize, style.largestSize), high = style.largestSize;
    if (fits(high)) return high;
    // low only moves to sizes that fit. Between 10 and 42 the first try is 26, and twelve halvings
    // leave a gap of 32 / 4096, less than 0.01. If no try fits, low is still the smallest size,
    // which is returned untested.
    for (int halvings = 0; halvings < 12; ++halvings)  // exact enough in any unit
        (fits((low + high) / 2) ? low : high) = (low + high) / 2;
    return low;
}

float TextLayout::preferredWidth() const {
    if (knownWidth < 0) knownWidth = breakLines(text, style, size_, 0).width + style.margins.x + style.margins.z;
    return knownWidth;
}

float TextLayout::heightAt(float width) const {
    // Only the latest width is remembered, so asking for two widths in turn breaks the lines each
    // time.
    if (knownHeight < 0 || width != knownHeightWidth) {
        knownHeightWidth = width;
        knownHeight =
            breakLines(text, style, size_, std::max(0.0f, width - style.margins.x - style.margins.z)).height +
            style.margins.y + style.margins.w;
    }
    return knownHeight;
}

// ---- Positions

void TextLayout::place() {
    glyphs_.clear();
    strokes_.clear();
    cells.resize(count());
    if (lines_.empty()) return;

    // The last descender is below 0 by the height of the text, so this is the room left over. With
    // a room of 100 and a descender at -60 it is 40, and Middle starts 20 lower. For a text that
    // is too tall it is negative, which moves the top up instead.
    const float free = room().y + lines_.back().descender;
    float top = box.y + box.height - style.margins.y;
    if (style.verticalAlignment == VerticalAlignment::Middle) top -= free / 2;
    if (style.verticalAlignment == VerticalAlignment::Bottom) top -= free;
    const bool hasStrokes =
        style.underlined || style.struck || std::ranges::any_of(markup().spans, [](const Markup::Span& span) {
            return span.isUnderlined || span.isStruck;
        });
    size_t firstRun = 0;
    for (int number = 0; number < static_cast<int>(lines_.size()); ++number) {
        Line& line = lines_[number];
        // The lines are shifted in place, so place() may run only once after each breaking of
        // lines.
        line.ascender += top;
        line.baseline += top;
        line.descender += top;
        placeLine(number, firstRun);
        if (hasStrokes) placeStrokes(line);
    }
    // Rubies come last because they are centred over cells that the lines must have filled.
    for (const Markup::Ruby& ruby : markup().rubies) placeRuby(ruby);
}

void TextLayout::placeLine(int number, size_t& firstRun) {
    Line& line = lines_[number];
    // The span at the start of the line decides for the whole line; a negative value leaves the
    // choice to the style.
    const int chosen = markup().spanAt(line.start).alignment;
    TextAlignment alignment = chosen < 0 ? style.alignment : static_cast<TextAlignment>(chosen);
    if (alignment == TextAlignment::Start) alignment = startsAtRight ? TextAlignment::Right : TextAlignment::Left;
    const float free = room().x - line.width;
    line.left = box.x + style.margins.x;
    if (alignment == TextAlignment::Centre) line.left += free / 2;
    if (alignment == TextAlignment::Right) line.left += free;

    const int visible = text.trimmedEnd(line.start, line.end);
    const bool isLeftwards = text.readsLeftwards(line.start);
    float end = isLeftwards ? line.left : line.left + line.width;
    // Visible characters start with an empty cell at the line's end, which placeRun() replaces for
    // those in units with glyphs. Blanks at the end keep theirs: behind a line from 0 to 50, two
    // blanks of 4 get 50 to 54 and 54 to 58.
    for (int i = line.start; i < line.end; ++i) {
        const float width = i < visible ? 0 : text.widthOf(i, i + 1, size_);  // blanks go on behind the end
        cells[i] = isLeftwards ? Cell{end - width, end, number} : Cell{end, end + width, number};
        end += isLeftwards ? -width : width;
    }

    const auto& runs = text.runs();
    while (firstRun < runs.size() && runs[firstRun].end <= line.start) ++firstRun;
    // A run that continues on the next line is found again there, because firstRun only passes
    // runs that end at or before the line's start.
    size_t lastRun = firstRun;
    while (lastRun < runs.size() && runs[lastRun].start < visible) ++lastRun;
    float pen = line.left;
    const auto place = [&](const ShapedText::Run& run) {
        pen = placeRun(run, std::max(run.start, line.start), std::min(run.end, visible), pen, number);
    };
    if (!text.hasLeftwards()) {
        for (size_t i = firstRun; i < lastRun; ++i) place(runs[i]);
        return;
    }
    static std::vector<UBiDiLevel> directions;
    static std::vector<int32_t> order;
    directions.clear();
    for (size_t i = firstRun; i < lastRun; ++i) directions.push_back(runs[i].level);
    order.resize(directions.size());
    // Turns levels into the order from left to right: 0, 1, 1, 0 gives 0, 2, 1, 3. Only whole runs
    // are reordered, as the glyphs within each already go from left to right.
    ubidi_reorderVisual(directions.data(), static_cast<int>(directions.size()), order.data());
    for (const int32_t next : order) place(runs[firstRun + next]);
}

/// Places the part of the run that lies on this line, and returns where it ends.
float TextLayout::placeRun(const ShapedText::Run& run, int start, int end, float pen, int line) {
    const auto glyphs = text.glyphs(run);
    const auto isInside = [&](const ShapedText::Glyph& glyph) {
        return glyph.character >= start && glyph.character < end;
    };
    auto next = std::ranges::find_if(glyphs, isInside);
    const auto& spans = markup().spans;
    const float baseline = lines_[line].baseline;
    size_t span = &markup().spanAt(start) - spans.data();
    while (next != glyphs.end() && isInside(*next)) {
        // In a run from right to left the characters descend, so the span must be able to move
        // back as well as forwards.
        const int character = next->character;
        while (spans[span].start > character) --span;
        while (span + 1 < spans.size() && spans[span + 1].start <= character) ++span;
        const float size = spans[span].sizeIn(size_);
        const float width = text.advance(character) * size;
        const int unitEnd = this->unitEnd(character);
        // A letter and its marks, or joined letters, share one cell as wide as the whole unit.
        for (int i = character; i < unitEnd; ++i) cells[i] = {pen, pen + width, line};
        float x = pen + text.lead(character) * size;
        for (; next != glyphs.end() && next->character == character; ++next) {
            // Blanks produce no glyph, but still get a cell and move the pen.
            if (!isBlank(character))
                glyphs_.push_back({run.cut->face, next->id, character, unitEnd, static_cast<int>(span),
                                   x + next->x * size, baseline + (next->y + spans[span].rise) * size, size,
                                   run.cut->emboldened});
            x += next->advance * size;
        }
        pen += width;
    }
    return pen;
}

void TextLayout::placeStrokes(const Line& line) {
    const int visible = text.trimmedEnd(line.start, line.end);
    const auto& spans = markup().spans;
    // Each span gets its own stroke, cut to the visible part of the line. On a line from 10 to 18,
    // spans starting at 0 and 14 give strokes from 10 to 14 and from 14 to 18.
    for (size_t s = 0; s < spans.size() && spans[s].start < visible; ++s) {
        const int start = std::max(spans[s].start, line.start);
        const int end = s + 1 < spans.size() ? std::min(spans[s + 1].start, visible) : visible;
        if (end <= start) continue;
        const float size = spans[s].sizeIn(size_), thickness = size * 0.06f;
        const float baseline = line.baseline + spans[s].rise * size;
        const auto add = [&](float rise) {
            strokes_.push_back({start, end, static_cast<int>(s), baseline + rise * size, thickness});
        };
        if (style.underlined || spans[s].isUnderlined) add(-0.12f);
        if (style.struck || spans[s].isStruck) add(0.3f);
    }
}

void TextLayout::placeRuby(const Markup::Ruby& ruby) {
    const int line = cells[ruby.start].line;
    float left = cells[ruby.start].left, right = cells[ruby.start].right;
    // If the base continues on another line, the reading is centred over the part on the first
    // one.
    for (int i = ruby.start; i < ruby.end && cells[i].line == line; ++i) {
        left = std::min(left, cells[i].left);
        right = std::max(right, cells[i].right);
    }
    const size_t span = &markup().spanAt(ruby.start) - markup().spans.data();
    const float baseSize = markup().spans[span].sizeIn(size_), size = baseSize * ShapedText::rubyScale;
    float width = 0;
    for (int i = ruby.readingStart; i < ruby.readingEnd; ++i) width += text.advance(i) * size;
    float pen = (left + right - width) / 2;
    const float baseline = lines_[line].baseline + (markup().spans[span].rise + ShapedText::rubyRise) * baseSize;

    // The reading appears and moves with the last letter of its base.
    const int character = unitStart(ruby.end - 1), end = unitEnd(character);
    // This binary search needs the runs sorted by their start, with those of the readings
    // included.
    auto run = std::ranges::lower_bound(text.runs(), ruby.readingStart, {}, &ShapedText::Run::start);
    for (; run != text.runs().end() && run->start < ruby.readingEnd; ++run)
        for (const ShapedText::Glyph& glyph : text.glyphs(*run)) {
            glyphs_.push_back({run->cut->face, glyph.id, character, end, static_cast<int>(span),
                               pen + glyph.x * size, baseline + glyph.y * size, size, run->cut->emboldened});
            pen += glyph.advance * size;
        }
}

Rect TextLayout::cell(int character) const {
    const Cell& cell = cells[character];
    const Markup::Span& span = markup().spanAt(character);
    const float size = span.sizeIn(size_);
    // Uses the font's ascender and descender, not the shape of the letter, so cells of the same
    // span have equal heights.
    const float bottom = lines_[cell.line].baseline + (text.descender() + span.rise) * size;
    return {cell.left, bottom, cell.right - cell.left, (text.ascender() - text.descender()) * size};
}

Rect TextLayout::bounds() const {
    Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (int i = 0; i < count(); ++i) {
        if (isBlank(i)) continue;
        const Rect room = cell(i);
        low = glm::min(low, Vector2(room.x, room.y));
        high = glm::max(high, Vector2(room.x + room.width, room.y + room.height));
    }
    // If no character is visible, the limits are still infinite and crossed, and the result is a
    // default Rect.
    return low.x > high.x ? Rect{} : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

}
