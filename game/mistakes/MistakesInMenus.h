#pragma once

/// Finds menus that aren't shown, and controls that do nothing.
void TellMistakesOfMenus();
