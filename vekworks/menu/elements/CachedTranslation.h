#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// A text that is shown in every frame: it is translated when it or the language is another one than before.
class CachedTranslation {
public:
    /// Good until the next call.
    const std::string& Get(const std::string& source, int lineID, int language, Vek_TextType textType);

private:
    std::string source, translation;
    int lineID = -1, language = -1;
};

}
