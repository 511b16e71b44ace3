/*
 * Keeps each started objective as a shared instance in one of two lists, the active player's or
 * the one common to all players, and turns both lists to and from save text. Lookups search the
 * player's list first. Setting a state changes the instance found or makes a new one, while
 * another player's objectives are read from their save record, changed and written back. The
 * selection holds its own share of an instance, so it has to be dropped when the lists are
 * replaced by loaded ones, or it would outlive them.
 */
#include "vekworks/objectives/RuntimeObjectives.h"

#include <algorithm>

#include "engine/core/Split.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace {

using Instance = std::shared_ptr<ObjectiveInstance>;

// Gives the first match or null. Instances whose Objective() is null are passed over, so the ID is
// never read through a null pointer.
Instance findIn(const RuntimeObjectives::Instances& list, int objectiveID) {
    for (const Instance& one : list)
        if (one->Objective() && one->Objective()->ID == objectiveID) return one;
    return nullptr;
}

// Reads the text that RecordPlayerObjectiveData writes. A piece whose objective can't be found is
// dropped: "3:1|10:0" gives only objective 3 if there is no objective 10.
RuntimeObjectives::Instances instancesIn(std::string_view data) {
    RuntimeObjectives::Instances found;
    for (const std::string_view piece : Engine::split(data, '|'))
        if (const auto one = std::make_shared<ObjectiveInstance>(piece); one->Objective()) found.push_back(one);
    return found;
}

/// True if each player has their own state of this objective and this isn't the active player.
bool isOtherPlayers(int objectiveID, int playerID) {
    // A negative playerID counts as the active player, so callers then use the lists in memory.
    return KickStarter::inventoryManager().ObjectiveIsPerPlayer(objectiveID) && playerID >= 0 &&
           playerID != KickStarter::saveSystem().CurrentPlayerID();
}

/// Empty if the player is unknown.
RuntimeObjectives::Instances instancesOf(int playerID) {
    // These are new instances built from the saved text. Changing them has no effect on the player
    // until they are recorded and assigned again.
    const PlayerData* record = KickStarter::saveSystem().GetPlayerData(playerID);
    return record ? RuntimeObjectives::ExtractPlayerObjectiveData(*record) : RuntimeObjectives::Instances();
}

}

// ---- Lookup

Instance RuntimeObjectives::Find(int objectiveID) const {
    const Instance own = findIn(playerObjectiveInstances, objectiveID);
    return own ? own : findIn(globalObjectiveInstances, objectiveID);
}

// The lists keep the ownership. The pointer can dangle once the objective is cancelled, cleared or
// replaced by loaded data, so callers shouldn't hold on to it.
ObjectiveInstance* RuntimeObjectives::GetObjective(int objectiveID) const {
    return Find(objectiveID).get();
}

std::vector<ObjectiveInstance*> RuntimeObjectives::GetObjectives() const {
    std::vector<ObjectiveInstance*> found;
    for (const Instances* list : {&playerObjectiveInstances, &globalObjectiveInstances})
        for (const Instance& one : *list) found.push_back(one.get());
    return found;
}

std::vector<ObjectiveInstance*> RuntimeObjectives::GetObjectives(ObjectiveDisplayType displayType) const {
    std::vector<ObjectiveInstance*> found = GetObjectives();
    std::erase_if(found, [&](const ObjectiveInstance* one) {
        // An instance without a current state matches no display type and is left out.
        const ObjectiveState* state = one->CurrentState();
        return !state || !state->DisplayTypeMatches(displayType);
    });
    return found;
}

std::vector<ObjectiveInstance*> RuntimeObjectives::GetObjectives(ObjectiveStateType stateType) const {
    // The cast goes by number, so each ObjectiveStateType must keep the same value as the
    // ObjectiveDisplayType that shows it.
    return GetObjectives(ObjectiveDisplayType(int(stateType)));
}

ObjectiveState* RuntimeObjectives::GetObjectiveState(int objectiveID) const {
    const Instance found = Find(objectiveID);
    return found ? found->CurrentState() : nullptr;
}

ObjectiveState* RuntimeObjectives::GetObjectiveState(int objectiveID, int playerID) const {
    if (!isOtherPlayers(objectiveID, playerID)) return GetObjectiveState(objectiveID);
    const Instance found = findIn(instancesOf(playerID), objectiveID);
    return found ? found->CurrentState() : nullptr;
}

// ---- Changing states

void RuntimeObjectives::SetObjectiveState(int objectiveID, int newStateID, bool selectAfter) {
    // A known objective stays in its list and only changes its state. What follows this block is
    // for one that is set for the first time.
    if (const Instance known = Find(objectiveID)) {
        known->setCurrentStateID(newStateID);
        if (selectAfter) setSelectedObjective(known.get());
        return;
    }
    const auto made = std::make_shared<ObjectiveInstance>(objectiveID, newStateID);
    // The instance looks up its own definition, so an unknown ID only shows after it has been
    // made. It is then discarded before it reaches a list.
    if (!made->Objective()) {
        VekDebug::LogWarning("Cannot set the state of objective " + std::to_string(objectiveID) +
                             " because that ID does not exist!");
        return;
    }
    // Where players can't be switched, a perPlayer objective goes into the global list as well and
    // is saved with the main data.
    const bool isOwn = made->Objective()->perPlayer && SettingsManager::CanSwitchPlayers();
    (isOwn ? playerObjectiveInstances : globalObjectiveInstances).push_back(made);
    PlayerMenus::ResetInventoryBoxes();
    if (selectAfter) setSelectedObjective(made.get());
    // Comes last, so that listeners already find the objective in its list and, with selectAfter,
    // selected.
    EventManager::Call_OnObjectiveUpdate(made.get());
}

