#pragma once
#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// The data of one Remember component, with its constant ID.
class ScriptData {
public:
    static constexpr bool isValue = true;
    FIELD(int, objectID);
    FIELD(SavedText, data);
};

}
