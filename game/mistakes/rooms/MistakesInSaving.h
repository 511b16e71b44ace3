#pragma once
struct OpenScene;

/// Finds where the game isn't saved, or doesn't go on after "Continue".
void TellMistakesOfSaving(const OpenScene& scene);
