/*
 * Tracks which state a given objective is in, and converts this to and from short save texts. The
 * objective itself belongs to the inventory manager's data and is only referred to here. State
 * changes go through setCurrentStateID, which enforces the locks and announces each change.
 */
#include "vekworks/objectives/ObjectiveInstance.h"

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"

namespace Vek {

ObjectiveInstance::ObjectiveInstance(int objectiveID, int startingStateID) : currentStateID(startingStateID) {
    InventoryManager& manager = KickStarter::inventoryManager();
    linkedObjective = {manager.GetObjective(objectiveID), &manager};
    // An unknown state only causes a warning and is kept. CurrentState is then null, so no lock
    // applies and a valid state can still be set.
    if (linkedObjective && !CurrentState())
        VekDebug::LogWarning("Objective " + std::to_string(objectiveID) + " has no state " +
                             std::to_string(startingStateID));
}

ObjectiveInstance::ObjectiveInstance(std::string_view data) {
    const auto parts = Engine::split(data, ':');
    const auto objectiveID = parts.size() == 2 ? Engine::numberOfText<int>(parts[0]) : std::nullopt;
    // A state that isn't a number becomes 0, so "3:x" loads objective 3 in state 0. Without a
    // readable objective number, nothing is linked.
    if (objectiveID) *this = ObjectiveInstance(*objectiveID, Engine::numberOfText<int>(parts[1]).value_or(0));
}

void ObjectiveInstance::setCurrentStateID(int value) {
    if (!linkedObjective) return;
    const ObjectiveState* current = CurrentState();
    const bool isCompleted =
        current && current->stateType == ObjectiveStateType::Complete && linkedObjective->lockStateWhenComplete;
    const bool hasFailed =
        current && current->stateType == ObjectiveStateType::Fail && linkedObjective->lockStateWhenFail;
    // Comes before the lock check, so setting a locked objective to the state it already has logs
    // nothing and raises no event.
    if (value == currentStateID && current) return;
    if (isCompleted || hasFailed) {
        VekDebug::Log(std::string("Cannot update the state of ") + (isCompleted ? "completed" : "failed") +
                      " Objective " + linkedObjective->Title() + " as it is locked.");
    } else if (!linkedObjective->GetState(value)) {
        VekDebug::LogWarning("Cannot set the state of objective " + std::to_string(linkedObjective->ID) + " to " +
                             std::to_string(value) + " because it does not exist!");
    } else {
        currentStateID = value;
        // Called after the new state is stored, so that listeners read the new one.
        EventManager::Call_OnObjectiveUpdate(this);
    }
}

std::string ObjectiveInstance::SaveData() const {
    return linkedObjective ? std::to_string(linkedObjective->ID) + ":" + std::to_string(currentStateID) : "";
}

}
