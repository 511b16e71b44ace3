#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;
class ActiveList;
class Conversation;

ENUMERATION(ActionListType, PauseGameplay, RunInBackground)

/// Actions that run one after another, on an object of a scene:
///
///     {"class": "Cutscene", "actions": [
///         {"class": "ActionPause", "timeToPause": 2},
///         {"class": "ActionRandomCheck", "endings": [{"resultAction": "Skip", "skipAction": 0}, {}]},
///         {"class": "ActionComment", "commentText": "The tram is here."}]}
///
/// After an action without endings the next one runs. An action with several outputs can start several lines, which
/// run in parallel. Each line runs one action at a time, and the list ends when no line is left.
class ActionList : public Engine::Component {
public:
    COMPONENT(ActionList)

    FIELD(std::vector<std::shared_ptr<Action>>, actions);
    FIELD(bool, isSkippable, true);
    FIELD(float, triggerTime);  // seconds before the first action
    FIELD(bool, autosaveAfter);
    FIELD(ActionListType, actionListType, ActionListType::PauseGameplay);
    FIELD(Engine::Ref<Conversation>, conversation);  // shown when the list ends
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(ActionListSource, source, ActionListSource::InScene);
    FIELD(bool, unfreezePauseMenus, true);  // see ActionListAsset
    FIELD(bool, useParameters);
    FIELD(std::vector<ActionParameter>, parameters);
    FIELD(int, tagID);
    FIELD(bool, syncParamValues, true);  // for an asset: use its parameters, not the ones here

    // ---- Running

    virtual void Interact() { Interact(0, true); }
    /// `addToSkipQueue`: it is skipped together with a cutscene that is already running.
    /// `run`: the record that whoever starts the list already has. It says what follows, in place of `conversation`.
    void Interact(int i, bool addToSkipQueue, std::shared_ptr<ActiveList> run = nullptr);
    void RunFromIndex(int i) { Interact(i, true); }
    /// Starts the list and brings about at once everything it would have done.
    void Skip(int i = 0);
    /// The same for the rest of a running list. A list that can't be skipped just keeps running.
    void SkipRest();
    /// Stops it at once. It can't be resumed.
    virtual void Kill();
    /// Stops as soon as the running actions have ended. The list can be resumed after them.
    void Pause();
    /// For a list that is told to resume before it has stopped: the lines that have stopped already go on. False if it
    /// wasn't pausing.
    bool CallOffPause(bool rerunPreviousAction);
    void Resume(int startIndex, const std::vector<int>& newResumeIndices, const std::string& parameterData,
                bool rerunPreviousAction, std::shared_ptr<ActiveList> run = nullptr);
    /// Calls BringBack on the action with this index. Saves that don't tell what was shown bring back no changes of the
    /// scene, because the action may not have run.
    void BringBack(int i, bool hasRun);
    /// Stops everything in progress without telling the managers.
    void ResetList();

    virtual bool IsRunning() const;  // also between two actions
    bool AreActionsRunning() const;  // an action is waiting for something
    /// True while the list waits for its trigger time to pass.
    bool IsDelayed() const { return isDelayed; }
    /// As its type says, unless the present run holds the game all the same.
    bool RunsInBackground() const;
    bool IsSkippable() const { return isSkippable && actionListType == ActionListType::PauseGameplay; }
    /// The current action, if a saved game can resume after it or begin it again; otherwise null.
    const Action* ActionToGoOnBehind() const;
    /// Called when an action checks whether the list is being skipped. If the player skips later, the list goes
    /// back to this action.
    void OnAskedWhetherSkipping(const Action* action);

    // ---- Contents

    const std::vector<std::shared_ptr<Action>>& GetActions() const;   // those of `assetFile` if that is the source
    virtual ActionListAsset* AssetSource() const { return nullptr; }  // of which this is a run
    int IndexOf(const Action* action) const;                          // -1 if it isn't in the list
    /// The index of the first enabled action from i on.
    int FirstEnabled(int i) const;
    /// Where this run began or has been resumed.
    const std::vector<int>& ResumeIndices() const { return resumeIndices; }
    /// Warns the author, once, that the list loops back to itself from this action.
    void WarnOfCircle(int i);
    /// Resets the list to a single action.
    void Initialise();

