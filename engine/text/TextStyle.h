#pragma once
#include "engine/text/Font.h"
#include "engine/text/Markup.h"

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

}
