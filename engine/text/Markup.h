#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {

/// Start is left, or right in a language written from right to left.
ENUMERATION(TextAlignment, Left, Centre, Right, Start)

/// Parsed rich text: the characters to display and what the tags say about them. Positions count displayed
/// characters in UTF-16 units, without tags. content/reference.md describes the tags.
struct Markup {
    struct Span {  // from `start` to the start of the next one
        int start = 0;
        float scale = 1;  // relative to the text's size
        float size = 0;   // an absolute size instead, unless 0
        float rise = 0;   // above the baseline, in em
        Colour colour;    // when isColoured
        bool isColoured = false;
        bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
        int alignment = -1;  // a TextAlignment; -1 for that of the whole text
        float sizeIn(float textSize) const { return size > 0 ? size : scale * textSize; }
        bool operator==(const Span&) const = default;
    };
    struct Ruby {
        int start, end;                // of the base
        int readingStart, readingEnd;  // in `text`, after the displayed characters
    };
    struct Wait {
        int position;
        float seconds;
    };
    struct Fade {
        int start, end;
    };
    struct Link {
        int start, end;
        std::string target;
    };

    std::u16string text;      // the displayed characters, followed by the ruby readings
    int count = 0;            // number of displayed characters
    std::vector<Span> spans;  // at least one
    std::vector<Ruby> rubies;
    std::vector<Wait> waits;
    std::vector<Fade> fades;
    std::vector<Link> links;

    /// Parses a new text. Without `withRuby`, readings are left out; without `withTags`, tags are plain characters.
    void read(std::string_view source, bool withRuby, bool withTags = true);
    const Span& spanAt(int position) const;
};

}
