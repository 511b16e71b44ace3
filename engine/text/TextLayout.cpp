#include "engine/text/TextLayout.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uloc.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Utf.h"

namespace Engine {

namespace {

constexpr float rubyScale = 0.5f;  // relative to its base
constexpr float rubyRise = 0.95f;  // above the baseline, in em of the base
constexpr float rubyTop = rubyRise + rubyScale * 0.9f;
constexpr float rubyRoom = rubyTop + 0.1f;  // above the baseline

std::string languageInUse = "ja";

hb_buffer_t* buffer() {
    static hb_buffer_t* const one = hb_buffer_create();
    return one;
}

/// A quick check, so that only texts with such letters need the bidi algorithm.
bool mayRunLeftwards(char16_t unit) {
    return unit >= 0x590 && (unit < 0x900 || unit == 0x200F || unit == 0x202B || unit == 0x202E || unit == 0x2067 ||
                             unit == 0xD802 || unit == 0xD803 || unit == 0xD83A || unit == 0xD83B ||
                             (unit >= 0xFB1D && unit < 0xFF00));
}

}

const std::string& TextLanguage::current() {
    return languageInUse;
}
void TextLanguage::set(std::string_view language) {
    languageInUse = language;
}

bool TextLayout::update(const std::string& newSource, const TextStyle& newStyle, Rect newBox) {
    const std::string& newLanguage = newStyle.language.empty() ? TextLanguage::current() : newStyle.language;
    if (shapings_ && newBox == box && newSource == source && newLanguage == language && newStyle == style)
        return false;

    const auto shapingOf = [](const TextStyle& s) {
        return std::tuple(s.font.get(), s.bold, s.characterSpacing, s.wordSpacing, s.showsRuby, s.rightToLeft);
    };
    const bool needsShaping =
        !shapings_ || newSource != source || newLanguage != language || shapingOf(newStyle) != shapingOf(style);
    if (newSource != source) source = newSource;
    language = newLanguage;
    style = newStyle;
    box = newBox;
    if (needsShaping) shape();
    knownWidth = knownHeight = -1;
    chooseSize();
    breakLines(size_, box.width - style.margins.x - style.margins.z, &lines_);
    place();
    return true;
}

// ---- Shaping: once per text, for any box

void TextLayout::shape() {
    ++shapings_;
    markup_.read(source, style.showsRuby);
    startsAtRight = style.rightToLeft || uloc_isRightToLeft(language.c_str());
    faces = (style.font ? *style.font : Font::standard()).faces(language);

    const size_t length = markup_.text.size();
    traits.assign(length, 0);
    advances.assign(length, 0);
    leads.clear();
    runs.clear();
    shaped.clear();
    findLevels();
    findRuns(0, markup_.count);
    for (const Markup::Ruby& ruby : markup_.rubies) findRuns(ruby.readingStart, ruby.readingEnd);
    if (!faces->list().empty())
        for (Run& run : runs) shapeRun(run);
    makeRoomForRubies();
    measure();
    findBreaks();
}

void TextLayout::findLevels() {
    levels.clear();
    paragraphs.clear();
    const std::u16string_view text(markup_.text.data(), markup_.count);
    const bool isPlain = !style.rightToLeft && std::ranges::none_of(text, mayRunLeftwards);
    if (text.empty() || isPlain) return;

    static UBiDi* const bidi = ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi, text.data(), markup_.count, style.rightToLeft ? 1 : UBIDI_DEFAULT_LTR, nullptr, &error);
    const UBiDiLevel* found = ubidi_getLevels(bidi, &error);
    if (U_FAILURE(error)) return Log::warning(std::string("Text direction: ") + u_errorName(error));
    levels.assign(found, found + markup_.count);
    for (int i = 0; i < ubidi_countParagraphs(bidi); ++i) {
        int end;
        UBiDiLevel level;
        ubidi_getParagraphByIndex(bidi, i, nullptr, &end, &level, &error);
        paragraphs.push_back({end, level});
    }
}

