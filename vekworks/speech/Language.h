#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

struct Language {
    FIELD(std::string, name);
    FIELD(std::string, code);  // such as "ja" or "pt-BR"; selects regional forms of characters
    FIELD(bool, isRightToLeft);
    FIELD(std::string, audioAssetBundle);
    FIELD(std::string, lipsyncAssetBundle);
    FIELD(int, fallbackLanguageIndex);
    FIELD(bool, isDisabled);
};

}
