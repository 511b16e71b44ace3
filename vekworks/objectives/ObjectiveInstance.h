#pragma once
#include <memory>

#include "vekworks/objectives/Objective.h"

namespace Vek {

/// An objective that the player has been given, and its current state.
class ObjectiveInstance : public std::enable_shared_from_this<ObjectiveInstance> {
public:
    explicit ObjectiveInstance(int objectiveID, int startingStateID = 0);
    /// From SaveData, such as "3:1" for objective 3 in state 1. If that is invalid, it has no objective.
    explicit ObjectiveInstance(std::string_view data);

    Vek::Objective* Objective() const { return linkedObjective; }
    int CurrentStateID() const { return currentStateID; }
    /// Ignored if the objective is finished and locked, or doesn't have this state.
    void setCurrentStateID(int value);
    ObjectiveState* CurrentState() const {
        return linkedObjective ? linkedObjective->GetState(currentStateID) : nullptr;
    }
    std::string SaveData() const;

private:
    Engine::Ref<Vek::Objective> linkedObjective;
    int currentStateID = 0;
};

}
