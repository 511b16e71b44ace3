#pragma once
#include <string>
#include <vector>

namespace Vek {
struct Language;
}

/// The game's languages by their names in code: "japanese", "simplified_chinese".
namespace GameLanguage {

/// The language for a device setting such as "ja" or "pt-BR"; English if the game doesn't have it.
std::string NameFor(const std::string& deviceLanguage);
/// Its index in the speech manager's languages; that of English for an unknown name.
int IndexOf(const std::string& name);
/// The index of the one that a new player gets: the device's language by the codes of these, else English, else the
/// original one. Where they have no codes, they count as the game's own languages.
int FirstOf(const std::vector<Vek::Language>& languages, const std::string& deviceLanguage);

}
