#pragma once
struct OpenScene;

/// Finds posts that nobody can see or tap, and searches that find nothing.
void TellMistakesOfPosts(const OpenScene& scene);
