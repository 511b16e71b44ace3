#pragma once
#include <memory>

#include "vekworks/objectives/Objective.h"

namespace Vek {

/// A task that was given, and the state it is in now.
class ObjectiveInstance : public std::enable_shared_from_this<ObjectiveInstance> {
public:
    explicit ObjectiveInstance(int objectiveID, int startingStateID = 0);
    explicit ObjectiveInstance(std::string_view data);  // "3:1"

    Vek::Objective* Objective() const { return linkedObjective; }
    int CurrentStateID() const { return currentStateID; }
    /// Refused where the task is over and locked, or has no such state.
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
