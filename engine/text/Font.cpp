/*
 * Decides which font face draws each character. Font::faces() builds one FontFaces per language
 * and standard font and keeps it: collect() adds the font's own faces first, then those of the
 * standard font. FontFaces::find() later searches these lists when a character is first asked for,
 * and stores the answer in a page of 256 that kind() reads directly.
 */
#include "engine/text/Font.h"

#include <hb.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <filesystem>

#include "engine/core/Log.h"

namespace Engine {

namespace {

// The first folder that has the file wins. If none has it, the name is returned unchanged and
// opening it decides.
std::string locate(const std::string& file, const std::vector<std::string>& folders) {
    if (file.starts_with('/')) return file;
    for (const std::string& folder : folders) {
        std::string path = folder + "/" + file;
        std::error_code error;
        if (std::filesystem::exists(path, error)) return path;
    }
    return file;
}

/// Han and kana are shaped in the same way, and one run is faster than many.
hb_script_t joined(hb_script_t script) {
    return script == HB_SCRIPT_HIRAGANA || script == HB_SCRIPT_KATAKANA || script == HB_SCRIPT_BOPOMOFO
               ? HB_SCRIPT_HAN
               : script;
}

// "zh" covers "zh" and "zh-Hant". The check for a hyphen keeps a short code from matching a longer
// one that merely starts with the same letters.
bool isSpoken(const std::string& of, const std::string& language) {
    return language == of || (language.starts_with(of) && language[of.size()] == '-');
}

}

const CharacterKind& FontFaces::find(char32_t character) const {
    constexpr char32_t last = 0x10FFFF, replacement = 0xFFFD;
    if (character > last) character = replacement;
    // U+4E2D is entry 0x2D of page 0x4E. Pages are held by pointer, so references to their entries
    // survive when this list grows.
    if (pages.size() <= character >> 8) pages.resize((character >> 8) + 1);
    auto& page = pages[character >> 8];
    if (!page) page = std::make_unique<Page>();
    CharacterKind& kind = (*page)[character & 0xFF];

    const hb_script_t script = joined(hb_unicode_script(hb_unicode_funcs_get_default(), character));
    kind.script = script;
    kind.isKnown = true;
    kind.isNeutral = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED;
    kind.isSpace = u_isUWhiteSpace(static_cast<UChar32>(character));
    kind.hasLigatures = script == HB_SCRIPT_LATIN || script == HB_SCRIPT_CYRILLIC || script == HB_SCRIPT_GREEK;
    bool isThere = true;
    // Falls back to the first face if none has the character. With no faces at all, that index
    // points to nothing, so isEmpty() has to be checked before cut() is used.
    const auto firstOf = [&](const std::vector<Cut>& cuts) -> uint8_t {
        for (size_t at = 0; at < cuts.size(); ++at)
            if (cuts[at].face->has(character)) return static_cast<uint8_t>(at);
        isThere = false;
        return 0;
    };
    kind.regular = firstOf(regular);
    kind.bold = firstOf(bold);
    // Control and ignorable characters have nothing to show, so fonts may lack them without a
    // warning. The others are reported once per set of faces, as the entry is already marked as
    // known.
    if (!isThere && !u_hasBinaryProperty(static_cast<UChar32>(character), UCHAR_DEFAULT_IGNORABLE_CODE_POINT) &&
        !u_iscntrl(static_cast<UChar32>(character))) {
        char code[16];
        snprintf(code, sizeof code, "U+%04X", static_cast<unsigned>(character));
        Log::warning("Font " + name + " has no " + code);
    }
    return kind;
}

void Font::collect(const std::string& language, FontFaces& to) const {
    const auto add = [&](const std::string& file, const std::string& bold, int index) {
        FontFace* regular = FontFace::open(locate(file, folders), index);
        // The bold list grows by up to two entries per file and is never shorter than the regular
        // one, so checking it covers both. From 254 entries it can reach 256, whose last index,
        // 255, still fits.
        if (!regular || to.bold.size() >= 0xFF) return;  // a character knows its cuts by one byte each
        to.regular.push_back({regular, false});
        if (FontFace* own = bold.empty() ? nullptr : FontFace::open(locate(bold, folders), index))
            to.bold.push_back({own, false});
        // Comes after the bold file, so it serves only the characters which that file lacks.
        to.bold.push_back({regular, true});
    };
    if (!ownFile.empty()) add(ownFile, "", 0);
    enum { Same, Any, Other };
    const auto rank = [&](const FontFile& file) {
        if (file.language.empty()) return Any;
        return isSpoken(file.language, language) ? Same : Other;
    };
    // One pass per rank keeps the listed order within each. For "ja", Japanese files come first,
    // then those without a language, then the rest.
    for (const int wanted : {Same, Any, Other})
        for (const FontFile& file : files)
            if (rank(file) == wanted) add(file.file, file.bold, file.index);
}

std::shared_ptr<const FontFaces> Font::faces(const std::string& language) const {
    // The standard font is part of the key because its faces are added to the result; after
    // setStandard(), a new set is made.
    std::shared_ptr<const FontFaces>& found = known[{standardID(), language}];
    if (found) return found;
    const auto made = std::make_shared<FontFaces>();
    made->name = address().empty() ? "made at run time" : address();
    collect(language, *made);
    // Has to be asked before the standard font adds its faces, which would hide that this font has
    // none.
    const bool hasOwn = !made->isEmpty();
    const Font& standard = Font::standard();
    if (&standard != this) standard.collect(language, *made);
    if (made->isEmpty()) Log::error("Font " + made->name + ": there are no characters to show text with");

    // A font without usable faces takes its line height from the standard font, whose faces will
    // draw the text.
    const Font& measure = hasOwn || &standard == this ? *this : standard;
    if (measure.ascender != 0 || measure.descender != 0) {
        made->ascender_ = measure.ascender;
        made->descender_ = measure.descender;
    } else if (!made->isEmpty()) {
        made->ascender_ = made->regular.front().face->ascender();
        made->descender_ = made->regular.front().face->descender();
    }
    return found = made;
}

// Tries the chosen font, then the asset, and ends with an empty font, so callers get a reference
// in every case.
const Font& Font::standard() {
    if (chosen) return *chosen;
    if (Assets::contains("fonts/standard"))
        if (Font* font = Assets::load<Font>("fonts/standard")) return *font;
    static const Font none;
    return none;
}

}
