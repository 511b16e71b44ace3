#pragma once
#include <string>

namespace Vek {

/// An entry in the speech log.
struct SpeechLog {
    std::string fullText;
    std::string speakerName;
    int lineID = -1;  // or -1
    std::string textWithRichTextTags;
};

}
