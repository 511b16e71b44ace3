#pragma once
#include "engine/scene/Component.h"

/// Lets the hints below it glide to their places. Those that are folded lie beside each other, and an open one may join
/// them. Each further open one begins a row of its own.
class HintRows : public Engine::Component {
public:
    COMPONENT(HintRows)
    FIELD(float, spacing, 0);
    void onFrame() override;
};
