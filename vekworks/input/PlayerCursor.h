#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class Menu;

/// Shows the cursor and what it stands for now.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    Engine::Ref<Menu> limitCursorToMenu;

    void UpdateCursor() {}
    void DrawCursor() {}
};

}
