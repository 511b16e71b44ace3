#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// A layer that moves slower or faster than the camera.
class Parallax2D : public Registered<Parallax2D> {
public:
    COMPONENT(Parallax2D)

    void UpdateOffset() {}
};

}
