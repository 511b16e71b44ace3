#pragma once
#include <string>

/// The languages of the game by the names that its code has for them: "japanese", "simplified_chinese".
namespace GameLanguage {

/// The one for a device that is set to this: "ja", "pt-BR". English where the game doesn't speak it.
std::string NameFor(const std::string& deviceLanguage);
/// Its place among the speech manager's languages; that of English for a name without one.
int IndexOf(const std::string& name);

}
