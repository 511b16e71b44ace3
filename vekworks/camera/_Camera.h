#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Describes a view that the main camera can take.
class _Camera : public Registered<_Camera> {
public:
    COMPONENT(_Camera)

    virtual void ResetTarget() {}
    virtual void _Update() {}
};

}
