#pragma once
struct OpenScene;

/// Finds what lies outside all views of the room, or takes too much of one, and where players stand.
void TellMistakesOfPlaces(const OpenScene& scene);
