#pragma once
#include <string>

namespace Vek {

/// A line that was spoken, as the backlog shows it.
struct SpeechLog {
    std::string fullText;
    std::string speakerName;
    int lineID = -1;  // -1 for one that has none
    std::string textWithRichTextTags;
};

}
