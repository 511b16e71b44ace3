#pragma once
#include "engine/scene/Component.h"

/// Beside a line: what shows that a press goes on. It is faint while the letters come, and for as long as a press may
/// still have been meant to hurry them.
class NextSign : public Engine::Component {
public:
    COMPONENT(NextSign)
    FIELD(float, faintAlpha, 0.25f);
    FIELD(float, fadeTime, 0.1f);  // seconds

    void onEnabled() override;
    void onFrame() override;
};
