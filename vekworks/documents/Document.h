#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

/// A text in pages that the player can collect and read.
class Document {
public:
    FIELD(int, ID);
    FIELD(std::string, title);
};

}
