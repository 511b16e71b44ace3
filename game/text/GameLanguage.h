#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {
struct Language;
}

/// The languages that screens can be adapted to.
ENUMERATION(LocalizeLanguage, Japanese, English, Korean, SimplifiedChinese, TraditionalChinese, Arabic, Deutsch,
            France, Spanish, Hindi, Russian, Brazilian, Italian)

/// Tells them apart. A case lists its languages in the speech manager: each is known by its code, or without one, by its
/// place there, which is its number above. In code they also have names: "japanese", "simplified_chinese".
namespace GameLanguage {

/// None if the language with that id is another one.
std::optional<LocalizeLanguage> Of(int id);

/// The name of the one for a device setting such as "ja" or "pt-BR"; that of English for any other.
std::string NameFor(const std::string& deviceLanguage);
/// Its number; that of English for an unknown name.
int IndexOf(std::string_view name);
std::string CodeOf(std::string_view name);

/// The id in a case's list of the language that a new player gets: the device's, else English, else the original one.
int FirstOf(const std::vector<Vek::Language>& languages, const std::string& deviceLanguage);

}
