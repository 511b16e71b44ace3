#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {

/// Lines start at the left, or at the right in a language that is read from there.
ENUMERATION(TextAlignment, Left, Centre, Right, Start)

/// Rich text taken apart: what is displayed, and what the tags say about it. Positions count displayed characters,
/// in UTF-16 units; tags are no characters. content/reference.md describes the tags.
struct Markup {
    struct Span {  // from `start` to the next one
        int start = 0;
        float scale = 1;  // of the text's own size
        float size = 0;   // an absolute one in its place, if not 0
        float rise = 0;   // above the baseline, in em
        Colour colour;    // when isColoured
        bool isColoured = false;
        bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
        int alignment = -1;  // a TextAlignment, or the text's own
        bool operator==(const Span&) const = default;
    };
    struct Ruby {
        int start, end;                // the base
        int readingStart, readingEnd;  // behind the displayed text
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

    std::u16string text;      // the displayed characters, then the ruby readings
    int count = 0;            // of displayed characters
    std::vector<Span> spans;  // at least one
    std::vector<Ruby> rubies;
    std::vector<Wait> waits;
    std::vector<Fade> fades;
    std::vector<Link> links;

    /// Replaces all of it. Without `withRuby` the readings are left out.
    void read(std::string_view source, bool withRuby);
    const Span& spanAt(int position) const;
};

}
