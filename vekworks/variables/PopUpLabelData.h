#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

/// Labels that several variables can share.
class PopUpLabelData {
public:
    FIELD(int, id, 1);
    FIELD(std::vector<std::string>, labels);
    FIELD(int, lineID, -1);
    FIELD(bool, canTranslate, true);
};

}
