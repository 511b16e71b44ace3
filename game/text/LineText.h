#pragma once
#include <string>

namespace LineText {

/// A speech line in the player's language, or the original if there is no translation. "" if there is no such line.
std::string Of(int lineID);

}
