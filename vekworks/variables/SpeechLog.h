#pragma once
#include <string>

namespace Vek {

/// An entry in the speech log.
struct SpeechLog {
    std::string fullText;
    std::string speakerName;
    int lineID = -1;                   // -1 if there is none
    std::string textWithRichTextTags;  // fullText has none. Empty for what nobody has heard
    std::string told;                  // what that would have said then, in the language of then
    int playerID = -1;                 // whom players were, if the speaker's name is "Player"
    std::string shownName;             // what the speaker was called then, for when they are no longer there

    /// As the log shows it.
    std::string TextIn(int language) const;
};

}
