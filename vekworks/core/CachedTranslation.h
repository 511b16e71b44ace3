#pragma once
#include <string>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// Caches a translation that is needed every frame. It is only looked up again if the text or the language changes.
class CachedTranslation {
public:
    /// Valid until the next call.
    const std::string& Get(const std::string& source, int lineID, int language,
                           Vek_TextType textType = Vek_TextType::MenuElement);

private:
    std::string source, translation;
    int lineID = -1, language = -1;
};

}
