#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "vekworks/speech/SpeechGap.h"

namespace Vek {

class Speech;

/// What a line says. Its tokens have been read and removed, in a scrolling line its rich text tags, too. Positions count the
/// characters that are left.
class SpeechText {
public:
    struct RichTextTag {
        explicit RichTextTag(std::string_view tagName);
        std::string openTag, closeTag;
        bool usesParameters;
    };
    /// A tag of this text, and the range of characters that it applies to.
    struct RichTextTagInstance {
        int startIndex = 0, endIndex = 0;
        std::string openText, closeText;
        bool IsValid() const { return !openText.empty() && !closeText.empty() && endIndex > startIndex; }
    };

    SpeechText() = default;
    /// Listeners can replace some of the tokens.
    SpeechText(Speech& speech, const std::string& message, bool isScrolling);

    std::string plain;
    std::string withTags;
    std::vector<SpeechGap> gaps;  // in their order
    std::vector<RichTextTagInstance> tags;
    int continueIndex = -1;  // position from which the list can continue, or -1
    bool isHeld = false;     // it doesn't end by itself

    /// The text up to this position, with its tags.
    std::string Portion(int characterIndex) const;

private:
    class Tokens;
    class Tags;
    void MovePlaces(int at, int removed);
};

}
