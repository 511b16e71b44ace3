#pragma once
#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"

/// Records that the player has finished the game. A screen may fade out at the same time.
class ClearProc : public Engine::Component {
public:
    COMPONENT(ClearProc)
    void SetClear() { Engine::Tasks::start(setClear()); }

private:
    static Engine::Routine setClear();
};
