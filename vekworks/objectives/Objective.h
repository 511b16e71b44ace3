#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

class ObjectiveState {
public:
    FIELD(int, ID);
    FIELD(std::string, label);
};

/// A task for the player, in one of its states.
class Objective {
public:
    FIELD(int, ID);
    FIELD(std::string, title);
    FIELD(std::vector<ObjectiveState>, states, {.ID = 0, .label = "Started"}, {.ID = 1, .label = "Completed"});

    ObjectiveState* GetState(int stateID) {
        for (ObjectiveState& state : states)
            if (state.ID == stateID) return &state;
        return nullptr;
    }
};

/// A task that was given, and the state it is in now.
class ObjectiveInstance {
public:
    Objective* linkedObjective = nullptr;
    int currentStateID = 0;

    Objective* GetObjective() const { return linkedObjective; }
    ObjectiveState* CurrentState() const {
        return linkedObjective ? linkedObjective->GetState(currentStateID) : nullptr;
    }
};

}
