#pragma once
struct OpenScene;

/// Finds things that nobody can touch, or that do nothing then.
void TellMistakesOfTaps(const OpenScene& scene);
