#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Draws the painted background behind a scene's figures.
class BackgroundCamera : public Registered<BackgroundCamera> {
public:
    COMPONENT(BackgroundCamera)

    void UpdateRect() {}
};

}
