#pragma once
#include "vekworks/savetext/SavedText.h"

namespace Vek {

/// The start of every record that a remembering component writes.
class RememberData {
public:
    FIELD(int, objectID);
    FIELD(bool, savePrevented);
};

class ColliderData : public RememberData {
public:
    FIELD(bool, isOn);
};

}