void RuntimeObjectives::SetObjectiveState(int objectiveID, ObjectiveStateType newStateType, bool selectAfter) {
    const Objective* objective = InventoryManager::FindObjective(objectiveID);
    if (!objective) return;
    // Searches from the back. If states 0, 1 and 2 are active, complete and complete, asking for
    // complete sets state 2. With no state of the type, nothing changes.
    const auto last = std::find_if(objective->states.rbegin(), objective->states.rend(),
                                   [&](const ObjectiveState& state) { return state.stateType == newStateType; });
    if (last != objective->states.rend()) SetObjectiveState(objectiveID, last->ID, selectAfter);
}

void RuntimeObjectives::SetObjectiveState(int objectiveID, int newStateID, int playerID) {
    // The literal false picks the overload that takes a bool. An int in its place would pick this
    // method again.
    if (!isOtherPlayers(objectiveID, playerID)) return SetObjectiveState(objectiveID, newStateID, false);
    // The other player has no list in memory, so the whole saved list is unpacked, changed and
    // packed again. No event is raised here and no menu is reset.
    Instances theirs = instancesOf(playerID);
    if (const Instance known = findIn(theirs, objectiveID))
        known->setCurrentStateID(newStateID);
    else
        theirs.push_back(std::make_shared<ObjectiveInstance>(objectiveID, newStateID));
    KickStarter::saveSystem().AssignObjectivesToPlayer(RecordPlayerObjectiveData(theirs), playerID);
}

void RuntimeObjectives::CancelObjective(int objectiveID) {
    // This shared pointer keeps the instance alive after it is erased, which the comparison with
    // the selection below relies on.
    const Instance found = Find(objectiveID);
    if (!found) return;
    // The global list is only searched if nothing was erased from the player's own.
    if (!std::erase(playerObjectiveInstances, found)) std::erase(globalObjectiveInstances, found);
    if (selectedObjectiveInstance == found) DeselectObjective();
    PlayerMenus::ResetInventoryBoxes();
}

void RuntimeObjectives::setSelectedObjective(ObjectiveInstance* value) {
    // The value must already be owned by a shared pointer, or shared_from_this throws. The local
    // copy keeps the instance alive during the event even if a listener changes the selection.
    // Deselecting raises no event.
    const Instance instance = selectedObjectiveInstance = value ? value->shared_from_this() : nullptr;
    if (instance) EventManager::Call_OnObjectiveSelect(instance.get());
}

void RuntimeObjectives::ClearUniqueToPlayer() {
    playerObjectiveInstances.clear();
    PlayerMenus::ResetInventoryBoxes();
}

void RuntimeObjectives::ClearAll() {
    globalObjectiveInstances.clear();
    // Follows the clearing of the global list, so both lists are empty when the menus are reset.
    ClearUniqueToPlayer();
    DeselectObjective();
}

// ---- Saving

std::string RuntimeObjectives::RecordPlayerObjectiveData(const Instances& objectiveInstances) {
    return Engine::joined(objectiveInstances, "|", &ObjectiveInstance::SaveData);
}

RuntimeObjectives::Instances RuntimeObjectives::ExtractPlayerObjectiveData(const PlayerData& playerData) {
    return instancesIn(playerData.playerObjectivesData);
}

RuntimeObjectives::Instances RuntimeObjectives::ExtractGlobalObjectiveData(const MainData& mainData) {
    return instancesIn(mainData.globalObjectivesData);
}

MainData& RuntimeObjectives::SaveGlobalObjectives(MainData& mainData) const {
    mainData.globalObjectivesData = RecordPlayerObjectiveData(globalObjectiveInstances);
    return mainData;
}

void RuntimeObjectives::AssignGlobalObjectives(const MainData& mainData) {
    // The old instances are about to leave the list, and the selection would otherwise keep one
    // that no lookup can find.
    DeselectObjective();
    globalObjectiveInstances = ExtractGlobalObjectiveData(mainData);
    PlayerMenus::ResetInventoryBoxes();
}

PlayerData& RuntimeObjectives::SavePlayerObjectives(PlayerData& playerData) const {
    playerData.playerObjectivesData = RecordPlayerObjectiveData(playerObjectiveInstances);
    return playerData;
}

void RuntimeObjectives::AssignPlayerObjectives(const PlayerData& playerData) {
    // This drops the selection even if it was a global objective, which itself stays in its list.
    DeselectObjective();
    playerObjectiveInstances = ExtractPlayerObjectiveData(playerData);
    PlayerMenus::ResetInventoryBoxes();
}

}
