#pragma once
#include "vekworks/core/ConstantID.h"

namespace Vek {

/// Puts a part of its object's state into saves, and back.
class Remember : public ConstantID {
public:
    COMPONENT(Remember)

    FIELD(bool, savePrevented);  // its object keeps the state it has

    bool SavePrevented() const { return savePrevented; }
    void setSavePrevented(bool value) { savePrevented = value; }
};

}
