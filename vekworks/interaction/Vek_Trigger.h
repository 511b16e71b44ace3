#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Runs a list when something comes into it.
class Vek_Trigger : public Registered<Vek_Trigger> {
public:
    COMPONENT(Vek_Trigger)

    void _Update() {}
};

}