void TextLayout::findRuns(int start, int end) {
    const std::u16string& text = markup_.text;
    const auto& list = faces->list();
    auto span = markup_.spans.begin();
    Run* run = nullptr;
    bool isNeutral = false;  // only neutral characters so far
    for (int at = start; at < end;) {
        const int begin = at;
        UChar32 character;
        U16_NEXT(text.data(), at, end, character);
        while (span + 1 != markup_.spans.end() && (span + 1)->start <= begin) ++span;
        const CharacterKind& kind = faces->kind(character);
        if (kind.isSpace) traits[begin] |= Blank;
        if (character < 32 || list.empty()) {  // line breaks and the like have no glyph or width
            traits[begin] |= Begins;
            run = nullptr;
            continue;
        }
        const uint8_t level = levels.empty() || begin >= markup_.count ? 0 : levels[begin];
        const bool isBold = style.bold || span->isBold;
        int number = kind.face;
        if (run && kind.isNeutral && run->faces != number && list[run->faces].regular->has(character))
            number = run->faces;
        const bool belongs = run && run->faces == number && run->isBold == isBold && run->level == level &&
                             (kind.isNeutral || isNeutral || run->script == kind.script);
        if (!belongs) {
            run = &runs.emplace_back(Run{begin, begin, number, kind.script, level, isBold});
            isNeutral = true;
        }
        if (!kind.isNeutral) {
            run->script = kind.script;
            isNeutral = false;
        }
        run->hasLigatures |= kind.hasLigatures;
        run->end = at;
    }
}

FontFace* TextLayout::faceOf(const Run& run) const {
    const FontFaces::Pair& pair = faces->list()[run.faces];
    return run.isBold && pair.bold ? pair.bold : pair.regular;
}

