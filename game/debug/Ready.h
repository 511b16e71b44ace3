#pragma once

/// Adds an expectation for plays:
///
///     until ready 10      # the game waits for the player to walk, read on, choose or close something
///
/// With `patience`, every tap or key waits for this first.
void AddReady();
