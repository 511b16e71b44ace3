#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

struct Language {
    FIELD(std::string, name);
    FIELD(std::string, code);  // as in "ja" or "pt-BR": which forms of shared letters its texts take
    FIELD(bool, isRightToLeft);
    FIELD(std::string, audioAssetBundle);
    FIELD(std::string, lipsyncAssetBundle);
    FIELD(int, fallbackLanguageIndex);
    FIELD(bool, isDisabled);
};

}
