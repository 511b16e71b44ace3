#pragma once

class MistakesInNames;
struct TextBoxes;

/// Checks the settings of the case: its scenes, its layers, and who is played.
void TellMistakesOfSettings(MistakesInNames& names, const TextBoxes& boxes);
