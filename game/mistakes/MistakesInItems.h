#pragma once

class OwnTexts;
struct TextBoxes;

/// Reports mistakes in data that belongs to no scene: items, translations and the table of scenes.
void TellMistakesOfCase(const TextBoxes& boxes, OwnTexts& texts);
