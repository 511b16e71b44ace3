#pragma once

class MistakesInNames;

/// Checks the settings of the case: its scenes, its layers, and who is played.
void TellMistakesOfSettings(MistakesInNames& names);
