#pragma once
#include <string>

struct OpenScene;
class OwnTexts;
struct TextBoxes;
namespace Vek {
class Action;
}

/// Reads what players can read in the scene beside its lists and conversations, and whether that fits.
void ReadTexts(const OpenScene& scene, const TextBoxes& boxes, OwnTexts& texts);
/// The same of what an action says or shows.
void ReadTexts(const Vek::Action& action, const std::string& place, const TextBoxes& boxes, OwnTexts& texts);
