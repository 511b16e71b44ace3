#include "engine/text/TextLayout.h"

#include <hb.h>
#include <unicode/ubidi.h>
#include <unicode/uloc.h>
#include <unicode/utf16.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/Utf.h"

namespace Engine {

namespace {

std::string languageInUse(TextLanguage::standard);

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
    const bool isSameText =
        shapings_ && newSource == source && newLanguage == language && Font::standardID() == standardFont;
    if (isSameText && newBox == box && newStyle == style) return false;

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
    markup_.read(source, style.showsRuby, !style.isPlain);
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
    const bool runsLeftwards = std::ranges::any_of(text, mayRunLeftwards);
    if (text.empty() || (!style.rightToLeft && !runsLeftwards)) return;
    // Where one reads from the right, a text that isn't translated is still read from the left.
    const UBiDiLevel direction = !style.rightToLeft ? UBIDI_DEFAULT_LTR : runsLeftwards ? 1 : UBIDI_DEFAULT_RTL;

    static UBiDi* const bidi = ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi, text.data(), markup_.count, direction, nullptr, &error);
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
        const auto has = [&](int faces) {
            const FontFaces::Pair& pair = list[faces];
            return (isBold && pair.bold ? pair.bold : pair.regular)->has(character);
        };
        int number = kind.face;
        for (int other = number; isBold && other < int(list.size()); ++other)
            if (has(other)) {  // a bold file may have fewer characters
                number = other;
                break;
            }
        if (run && kind.isNeutral && !isNeutral && run->faces != number && has(run->faces)) number = run->faces;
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

}
