#pragma once
struct OpenScene;

/// Checks what every scene needs: a camera, its settings, names that the game knows, and that what is there can be seen.
void TellMistakesOfRoom(const OpenScene& scene);
