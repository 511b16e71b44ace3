#pragma once
#include <string>

/// The game's languages by their names in code: "japanese", "simplified_chinese".
namespace GameLanguage {

/// The language for a device setting such as "ja" or "pt-BR"; English if the game doesn't have it.
std::string NameFor(const std::string& deviceLanguage);
/// Its index in the speech manager's languages; that of English for an unknown name.
int IndexOf(const std::string& name);

}
