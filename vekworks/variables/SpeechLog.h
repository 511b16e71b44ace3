#pragma once
#include <string>

namespace Vek {

/// An entry in the speech log.
struct SpeechLog {
    std::string fullText;
    std::string speakerName;
    int lineID = -1;                   // -1 if there is none
    std::string textWithRichTextTags;  // fullText has none
    int playerID = -1;                 // whom players were, if the speaker's name is "Player"
};

}
