#pragma once
#include "engine/scene/Component.h"

/// Lets the hints below it glide to their places, beside each other in rows.
class HintRows : public Engine::Component {
public:
    COMPONENT(HintRows)
    FIELD(float, spacing, 0);
    FIELD(float, width, 0);  // of the longest row
    void onFrame() override;
};
