#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Makes a thing light up.
class Highlight : public Registered<Highlight> {
public:
    COMPONENT(Highlight)

    void _Update() {}
};

}
