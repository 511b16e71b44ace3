#pragma once
#include <string>

#include "engine/core/Field.h"

namespace Vek {

/// Items that make another one.
class Recipe {
public:
    FIELD(int, id);
    FIELD(std::string, label);
};

}
