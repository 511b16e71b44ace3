#pragma once
#include <array>
#include <map>

#include "engine/files/Assets.h"
#include "engine/text/FontFace.h"

namespace Engine {

struct FontFile {
    FIELD(std::string, file);      // its name in one of the font's folders, or a whole path
    FIELD(std::string, bold);      // the same for bold letters; without one they are made from the first
    FIELD(int, index, 0);          // of a face in a collection
    FIELD(std::string, language);  // asked first for text in it ("ja", "zh-Hant" …), last for text in others
};

/// Which face draws a character, and what shaping has to know of it.
struct CharacterKind {
    uint32_t script = 0;  // as HarfBuzz counts them; common and inherited ones follow their neighbours
    uint8_t face = 0;     // in the list of faces
    bool isKnown = false;
    bool isNeutral = false;  // common or inherited script
    bool isSpace = false;
    bool hasLigatures = false;  // only for looks, as "fi"
};

/// A font's faces for one language, in the order they are asked.
class FontFaces {
public:
    struct Pair {
        FontFace* regular;
        FontFace* bold;  // none: the regular one emboldened
    };
    const std::vector<Pair>& list() const { return faces; }
    float ascender() const { return ascender_; }
    float descender() const { return descender_; }

    const CharacterKind& kind(char32_t character) const {
        const size_t at = character >> 8;
        const CharacterKind* known = at < pages.size() && pages[at] ? &(*pages[at])[character & 0xFF] : nullptr;
        return known && known->isKnown ? *known : find(character);
    }

private:
    friend class Font;
    const CharacterKind& find(char32_t character) const;

    std::vector<Pair> faces;
    float ascender_ = 1, descender_ = 0;
    std::string name;
    using Page = std::array<CharacterKind, 256>;
    mutable std::vector<std::unique_ptr<Page>> pages;  // as far as letters were seen
};

/// What letters look like: one font file, or a list of files of which each draws what those before it lack.
///
///     {"class": "Font", "files": [{"file": "Serif.ttf", "bold": "Serif-Bold.ttf"}, {"file": "Thai.ttf",
///     "language": "th"}]}
///
/// What no file of its own has comes from the standard font, "fonts/standard", which every text without a font
/// uses.
class Font : public Asset {
public:
    OBJECT_CLASS(Font)
    FIELD(std::vector<std::string>, folders);
    FIELD(std::vector<FontFile>, files);
    FIELD(float, ascender, 0);   // in em: one line height whatever the script; 0 for that of the first face
    FIELD(float, descender, 0);  // negative

    void decode(const std::string& file) override { ownFile = file; }

    /// Stays whole for those who hold it, whatever becomes of the font.
    std::shared_ptr<const FontFaces> faces(const std::string& language) const;

    static const Font& standard();
    static void setStandard(Font* font) { chosen = font; }  // none: the asset again

private:
    void collect(const std::string& language, FontFaces& to) const;

    std::string ownFile;
    mutable std::map<std::string, std::shared_ptr<const FontFaces>> byLanguage;
    inline static Ref<Font> chosen;
};

}
