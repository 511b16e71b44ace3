#pragma once

class MistakesInNames;
class OwnTexts;
struct OpenScene;
struct TextBoxes;

/// Checks what players find: how it is shown, said and used.
void TellMistakesOfItems(MistakesInNames& names, const TextBoxes& boxes, OwnTexts& texts);
/// Finds uses of items on the scene's things that players never have in the bag.
void TellOfNeedlessUses(const OpenScene& scene);
