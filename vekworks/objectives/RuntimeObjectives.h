#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/objectives/ObjectiveInstance.h"

namespace Vek {

class MainData;
class PlayerData;

/// The objectives given to the active player and those shared by all players. An objective is added when its state
/// is first set.
class RuntimeObjectives : public Engine::Component {
public:
    COMPONENT(RuntimeObjectives)

    using Instances = std::vector<std::shared_ptr<ObjectiveInstance>>;

    void SetObjectiveState(int objectiveID, int newStateID, bool selectAfter = false);
    /// Uses the last state of this type.
    void SetObjectiveState(int objectiveID, ObjectiveStateType newStateType, bool selectAfter = false);
    /// For any player, active or not. An objective that isn't perPlayer changes for all.
    void SetObjectiveState(int objectiveID, int newStateID, int playerID);
    void CancelObjective(int objectiveID);

    // The player's own objectives come first.
    ObjectiveInstance* GetObjective(int objectiveID) const;
    std::vector<ObjectiveInstance*> GetObjectives() const;
    std::vector<ObjectiveInstance*> GetObjectives(ObjectiveDisplayType displayType) const;
    std::vector<ObjectiveInstance*> GetObjectives(ObjectiveStateType stateType) const;
    ObjectiveState* GetObjectiveState(int objectiveID) const;
    ObjectiveState* GetObjectiveState(int objectiveID, int playerID) const;

    /// The one whose details menus show.
    ObjectiveInstance* SelectedObjective() const { return selectedObjectiveInstance.get(); }
    void setSelectedObjective(ObjectiveInstance* value);
    void SelectObjective(int objectiveID) { setSelectedObjective(GetObjective(objectiveID)); }
    void DeselectObjective() { setSelectedObjective(nullptr); }

    void OnInitPersistentEngine() { ClearAll(); }
    void ClearUniqueToPlayer();
    void ClearAll();

    // ---- Saving: "3:1|10:0" are objectives and their states

    MainData& SaveGlobalObjectives(MainData& mainData) const;
    void AssignGlobalObjectives(const MainData& mainData);
    PlayerData& SavePlayerObjectives(PlayerData& playerData) const;
    void AssignPlayerObjectives(const PlayerData& playerData);
    static Instances ExtractPlayerObjectiveData(const PlayerData& playerData);
    static Instances ExtractGlobalObjectiveData(const MainData& mainData);
    static std::string RecordPlayerObjectiveData(const Instances& objectiveInstances);

private:
    std::shared_ptr<ObjectiveInstance> Find(int objectiveID) const;

    Instances playerObjectiveInstances, globalObjectiveInstances;
    std::shared_ptr<ObjectiveInstance> selectedObjectiveInstance;
};

}
