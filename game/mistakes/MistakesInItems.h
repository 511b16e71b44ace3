#pragma once
#include <string>

namespace Vek {
class Hotspot;
}
class OwnTexts;
struct TextBoxes;

/// Reports mistakes in data that belongs to no scene: items, translations and the table of scenes.
void TellMistakesOfCase(const TextBoxes& boxes, OwnTexts& texts);
/// Checks whether players can use on the hotspot what it has an interaction for.
void TellMistakesOfUses(const Vek::Hotspot& hotspot, const std::string& place);
