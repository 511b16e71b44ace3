#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Shows the cursor and what it stands for now.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    void UpdateCursor() {}
    void DrawCursor() {}
};

}
