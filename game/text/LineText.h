#pragma once
#include <string>

namespace LineText {

/// A speech line as the player reads it: in the language of the options, or as it was written where that has none.
/// "" without such a line.
std::string Of(int lineID);

}
