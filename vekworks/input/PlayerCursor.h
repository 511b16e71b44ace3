#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class Menu;

/// Shows the cursor and what it stands for now.
class PlayerCursor : public Engine::Component {
public:
    COMPONENT(PlayerCursor)

    Engine::Ref<Menu> limitCursorToMenu;

    int GetSelectedCursorID() const { return -1; }  // -1 for none
    void ResetSelectedCursor() {}
    void UpdateCursor() {}
    void DrawCursor() {}
};

}
