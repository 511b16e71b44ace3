#pragma once
struct OpenScene;

/// Warns of things to touch that lie in the middle of the room because nobody has given them a place.
void TellOfUnplacedThings(const OpenScene& scene);
