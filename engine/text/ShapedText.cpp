/*
 * Turns a styled source into positioned glyphs and widths that hold for any text size. `shape`
 * runs the steps in a fixed order, each building on arrays that earlier ones filled: markup,
 * directions, runs of one font and script, their glyphs, extra space, sums of widths, and places
 * to break. `traits` and `advances` have one entry per UTF-16 unit, ruby readings included.
 * Afterwards `widthOf` and the unit functions answer from these arrays without shaping again.
 */
#include "engine/text/ShapedText.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/utf16.h>

#include <algorithm>

#include "engine/core/Log.h"

namespace Engine {

namespace {

// Shared by all texts and kept for good, so only one run can be shaped at a time.
hb_buffer_t* buffer() {
    static hb_buffer_t* const one = hb_buffer_create();
    return one;
}

/// A quick check, so that only texts with such letters need the bidi algorithm.
bool mayRunLeftwards(char16_t unit) {
    // Characters beyond U+FFFF arrive as two surrogates, so for them the leading one is tested.
    return unit >= 0x590 && (unit < 0x900 || unit == 0x200F || unit == 0x202B || unit == 0x202E || unit == 0x2067 ||
                             unit == 0xD802 || unit == 0xD803 || unit == 0xD83A || unit == 0xD83B ||
                             (unit >= 0xFB1D && unit < 0xFF00));
}

}

void ShapedText::shape(const std::string& source, const TextStyle& style, const std::string& language) {
    markup_.read(source, style.showsRuby, !style.isPlain);
    faces = (style.font ? *style.font : Font::standard()).faces(language);

    const size_t length = markup_.text.size();
    traits.assign(length, 0);
    advances.assign(length, 0);
    runs_.clear();
    glyphs_.clear();
    findLevels(style.rightToLeft);
    findRuns(0, markup_.count, style.bold);
    // Readings get runs of their own, so that no run joins the end of the text to a reading or one
    // reading to the next.
    for (const Markup::Ruby& ruby : markup_.rubies) findRuns(ruby.readingStart, ruby.readingEnd, style.bold);
    for (Run& run : runs_) shapeRun(run, language);
    // Has to come before the spacing, as it compares the bare widths of base and reading.
    // `measure` must follow both, because it sums up the final advances.
    makeRoomForRubies();
    addSpacing(style.characterSpacing / 100, style.wordSpacing / 100);
    measure();
    findBreaks(language);
}

// ---- Directions

void ShapedText::findLevels(bool startsAtRight) {
    levels.clear();
    paragraphs.clear();
    const std::u16string_view text(markup_.text.data(), markup_.count);
    const bool runsLeftwards = std::ranges::any_of(text, mayRunLeftwards);
    // Empty levels stand for text that runs entirely to the right, and the other methods treat
    // them so. This spares most of the work for such texts.
    if (text.empty() || (!startsAtRight && !runsLeftwards)) return;
    // Where one reads from the right, a text that isn't translated is still read from the left.
    const UBiDiLevel direction = !startsAtRight ? UBIDI_DEFAULT_LTR : runsLeftwards ? 1 : UBIDI_DEFAULT_RTL;

    static UBiDi* const bidi = ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi, text.data(), markup_.count, direction, nullptr, &error);
    const UBiDiLevel* found = ubidi_getLevels(bidi, &error);
    // Returning here leaves the levels empty, so the text is still shown, from left to right.
    if (U_FAILURE(error)) return Log::warning(std::string("Text direction: ") + u_errorName(error));
    levels.assign(found, found + markup_.count);
    for (int i = 0; i < ubidi_countParagraphs(bidi); ++i) {
        int end;
        UBiDiLevel level;
        ubidi_getParagraphByIndex(bidi, i, nullptr, &end, &level, &error);
        paragraphs.push_back({end, level});
    }
}

bool ShapedText::readsLeftwards(int character) const {
    // Paragraphs are in ascending order, so the first that ends behind the character contains it.
    // An odd level means right to left.
    for (const auto& [end, level] : paragraphs)
        if (character < end) return level & 1;
    return false;
}

// ---- Runs and their glyphs

