#pragma once

/// Finds texts that aren't translated to a language of the case, or are in the place of another one.
void TellMistakesOfTranslations();