void TextLayout::shapeRun(Run& run) {
    static const hb_feature_t plain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                         {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
    const std::u16string& text = markup_.text;
    hb_buffer_t* const glyphs = buffer();
    hb_buffer_reset(glyphs);
    // Pass the whole text as context, so that letters join across the ends of a run.
    hb_buffer_add_utf16(glyphs, reinterpret_cast<const uint16_t*>(text.data()), static_cast<int>(text.size()),
                        run.start, run.end - run.start);
    hb_buffer_set_direction(glyphs, run.level & 1 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(glyphs, static_cast<hb_script_t>(run.script));
    hb_buffer_set_language(glyphs, hb_language_from_string(language.data(), static_cast<int>(language.size())));
    // Letters that are typed or moved one by one can't be merged into decorative ligatures.
    FontFace* const face = faceOf(run);
    hb_shape(face->shaper(), glyphs, plain, run.hasLigatures ? 2 : 0);

    unsigned count;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(glyphs, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(glyphs, nullptr);
    const float em = 1.0f / static_cast<float>(face->unitsPerEm());
    run.firstGlyph = static_cast<int>(shaped.size());
    for (unsigned i = 0; i < count; ++i) {
        const int character = static_cast<int>(infos[i].cluster);
        const hb_glyph_position_t& position = positions[i];
        const Shaped glyph{infos[i].codepoint, character, static_cast<float>(position.x_offset) * em,
                           static_cast<float>(position.y_offset) * em, static_cast<float>(position.x_advance) * em};
        traits[character] |= Begins;
        advances[character] += glyph.advance;
        shaped.push_back(glyph);
    }
    run.lastGlyph = static_cast<int>(shaped.size());
}

/// If a reading is wider than its base, the base gets extra space, so that neighbours don't collide.
void TextLayout::makeRoomForRubies() {
    for (const Markup::Ruby& ruby : markup_.rubies) {
        float reading = 0, base = 0;
        int units = 0;
        for (int i = ruby.readingStart; i < ruby.readingEnd; ++i) reading += advances[i] * rubyScale;
        for (int i = ruby.start; i < ruby.end; ++i) {
            base += advances[i];
            units += traits[i] & Begins;
        }
        if (reading <= base || !units) continue;
        leads.resize(markup_.count, 0);
        const float share = (reading - base) / static_cast<float>(units);
        for (int i = ruby.start; i < ruby.end; ++i) {
            if (!(traits[i] & Begins)) continue;
            advances[i] += share;
            leads[i] = share / 2;
        }
    }
}

void TextLayout::measure() {
    const int count = markup_.count;
    const float spacing = style.characterSpacing / 100, wordSpacing = style.wordSpacing / 100;
    if (spacing != 0 || wordSpacing != 0)
        for (int i = 0; i < count; ++i)
            if (advances[i] > 0)
                advances[i] = std::max(0.0f, advances[i] + spacing + (traits[i] & Blank ? wordSpacing : 0));

    relative.resize(count + 1);
    relative[0] = 0;
    const auto& spans = markup_.spans;
    const bool hasFixed = std::ranges::any_of(spans, [](const Markup::Span& span) { return span.size > 0; });
    fixed.assign(hasFixed ? count + 1 : 0, 0);
    for (size_t s = 0; s < spans.size(); ++s) {
        const int end = s + 1 < spans.size() ? std::min(spans[s + 1].start, count) : count;
        const float scale = spans[s].size > 0 ? 0 : spans[s].scale;
        double sum = relative[std::min(spans[s].start, count)];
        for (int i = spans[s].start; i < end; ++i) relative[i + 1] = sum += advances[i] * scale;
        if (!hasFixed) continue;
        sum = fixed[std::min(spans[s].start, count)];
        for (int i = spans[s].start; i < end; ++i) fixed[i + 1] = sum += advances[i] * spans[s].size;
    }
}

void TextLayout::findBreaks() {
    static std::vector<Utf::LineBreak> found;
    Utf::findLineBreaks({markup_.text.data(), static_cast<size_t>(markup_.count)}, language, found);
    breaks.clear();
    auto ruby = markup_.rubies.begin();
    for (const Utf::LineBreak& one : found) {
        while (ruby != markup_.rubies.end() && ruby->end <= one.position) ++ruby;
        const bool isInBase = ruby != markup_.rubies.end() && ruby->start < one.position;
        if (!isInBase || one.mandatory) breaks.push_back(one);
    }
}

// ---- Lines: once per font size and width

float TextLayout::widthOf(int start, int end, float size) const {
    double width = (relative[end] - relative[start]) * size;
    if (!fixed.empty()) width += fixed[end] - fixed[start];
    return static_cast<float>(width);
}

int TextLayout::trimmedEnd(int start, int end) const {
    while (end > start && traits[end - 1] & Blank) --end;
    return end;
}

TextLayout::Extent TextLayout::breakLines(float size, float width, std::vector<Line>* lines) const {
    Extent extent;
    if (lines) lines->clear();
    const int count = markup_.count;
    if (!count) return extent;

    constexpr float tolerance = 0.01f;  // a text must fit into its own preferred width
    const bool wraps = style.wraps && width > 0;
    const float ascender = faces->ascender(), descender = faces->descender();
    const auto& spans = markup_.spans;
    size_t span = 0, ruby = 0;
    float top = 0;
    bool isFirst = true;

    const auto end = [&](int start, int end, bool endsParagraph) {
        float largest = 0;
        while (span + 1 < spans.size() && spans[span + 1].start <= start) ++span;
        for (size_t s = span; s < spans.size() && (s == span || spans[s].start < end); ++s)
            largest = std::max(largest, sizeAt(spans[s], size));
        while (ruby < markup_.rubies.size() && markup_.rubies[ruby].end <= start) ++ruby;
        const bool hasRuby = ruby < markup_.rubies.size() && markup_.rubies[ruby].start < end;

        float above = ascender * largest;
        if (hasRuby) above = std::max(above, isFirst ? rubyTop * largest : (rubyRoom + descender) * largest);
        const float baseline = top - above;
        const float lineWidth = widthOf(start, trimmedEnd(start, end), size);
        if (lines)
            lines->push_back({start, end, 0, lineWidth, baseline + ascender * largest, baseline,
                              baseline + descender * largest});
        extent.width = std::max(extent.width, lineWidth);
        extent.height = -(baseline + descender * largest);
        top = baseline + descender * largest - style.lineSpacing / 100 * size;
        if (endsParagraph) top -= style.paragraphSpacing / 100 * size;
        isFirst = false;
    };

    int start = 0, fitting = 0;
    bool endsParagraph = false;
    for (const Utf::LineBreak& next : breaks) {
        const int visible = trimmedEnd(start, next.position);
        if (wraps && widthOf(start, visible, size) > width + tolerance) {
            if (fitting > start) {
                end(start, fitting, false);
                start = fitting;
            }
            // Break a word that is longer than a line between its letters.
            while (widthOf(start, std::max(start, visible), size) > width + tolerance) {
                int cut = unitEnd(start);
                while (cut < visible && widthOf(start, unitEnd(cut), size) <= width + tolerance) cut = unitEnd(cut);
                if (cut >= visible) break;
                extent.hasBrokenWord = true;
                end(start, cut, false);
                start = cut;
            }
        }
        fitting = next.position;
        endsParagraph = next.mandatory;
        if (endsParagraph) {
            end(start, next.position, true);
            start = next.position;
        }
    }
    if (start < count || endsParagraph) end(start, count, false);
    return extent;
}

int TextLayout::unitStart(int character) const {
    while (character > 0 && !(traits[character] & Begins)) --character;
    return character;
}

int TextLayout::unitEnd(int character) const {
    do ++character;
    while (character < markup_.count && !(traits[character] & Begins));
    return character;
}

float TextLayout::preferredWidth() const {
    if (knownWidth < 0) knownWidth = breakLines(size_, 0, nullptr).width + style.margins.x + style.margins.z;
    return knownWidth;
}

float TextLayout::heightAt(float width) const {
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
        return !extent.hasBrokenWord && extent.width <= width + 0.01f && extent.height <= height + 0.01f;
    };
    float low = std::min(style.smallestSize, style.largestSize), high = style.largestSize;
    if (fits(high)) low = high;
    while (high - low > 0.1f) (fits((low + high) / 2) ? low : high) = (low + high) / 2;
    size_ = low;
}

// ---- Positions: once per box

bool TextLayout::readsLeftwards(const Line& line) const {
    for (const auto& [end, level] : paragraphs)
        if (line.start < end) return level & 1;
    return style.rightToLeft;
}

void TextLayout::place() {
    glyphs_.clear();
    strokes_.clear();
    cells.resize(markup_.count);
    if (lines_.empty()) return;

    const float free = box.height - style.margins.y - style.margins.w + lines_.back().descender;
    float top = box.y + box.height - style.margins.y;
    if (style.verticalAlignment == VerticalAlignment::Middle) top -= free / 2;
    if (style.verticalAlignment == VerticalAlignment::Bottom) top -= free;
    const bool hasStrokes =
        style.underlined || style.struck || std::ranges::any_of(markup_.spans, [](const Markup::Span& span) {
            return span.isUnderlined || span.isStruck;
        });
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
    const float endOfLine = !levels.empty() && readsLeftwards(line) ? line.left : line.left + line.width;
    for (int i = line.start; i < line.end; ++i) cells[i] = {endOfLine, endOfLine, number};

    while (firstRun < runs.size() && runs[firstRun].end <= line.start) ++firstRun;
    size_t lastRun = firstRun;
    while (lastRun < runs.size() && runs[lastRun].start < visible) ++lastRun;
    float pen = line.left;
    const auto place = [&](const Run& run) {
        pen = placeRun(run, std::max(run.start, line.start), std::min(run.end, visible), pen, number);
    };
    if (levels.empty()) {
        for (size_t i = firstRun; i < lastRun; ++i) place(runs[i]);
        return;
    }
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
    const bool emboldened = run.isBold && !faces->list()[run.faces].bold;
    size_t span = &markup_.spanAt(start) - spans.data();
    while (first != last) {
        const int character = first->character;
        while (spans[span].start > character) --span;
        while (span + 1 < spans.size() && spans[span + 1].start <= character) ++span;
        const float size = sizeAt(spans[span], size_);
        const float width = advances[character] * size;
        const int unitEnd = this->unitEnd(character);
        for (int i = character; i < unitEnd; ++i) cells[i] = {pen, pen + width, line};
        const bool isBlank = traits[character] & Blank;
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
    const auto& spans = markup_.spans;
    for (size_t s = 0; s < spans.size() && spans[s].start < line.end; ++s) {
        const int start = std::max(spans[s].start, line.start);
        const int end = trimmedEnd(start, s + 1 < spans.size() ? std::min(spans[s + 1].start, line.end) : line.end);
        if (end <= start) continue;
        const float size = sizeAt(spans[s], size_), thickness = size * 0.06f;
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
    for (int i = ruby.start; i < ruby.end && cells[i].line == line; ++i) {
        left = std::min(left, cells[i].left);
        right = std::max(right, cells[i].right);
    }
    const size_t span = &markup_.spanAt(ruby.start) - markup_.spans.data();
    const float baseSize = sizeAt(markup_.spans[span], size_), size = baseSize * rubyScale;
    float width = 0;
    for (int i = ruby.readingStart; i < ruby.readingEnd; ++i) width += advances[i] * size;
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
    const float bottom = lines_[cell.line].baseline + (faces->descender() + span.rise) * size;
    return {cell.left, bottom, cell.right - cell.left, (faces->ascender() - faces->descender()) * size};
}

Rect TextLayout::bounds() const {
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