void ShapedText::findRuns(int start, int end, bool isAllBold) {
    const std::u16string& text = markup_.text;
    auto span = markup_.spans.begin();
    Run* run = nullptr;
    bool isNeutral = false;  // only neutral characters so far
    bool isBold = false;
    for (int at = start; at < end;) {
        const int begin = at;
        UChar32 character;
        // Moves `at` over one or two units. The second half of a surrogate pair gets no traits,
        // and so counts as part of the unit that its first half begins.
        U16_NEXT(text.data(), at, end, character);
        while (span + 1 != markup_.spans.end() && (span + 1)->start <= begin) ++span;
        const CharacterKind& kind = faces->kind(character);
        if (kind.isSpace) traits[begin] |= Blank;
        if (character < 32 || faces->isEmpty()) {  // line breaks and the like have no glyph or width
            traits[begin] |= Begins;
            // A control character ends the run, so that no run reaches across a line break.
            run = nullptr;
            continue;
        }
        // Levels cover the displayed characters only, so readings are taken as running to the
        // right.
        const uint8_t level = levels.empty() || begin >= markup_.count ? 0 : levels[begin];
        const bool wasBold = std::exchange(isBold, isAllBold || span->isBold);
        const FontFaces::Cut* cut = &faces->cut(kind, isBold);
        // A comma or the like comes from the font of the letters before it, if that has one.
        const bool followsLetters = run && kind.isNeutral && !isNeutral && wasBold == isBold;
        // The run must already contain a letter and the boldness must not have changed; otherwise
        // the character's own cut is used.
        if (followsLetters && run->cut != cut && run->cut->face->has(character)) cut = run->cut;
        // Scripts may differ while one side is neutral. An opening bracket starts a run, and the
        // Latin letter after it joins if cut and level agree, giving the run its script below.
        const bool belongs = run && run->cut == cut && run->level == level &&
                             (kind.isNeutral || isNeutral || run->script == kind.script);
        if (!belongs) {
            run = &runs_.emplace_back(Run{begin, begin, cut, kind.script, level});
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

void ShapedText::shapeRun(Run& run, const std::string& language) {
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
    const FontFace& face = *run.cut->face;
    // The two features switch off ligatures and are passed only for runs that have such letters.
    hb_shape(face.shaper(), glyphs, plain, run.hasLigatures ? 2 : 0);

    unsigned count;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(glyphs, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(glyphs, nullptr);
    const float em = 1.0f / static_cast<float>(face.unitsPerEm());
    run.firstGlyph = static_cast<int>(glyphs_.size());
    for (unsigned i = 0; i < count; ++i) {
        // The cluster is an index into the whole text, not into the run, because the whole text
        // was passed with an offset.
        const int character = static_cast<int>(infos[i].cluster);
        const hb_glyph_position_t& position = positions[i];
        const Glyph glyph{infos[i].codepoint, character, static_cast<float>(position.x_offset) * em,
                          static_cast<float>(position.y_offset) * em, static_cast<float>(position.x_advance) * em};
        // Glyphs of one cluster, such as a letter and a separate accent, add up to one advance.
        // Characters merged into the cluster of another keep an advance of 0 and no `Begins`,
        // which is what makes them one unit.
        traits[character] |= Begins;
        advances[character] += glyph.advance;
        glyphs_.push_back(glyph);
    }
    run.lastGlyph = static_cast<int>(glyphs_.size());
}

// ---- Widths

/// If a reading is wider than its base, the base gets extra space, so that neighbours don't collide.
void ShapedText::makeRoomForRubies() {
    leads.clear();
    for (const Markup::Ruby& ruby : markup_.rubies) {
        float reading = 0, base = 0;
        int units = 0;
        for (int i = ruby.readingStart; i < ruby.readingEnd; ++i) reading += advances[i] * rubyScale;
        for (int i = ruby.start; i < ruby.end; ++i) {
            base += advances[i];
            // Adds the flag itself, which counts units as long as `Begins` is the lowest bit.
            units += traits[i] & Begins;
        }
        // Without a unit there is nothing to widen, and the division below would be by zero.
        if (reading <= base || !units) continue;
        leads.resize(markup_.count, 0);
        // With two units of 1 em each and a reading of 2.6 em, each unit gets 0.3 em more, half of
        // it as a lead, which keeps the letter in the middle of its space.
        const float share = (reading - base) / static_cast<float>(units);
        for (int i = ruby.start; i < ruby.end; ++i) {
            if (!(traits[i] & Begins)) continue;
            advances[i] += share;
            leads[i] = share / 2;
        }
    }
}

void ShapedText::addSpacing(float betweenAll, float betweenWords) {
    // Applies to units with a width, so merged characters and line breaks get no space. Negative
    // spacing can shrink a unit to 0 but not turn it backwards.
    if (betweenAll == 0 && betweenWords == 0) return;
    for (int i = 0; i < markup_.count; ++i)
        if (advances[i] > 0)
            advances[i] = std::max(0.0f, advances[i] + betweenAll + (isBlank(i) ? betweenWords : 0));
}

// Builds running sums, so that the width of any range is one subtraction. `relative` is in em and
// is multiplied by the text size later; `fixed` holds the parts with an absolute size and stays
// empty if there are none. With two advances of 0.5, the second in `<size=20>`, `relative` is 0,
// 0.5, 0.5 and `fixed` is 0, 0, 10, so at size 16 the text is 8 + 10 = 18 wide.
void ShapedText::measure() {
    const int count = markup_.count;
    relative.resize(count + 1);
    relative[0] = 0;
    const auto& spans = markup_.spans;
    const bool hasFixed = std::ranges::any_of(spans, [](const Markup::Span& span) { return span.size > 0; });
    fixed.assign(hasFixed ? count + 1 : 0, 0);
    for (size_t s = 0; s < spans.size(); ++s) {
        const int end = s + 1 < spans.size() ? std::min(spans[s + 1].start, count) : count;
        // A span with an absolute size adds 0 here, which still carries the sum on to the next
        // span.
        const float scale = spans[s].size > 0 ? 0 : spans[s].scale;
        double sum = relative[std::min(spans[s].start, count)];
        for (int i = spans[s].start; i < end; ++i) relative[i + 1] = sum += advances[i] * scale;
        if (!hasFixed) continue;
        sum = fixed[std::min(spans[s].start, count)];
        for (int i = spans[s].start; i < end; ++i) fixed[i + 1] = sum += advances[i] * spans[s].size;
    }
}

// Both ends must lie between 0 and the number of displayed characters, since readings are not in
// the sums.
float ShapedText::widthOf(int start, int end, float size) const {
    double width = (relative[end] - relative[start]) * size;
    if (!fixed.empty()) width += fixed[end] - fixed[start];
    return static_cast<float>(width);
}

// ---- Units and breaks

int ShapedText::unitStart(int character) const {
    while (character > 0 && !(traits[character] & Begins)) --character;
    return character;
}

// Moves at least one character, so the result is greater than the argument. A letter with a merged
// accent at 0 and 1 ends at 2.
int ShapedText::unitEnd(int character) const {
    do ++character;
    while (character < markup_.count && !(traits[character] & Begins));
    return character;
}

// Leaves blanks at the end out of a range; one that is all blank gives `start`.
int ShapedText::trimmedEnd(int start, int end) const {
    while (end > start && isBlank(end - 1)) --end;
    return end;
}

void ShapedText::findBreaks(const std::string& language) {
    static std::vector<Utf::LineBreak> found;
    Utf::findLineBreaks({markup_.text.data(), static_cast<size_t>(markup_.count)}, language, found);
    breaks_.clear();
    auto ruby = markup_.rubies.begin();
    for (const Utf::LineBreak& one : found) {
        while (ruby != markup_.rubies.end() && ruby->end <= one.position) ++ruby;
        // A base must not be torn from its reading. With a base from 3 to 6, breaks at 4 and 5 are
        // dropped and those at 3 and 6 stay. A mandatory break is kept even inside, as the text
        // itself demands it.
        const bool isInBase = ruby != markup_.rubies.end() && ruby->start < one.position;
        if (!isInBase || one.mandatory) breaks_.push_back(one);
    }
}

}
