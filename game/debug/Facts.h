#pragma once
#include <string>
#include <vector>

/// What a player would tell of the night, such as "\"Street\" is where she is". Without the room, only what has been found.
std::vector<std::string> FactsOfNight(bool withRoom);

/// What a player sees and hears while somebody speaks: who says what, with which faces, before what, and to which music.
/// Empty if nobody waits to be heard out.
std::vector<std::string> FactsOfLine();
