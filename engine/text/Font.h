#pragma once
#include <array>
#include <map>

#include "engine/files/Assets.h"
#include "engine/text/FontFace.h"

namespace Engine {

struct FontFile {
    FIELD(std::string, file);      // a file name in one of the font folders, or a full path
    FIELD(std::string, bold);      // the same for bold letters; without it they are emboldened
    FIELD(int, index, 0);          // of the face in a font collection
    FIELD(std::string, language);  // preferred for text in this language ("ja", "zh-Hant" …), used last for others
};

/// Which faces draw a character, and what text shaping needs to know about it.
struct CharacterKind {
    uint32_t script = 0;  // as in HarfBuzz; characters of common or inherited script take that of their neighbours
    uint8_t regular = 0, bold = 0;  // see FontFaces::cut()
    bool isKnown = false;
    bool isNeutral = false;  // common or inherited script
    bool isSpace = false;
    bool hasLigatures = false;  // only decorative ones such as "fi"
};

/// A font's faces for one language, in order of preference.
class FontFaces {
public:
    /// A face as it draws regular or bold letters.
    struct Cut {
        FontFace* face;
        bool emboldened;  // a regular one, for bold letters that no bold file of its own has
    };
    bool isEmpty() const { return regular.empty(); }
    const Cut& cut(const CharacterKind& kind, bool isBold) const {
        return isBold ? bold[kind.bold] : regular[kind.regular];
    }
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

    std::vector<Cut> regular, bold;  // of those that have a character, the first draws it
    float ascender_ = 1, descender_ = 0;
    std::string name;
    using Page = std::array<CharacterKind, 256>;
    mutable std::vector<std::unique_ptr<Page>> pages;  // created when a character of theirs is first seen
};

/// A font file, or a list of files where each provides the characters that those before it lack.
///
///     {"class": "Font", "files": [{"file": "Serif.ttf", "bold": "Serif-Bold.ttf"}, {"file": "Thai.ttf",
///     "language": "th"}]}
///
/// Characters that no file has come from the standard font, "fonts/standard". Texts without a font use that too.
class Font : public Asset {
public:
    OBJECT_CLASS(Font)
    FIELD(std::vector<std::string>, folders);
    FIELD(std::vector<FontFile>, files);
    FIELD(float, ascender, 0);   // in em, the same line height for all scripts; 0: as in the first face
    FIELD(float, descender, 0);  // negative

    void decode(const std::string& file) override { ownFile = file; }

    /// The result remains valid if the font changes or is destroyed.
    std::shared_ptr<const FontFaces> faces(const std::string& language) const;

    static const Font& standard();
    static void setStandard(Font* font) { chosen = font; }                 // null restores the default
    static int standardID() { return chosen ? chosen->instanceID() : 0; }  // another one after each change

private:
    void collect(const std::string& language, FontFaces& to) const;

    std::string ownFile;
    /// By the standard font at that time, which the last faces come from, and the language.
    mutable std::map<std::pair<int, std::string>, std::shared_ptr<const FontFaces>> known;
    inline static Ref<Font> chosen;
};

}
