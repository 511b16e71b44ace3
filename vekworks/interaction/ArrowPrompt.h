#pragma once
#include "vekworks/core/Registered.h"

namespace Vek {

/// Arrows on the screen that ask the player for a direction.
class ArrowPrompt : public Registered<ArrowPrompt> {
public:
    COMPONENT(ArrowPrompt)

    void DrawArrows() {}
};

}
