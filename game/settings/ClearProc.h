#pragma once
#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"

/// Notes that the player has seen the end of the game. A screen may go while it does.
class ClearProc : public Engine::Component {
public:
    COMPONENT(ClearProc)
    void SetClear() { Engine::Tasks::start(setClear()); }

private:
    static Engine::Routine setClear();
};
