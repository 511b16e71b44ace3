#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class Action;

/// Knows every list that runs in its scene, and whether they keep the player from playing.
class ActionListManager : public Engine::Component {
public:
    COMPONENT(ActionListManager)

    bool IsGameplayBlocked(Action* /*actionToIgnore*/ = nullptr, bool /*showSaveDebug*/ = false) const {
        return false;
    }
    /// A list blocks that may run on under a menu that pauses the game.
    bool IsGameplayBlockedAndUnfrozen() const { return false; }
    void KillAllLists() {}
};

}
