#pragma once

/// Makes the game's own classes known, and fills in what the framework leaves to the game. Once, before the engine
/// starts.
void registerGame();
