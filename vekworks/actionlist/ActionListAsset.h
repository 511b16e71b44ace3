#pragma once
#include <memory>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/actionlist/ActionList.h"

namespace Vek {

class RuntimeActionList;

/// An action list that belongs to no scene: {"class": "ActionListAsset", "actions": […]}. Each run is a
/// RuntimeActionList on an object of its own, with its own parameters.
class ActionListAsset : public Engine::Asset {
public:
    OBJECT_CLASS(ActionListAsset)

    FIELD(std::vector<std::shared_ptr<Action>>, actions);
    FIELD(bool, isSkippable, true);
    FIELD(ActionListType, actionListType, ActionListType::PauseGameplay);
    FIELD(bool, autosaveAfter);
    FIELD(bool, unfreezePauseMenus, true);  // a list started from a menu that pauses the game lets it continue
    FIELD(bool, useParameters);
    FIELD(bool, canRunMultipleInstances);
    FIELD(bool, canSurviveSceneChanges);                 // only if the player can't skip it
    FIELD(bool, revertToDefaultParametersAfterRunning);  // otherwise the next run gets the same values again
    FIELD(std::vector<ActionParameter>, parameters);     // the defaults
    FIELD(int, tagID);

    // These start a new run. To skip the list or continue with a conversation, see AdvGame::RunActionListAsset.
    void Interact();
    void Interact(const std::vector<ActionParameter>& newParameters);
    RuntimeActionList* Interact(int parameterID, int parameterValue);
    void RunFromIndex(int i);
    bool IsSkippable() const { return isSkippable && actionListType == ActionListType::PauseGameplay; }
    bool SurvivesSceneChanges() const { return canSurviveSceneChanges && !IsSkippable(); }
    bool Contains(const Action* action) const;
    /// True if it would only say something now, and change nothing.
    bool OnlySpeaks() const;

    /// The parameters for the next run, in the order of `parameters`; null if the list takes none.
    std::vector<ActionParameter>* GetParameters();
    ActionParameter* GetParameter(int parameterID);
    const std::vector<ActionParameter>& DefaultParameters() const { return parameters; }
    /// For the next run, by parameter ID.
    void AssignParameterValues(const std::vector<ActionParameter>& newParameters);
    void ResetParameters() { runtimeParameters.clear(); }
    void AfterDownloading();  // once a run has copied the parameters
    /// Discards what earlier runs have left in any list asset.
    static void ResetAll();

    std::vector<RuntimeActionList*> GetRuntimeInstances() const;
    void KillAllInstances();

    void finish() override;

private:
    void ResetValues();

    std::vector<ActionParameter> runtimeParameters;
};

}
