#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

/// A language that the game can be played in. Its lines are in SpeechLine::translationText.
struct Language {
    FIELD(std::string, name);
    FIELD(std::string, code);  // such as "ja" or "pt-BR"; selects regional forms of characters
    FIELD(bool, isRightToLeft);
    // Folders with its audio and lip sync files, if the speech manager finds them ByAssetBundle.
    FIELD(std::string, audioAssetBundle);
    FIELD(std::string, lipsyncAssetBundle);
    FIELD(int, fallbackLanguageIndex);  // for missing translations, or if it is disabled; 0 is the original
    FIELD(bool, isDisabled);
};

}
