#pragma once

/// For plays:
///
///     until ready 10      # the game waits for the player: to walk about, to read on, to choose or to close
///
/// With `patience` each press waits for it.
void addReady();
