#pragma once
#include <string>

/// Whether nobody has this ID, although players can change. Whoever is played at the time has -1.
bool IsMissingPlayer(int id);
/// For the end of a message.
std::string LackOfPlayer(int id);
