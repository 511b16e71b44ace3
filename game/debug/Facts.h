#pragma once
#include <string>
#include <vector>

/// What a player would tell of the night, such as "\"Street\" is where she is". Without the room, only what has been found.
std::vector<std::string> FactsOfNight(bool withRoom);
