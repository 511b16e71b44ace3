#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;
class Conversation;

ENUMERATION(ActionListType, PauseGameplay, RunInBackground)

/// Actions that run one after another, on an object of a scene:
///
///     {"class": "Cutscene", "actions": [
///         {"class": "ActionPause", "timeToPause": 2},
///         {"class": "ActionRandomCheck", "endings": [{"resultAction": "Skip", "skipAction": 0}, {}]},
///         {"class": "ActionComment", "commentText": "The tram is here."}]}
///
/// An action without endings is followed by the next one. One with several outputs can begin several lines; each
/// line has one action at work, and the list ends when no line is left.
class ActionList : public Engine::Component {
public:
    COMPONENT(ActionList)

    FIELD(std::vector<std::shared_ptr<Action>>, actions);
    FIELD(bool, isSkippable, true);
    FIELD(float, triggerTime);  // seconds before the first action
    FIELD(bool, autosaveAfter);
    FIELD(ActionListType, actionListType, ActionListType::PauseGameplay);
    FIELD(Engine::Ref<Conversation>, conversation);  // shown when the list has ended
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(ActionListSource, source, ActionListSource::InScene);
    FIELD(bool, unfreezePauseMenus, true);
    FIELD(bool, useParameters);
    FIELD(std::vector<ActionParameter>, parameters);
    FIELD(int, tagID);
    FIELD(bool, syncParamValues, true);  // with an asset: its parameters, not those here

    // ---- Running

    virtual void Interact() { Interact(0, true); }
    void Interact(int i, bool addToSkipQueue);
    void RunFromIndex(int i) { Interact(i, true); }
    /// Begins, and brings about at once what the list would have done in the end.
    void Skip(int i = 0);
    /// The same from where it is now. One that can't be skipped goes on in play.
    void SkipRest();
    virtual void Kill();
    /// Stops once the actions at work have ended, and can be resumed behind them.
    void Pause();
    void Resume(int startIndex, const std::vector<int>& newResumeIndices, const std::string& parameterData,
                bool rerunPreviousAction);
    /// Ends everything that is under way. The managers are not told.
    void ResetList();

    virtual bool IsRunning() const;
    bool AreActionsRunning() const;
    /// It has been begun, and its trigger time passes.
    bool IsDelayed() const { return isDelayed; }
    bool IsSkippable() const { return isSkippable && actionListType == ActionListType::PauseGameplay; }
    /// The player's skipping goes on from this action, which has asked whether there is any.
    void OnAskedWhetherSkipping(const Action* action);

    // ---- What it holds

    const std::vector<std::shared_ptr<Action>>& GetActions() const;
    int IndexOf(const Action* action) const;  // -1 for one that is not in it
    /// Where an ending of the kind Skip leads.
    int IndexOfTarget(const ActionEnd& ending) const;
    /// The next action that a line which comes to this place really runs; disabled ones are passed over.
    int FirstEnabled(int i) const;
    /// For an author, once: it leads back to itself from this action on.
    void WarnOfCircle(int i);
    /// Leaves one action to begin with.
    void Initialise();

    /// Those it runs with; none for a list that takes none.
    std::vector<ActionParameter>* RunParameters();
    ActionParameter* GetParameter(int parameterID);
    ActionParameter* GetParameter(const std::string& parameterLabel);
    int NumParameters() { return RunParameters() ? int(RunParameters()->size()) : 0; }
    std::string GetParameterData();
    void SetParameterData(const std::string& dataString);

    // Whether the player can point at the list's object.
    void TurnOn();
    void TurnOff();

    void onCreated() override;
    void onDisabled() override;

protected:
    void CutOff();
    virtual void BeginActionList(int i, bool addToSkipQueue);
    void FinishPause();
    virtual void PrintActionComment(Action& action);
    virtual void AddResumeToManager(int startIndex);
    /// A list that blocks the game although a menu pauses it can't wait by the game's clock.
    virtual bool RunsInRealTime() const { return false; }

    void PrintComment(Action& action, ActionListAsset* asset);
    void ProcessAction(int i);
    void CheckEndCutscene();

    std::vector<int> resumeIndices;
    bool isSkipping = false;
    bool pauseWhenActionFinishes = false;
    bool isChangingScene = false;

private:
    class Line;
    static constexpr int over = -1;           // stands for the index of the next action when there is none
    static constexpr int mostSkipped = 5000;  // actions; a loop that takes more has no end

    /// What a line has behind it.
    struct Past {
        int question = over;     // the first action that asked whether the list is skipped
        bool isSkipped = false;  // it goes on from there: what has ended by then isn't done again
    };
    struct Place {
        int i;
        bool isAtWork;  // the action has begun
        Past past;
    };

    void DownloadParameters();
    void ResetSkips();

    int RunAction(int i);
    float BeginAction(Action& action);
    bool IsAbandoned(Action& action, int begun) const;
    int FinishAction(Action& action, int i);
    int EndAction(Action& action, int i);
    int ChooseOutput(Action& action);
    int Follow(Action& action, int output, int i);
    int EndActionParallel(Action& action, int i);
    int ProcessActionEnd(const ActionEnd& ending, int i);
    int RunLinkedList(const ActionEnd& ending);
    bool NeedsRest();
    bool IsAloneInTheWay() const;

    void SkipRunning(Action& action);
    void StopLines();
    void BeginLater(bool addToSkipQueue);
    Engine::Routine KeepRunning(std::shared_ptr<Action> action, int i, float wait);
    template <class Wait>
    Engine::Routine GoOnAfter(Wait wait, int i);
    Engine::Routine EndCutscene();

    std::vector<Line*> lines;  // that have something before them
    Past past;                 // of the line that is just being taken forward
    int run = 0;               // counts resets: what is left of an earlier run no longer matters to the end
    int driving = 0;           // calls that are just taking a line forward
    bool isDelayed = false, isEnding = false;
    int skipIteractions = 0;
    int64_t frame = 0;
    int actionsInFrame = 0;
    int selfJumps = 0;  // in a row
    bool hasWarned = false, hasWarnedOfCircle = false;
};

/// A list that is run by name, for example when a scene starts.
class Cutscene : public ActionList {
public:
    COMPONENT(Cutscene)
};

/// What happens when something is used.
class Interaction : public ActionList {
public:
    COMPONENT(Interaction)
};

/// What follows when something is said.
class DialogueOption : public ActionList {
public:
    COMPONENT(DialogueOption)
};

}
