#pragma once
#include <string>

/// Which texts of the case have a number, and so translations.
namespace OwnTexts {

/// Notes a text that players read. A lineID below 1 means that it has no number.
void Read(const std::string& text, int lineID, const std::string& place);
/// Begins with the texts of another scene. Only those of the story count: its rooms, and whatever game.json lists.
void Open(const std::string& scene);
/// Warns of texts without a number, unless most of the case is still written in one language only.
void TellOfMissing();

}
