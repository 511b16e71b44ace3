#pragma once
struct OpenScene;

/// Warns of what the lists of a room change and nothing remembers, so that it is as before when the player comes back.
void TellOfForgotten(const OpenScene& scene);
