#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"

// Actions on other action lists and on the log.
namespace Vek {

ENUMERATION(ListSource, InScene, AssetFile)

/// The list that an action names: one of a scene, or an asset. Valid only during a call.
struct ListTarget {
    ActionList* list;
    ActionListAsset* asset;

    ListTarget(ListSource source, ActionList* sceneList, ActionListAsset* assetFile)
        : list(source == ListSource::InScene ? sceneList : nullptr),
          asset(source == ListSource::AssetFile ? assetFile : nullptr) {}
    explicit operator bool() const { return list || asset; }
    const std::vector<std::shared_ptr<Action>>& Actions() const;
    ActionParameters* Parameters() const;  // those of its next run; null if it takes none
    bool Contains(const Action& action) const;
    bool IsRunning() const;  // any instance of an asset
    bool IsSkippable() const;
};

class ActionRunActionList final : public Action {
public:
    ACTION(
        ActionRunActionList, ActionList, "Run",
        "Runs any ActionList (either scene-based like Cutscenes, Triggers and Interactions, or ActionList assets). "
        "If the new ActionList takes parameters, this Action can be used to set them.")
    INNER_ENUMERATION(RunMode, RunOnly, SetParametersAndRun, SetParametersOnly)

    FIELD(ListSource, listSource, ListSource::InScene);
    FIELD(Engine::Ref<ActionList>, actionList);
    FIELD(int, constantID);
    FIELD(int, parameterID, -1);
    INPUT(Engine::Ref<ActionListAsset>, invActionList, assetParameterID);
    FIELD(bool, runFromStart, true);  // otherwise from jumpToAction, an index from 0
    INPUT(int, jumpToAction, jumpToActionParameterID);
    FIELD(Engine::Ref<Action>, jumpToActionActual);        // the same as a reference; takes precedence
    FIELD(bool, runInParallel);                            // false, as in older data, ends this list here
    FIELD(std::vector<ActionParameter>, localParameters);  // values for the list's parameters, in their order
    FIELD(std::vector<int>, parameterIDs);  // for each value, the parameter of this list that supplies it, or -1
    FIELD(bool, setParameters);             // short for RunMode::SetParametersAndRun
    FIELD(RunMode, runMode, RunMode::RunOnly);
    FIELD(bool, hasUpgradedAgain);  // false in older data, which matches parameters by order, not ID

    static std::shared_ptr<ActionRunActionList> CreateNew(ActionList* actionList, int startingActionIndex = 0);
    static std::shared_ptr<ActionRunActionList> CreateNew(ActionListAsset* asset, int startingActionIndex = 0);

    ListTarget Target() const { return {listSource, actionList, invActionList}; }
    int StartIndex() const;
    /// Writes the values that it hands over into the target's parameters. False if that is all it does.
    bool SendParameters(ActionParameters& target, bool toAsset);

    void Upgrade() override;
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;
    bool IsOnlyWaiting() const override;

private:
    RunMode PresentMode() const;
    bool WillGoOnAnyway() const;
    float Begin();
    bool IsStillRunning() const;
    bool isAwaitingDelay() const;  // the scene list was started and waits for its trigger time
    void SkipTarget();
    bool CanRunTarget() const;
    bool PrepareTarget();  // false if it only gets its values

    std::shared_ptr<ActiveList> run;  // that it has started
};

class ActionCheckActionList final : public ActionCheck {
public:
    ACTION(
        ActionCheckActionList, ActionList, "Check running",
        "Queries whether or not a supplied ActionList is currently running. By looping the If condition is not met "
        "field back onto itself, this will effectively “wait” until the supplied ActionList has completed before "
        "continuing.")
    FIELD(ListSource, listSource, ListSource::InScene);
    FIELD(bool, checkSelfSkipping);  // instead checks whether its own list is being skipped
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    OBJECT(ActionList, actionList, constantID, parameterID, runtimeActionList);

    static std::shared_ptr<ActionCheckActionList> CreateNew_CheckSelfIsSkipping();
    static std::shared_ptr<ActionCheckActionList> CreateNew_CheckOther(ActionList* actionList);
    static std::shared_ptr<ActionCheckActionList> CreateNew_CheckOther(ActionListAsset* actionListAsset);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override { isSkipping = true; }
    bool CheckCondition() override;
    void SetLastResult(int result) override;

private:
    ListTarget Target() const { return {listSource, runtimeActionList, runtimeActionListAsset}; }

    Engine::Ref<ActionListAsset> runtimeActionListAsset;
    bool isSkipping = false;
};

class ActionStopActionList final : public Action {
public:
    ACTION(ActionStopActionList, ActionList, "Kill",
           "Instantly stops a scene or asset-based ActionList from running.")
    FIELD(ListSource, listSource, ListSource::InScene);
    FIELD(Engine::Ref<ActionListAsset>, invActionList);
    OBJECT(ActionList, actionList, constantID, parameterID, runtimeActionList);
    FIELD(bool, killAllInstances);  // not used: all instances are always stopped

    static std::shared_ptr<ActionStopActionList> CreateNew(ActionList* actionList);
    static std::shared_ptr<ActionStopActionList> CreateNew(ActionListAsset* invActionList);

    float Run() override;
};

class ActionPauseActionList final : public Action {
public:
    ACTION(ActionPauseActionList, ActionList, "Pause or resume", "Pauses and resumes ActionLists.")
    INNER_ENUMERATION(PauseResume, Pause, Resume)  // it pauses after its current action; willWait awaits that

    FIELD(PauseResume, pauseResume, PauseResume::Pause);
    FIELD(ListSource, listSource, ListSource::InScene);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(bool, rerunPausedActions);  // when resuming: runs the last action again
    OBJECT(ActionList, actionList, constantID, parameterID, _runtimeActionList);

    static std::shared_ptr<ActionPauseActionList> CreateNew_Pause(ActionList* actionList, bool waitUntilFinish);
    static std::shared_ptr<ActionPauseActionList> CreateNew_Pause(ActionListAsset* asset, bool waitUntilFinish);
    static std::shared_ptr<ActionPauseActionList> CreateNew_Resume(ActionList* actionList, bool rerunLastAction);
    static std::shared_ptr<ActionPauseActionList> CreateNew_Resume(ActionListAsset* asset, bool rerunLastAction);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    ListTarget Target() const { return {listSource, _runtimeActionList, actionListAsset}; }
    void Resume();
    void Pause();

    std::vector<Engine::Ref<ActionList>> runtimeActionLists;  // those that haven't stopped yet
};

class ActionComment final : public Action {
public:
    ACTION(ActionComment, ActionList, "Comment", "Prints a comment for debug purposes.")
    INNER_ENUMERATION(VekLogType, No, AsInfo, AsWarning, AsError)

    FIELD(std::string, commentText);
    FIELD(VekLogType, vekLogType, VekLogType::AsInfo);

    static std::shared_ptr<ActionComment> CreateNew(const std::string& text, bool displayAsWarning = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    std::string convertedText;
};

}