    /// The parameters used for this run; null if the list takes none.
    std::vector<ActionParameter>* RunParameters();
    ActionParameter* GetParameter(int parameterID);
    ActionParameter* GetParameter(const std::string& parameterLabel);
    int NumParameters() { return RunParameters() ? int(RunParameters()->size()) : 0; }
    std::string GetParameterData();
    static std::string DataOf(const std::vector<ActionParameter>& parameters);
    void SetParameterData(const std::string& dataString);

    // Sets whether the player can point at the list's object.
    void TurnOn();
    void TurnOff();

    void onCreated() override;
    void onDisabled() override;

protected:
    void CutOff();
    void StopLines();
    /// Tells the manager that the list begins or resumes. False, with a warning, if there is none.
    virtual bool AddToManager(int startIndex, bool addToSkipQueue, std::shared_ptr<ActiveList> run);
    /// True for a list that blocks the game while a menu has paused it: the game's clock stands still then.
    virtual bool RunsInRealTime() const { return false; }

    bool isSkipping = false;
    bool isChangingScene = false;  // it waits for the next scene

private:
    static constexpr int over = -1;           // the "next action" index when there is none
    static constexpr int mostSkipped = 5000;  // actions; more than this means an endless loop

    struct Line {
        enum class State { Runs, Waits, ToBegin };  // its action runs, is waited for, or has yet to begin

        int i;  // its present or next action
        State state = State::ToBegin;
        int selfJumps = 0;        // in a row
        int question = over;      // the first action that checked whether the list is being skipped
        bool isReplayed = false;  // from there, in a skip: actions that had already ended aren't run again

        Line At(int next) const { return {.i = next, .question = question, .isReplayed = isReplayed}; }
    };
    using LineRef = std::shared_ptr<Line>;

    void DownloadParameters();
    void PrepareRun(const std::vector<int>& indices);
    void BeginLater(bool addToSkipQueue, std::shared_ptr<ActiveList> run = nullptr);
    void BeginActionList(int i, bool addToSkipQueue, std::shared_ptr<ActiveList> run = nullptr);
    void PrintActionComment(Action& action);

    LineRef Add(const Line& line) { return lines.emplace_back(std::make_shared<Line>(line)); }
    bool IsOn(const Line& line) const;  // false once the list has ended or begun anew
    void GoOn(const LineRef& line);
    bool RunAction(const LineRef& line);
    bool Prepare(Action& action);
    float BeginAction(Action& action);
    int FinishAction(Action& action, Line& line);
    int ChooseOutput(Action& action);
    int EndActionParallel(Action& action, const Line& line);
    int ProcessActionEnd(const Action& action, int output, const Line& line);
    int JumpToItself(const Line& line);
    int RunLinkedList(const ActionEnd& ending);
    bool MustWaitForNextFrame();
    bool BlocksGameplayAlone() const;

    void SkipRunning(Action& action);
    Engine::Routine KeepRunning(std::shared_ptr<Action> action, LineRef line, float wait);
    template <class Wait>
    Engine::Routine GoOnAfter(Wait wait, LineRef line);
    void CheckEndCutscene();
    void End();
    void GoOnBehind(const std::vector<int>& indices, bool rerunsThem);

    std::vector<LineRef> lines;  // all that aren't over
    bool isDelayed = false;
    std::vector<int> resumeIndices;
    std::optional<std::vector<int>> pausedBehind;  // while it pauses: the actions with which its lines have stopped

    // For finding endless loops
    int skipIteractions = 0;  // actions since skipping began
    int actionsInFrame = 0;   // in the frame with the number `frame`
    int64_t frame = 0;
    bool hasWarned = false;
};

/// A list that is run by name, for example when a scene starts.
class Cutscene : public ActionList {
public:
    COMPONENT(Cutscene)
};

/// Runs when something is used.
class Interaction : public ActionList {
public:
    COMPONENT(Interaction)
};

/// Runs when a dialogue option is chosen.
class DialogueOption : public ActionList {
public:
    COMPONENT(DialogueOption)
};

}
