#pragma once
#include "engine/scene/Component.h"

/// Lets the hints below it glide to their places, beside each other in rows.
class HintRows : public Engine::Component {
public:
    COMPONENT(HintRows)
    static constexpr int order = -1;  // before the hints, which fade
    FIELD(float, spacing, 0);
    FIELD(float, width, 0);  // of the longest row
    void onAfterFrame() override;
};
