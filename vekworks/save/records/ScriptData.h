#pragma once
#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// What one remembering component wrote, and the constant id of its object.
class ScriptData {
public:
    static constexpr bool isValue = true;
    FIELD(int, objectID);
    FIELD(SavedText, data);
};

}
