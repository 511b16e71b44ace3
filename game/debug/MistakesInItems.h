#pragma once

/// What can be seen to go wrong in all that belongs to no scene: items, translations, and the list of scenes.
void TellMistakesOfCase();
