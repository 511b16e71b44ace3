#pragma once
#include <functional>
#include <string>

#include "engine/frame/Routine.h"
#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActiveList.h"
#include "vekworks/actionlist/Ongoing.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Action;

/// Keeps track of the lists running in its scene, of whether they block gameplay, and of what is skipped together
/// with a cutscene. Lists from assets are in ActionListAssetManager.
class ActionListManager : public Engine::Component {
public:
    COMPONENT(ActionListManager)

    const Vek::ActiveLists& ActiveLists() const { return activeLists; }
    void DrawStatus() const { ActiveList::DrawStatus("ActionLists running:", activeLists); }
    void AddToList(ActionList* actionList, bool addToSkipQueue, int startIndex);
    void AddToList(std::shared_ptr<ActiveList> activeList) { activeLists.push_back(std::move(activeList)); }
    void EndList(ActionList* actionList);
    void EndList(ActiveList& activeList);
    /// Removes and returns the conversation that was to follow the list; null if there was none. Without a list, the one
    /// that would follow next, unless the player is free until then.
    Conversation* TakeConversationOnEnd(const ActionList* actionList = nullptr);
    bool IsListRunning(const ActionList* actionList) const;
    /// Null if the list isn't running, paused or waiting to be skipped.
    std::shared_ptr<ActiveList> RecordOf(const ActionList* actionList) const;
    bool IsListRegistered(const ActionList* actionList) const { return RecordOf(actionList) != nullptr; }

    /// Ignores a list that contains `actionToIgnore`.
    bool IsGameplayBlocked(const Action* actionToIgnore = nullptr, bool showSaveDebug = false) const;
    /// True if a list that blocks gameplay may keep running under a menu that pauses the game.
    bool IsGameplayBlockedAndUnfrozen() const;

    // ---- Skipping. Lists aren't restarted: each one skips ahead from where it is. The queue starts with the first
    // list that can be skipped and is cleared when gameplay resumes.

    bool CanAddToSkipQueue(const ActionList* actionList, bool originalValue);
    bool HasSkipQueue() const;
    bool IsInSkippableCutscene() const;
    /// Called when the player skips.
    void EndCutscene();
    /// Called by a skippable list after each action, with whatever that action has left running.
    void LeaveGoingOn(Ongoing work);
    /// Remembers the current player character, to switch back to it when the cutscene is skipped.
    void NotePlayer();
    /// Forgets what would be skipped. Does nothing while gameplay is blocked, unless the flag is set.
    void ResetSkipVars(bool ignoreBlockCheck = false);
    void ResetSkippableData() { ResetSkipVars(true); }

    // ---- All lists

    void KillAllLists();
    void ForgetPausedLists();  // they can't be resumed any more
    static void KillAll();
    void KillAllFromScene(int sceneIndex);
    void KillAllFromScene(const std::string& sceneName);

    void AssignResumeIndices(const ActionList* actionList, const std::vector<int>& resumeIndices);
    void Resume(ActionList* actionList, bool rerunPausedActions = false);

    /// The scene's list for changed variables runs when the player gets control. What that list itself changes doesn't
    /// count, otherwise it would run forever.
    void VariableChanged(const ActionList* by = nullptr);
    void PurgeLists();
    /// True if a running list will autosave when it ends.
    bool IsAutosaveAhead() const;
    /// True if a saved game can resume all lists that block gameplay now, apart from the one with this action.
    bool CanGoOnLater(const Action* actionToIgnore = nullptr) const;
    /// Called by an action that shows something which saves don't contain, such as the window of a talk. One that is skipped
    /// can note itself after ForgetShown instead: then it is shown where the skipping stops.
    void NoteShown(ActionList& list, const Action& action) { Note(shown, list, action); }
    bool IsAnythingShown() const { return !shown.empty(); }
    /// Called when nothing is left of all that.
    void ForgetShown() { shown.clear(); }
    /// The same for an action that has changed the scene while the player had no control. It is forgotten once they have:
    /// then the scene's own list for loading brings back whatever counts.
    void NoteChanged(ActionList& list, const Action& action) { Note(changed, list, action); }
    /// Resumes the lists of a loaded game, one after another, whenever the player would have control. The latest comes
    /// first, because the others may have waited for it.
    void GoOnAsSaved() { startRoutine(WaitAndGoOn()); }
    bool IsToGoOn() const { return NextToGoOn() != nullptr; }  // such lists are left
    /// Called when a question begins. It is shown once these lists are over, so a loaded game goes on with them first.
    void PutBlockingFirst();
    /// Called when another scene has opened before they had gone on. Only those that survive this still will.
    void ForgetSaved();
    /// Takes over the running lists of the previous main scene's manager.
    void TakeOver(ActionListManager& former);

    std::string GetSaveData(SubScene* subScene);
    void LoadData(const std::string& dataString, SubScene* subScene = nullptr);

    void onEnabled() override;

private:
    static void Note(Vek::ActiveLists& notes, ActionList& list, const Action& action);
    void BringBackShown();
    void ForgetChanged();
    std::shared_ptr<ActiveList> NextToGoOn() const;
    Engine::Routine WaitAndGoOn();
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void OnEnterGameState(GameState gameState);
    void KillAllWhere(const std::function<bool(const ActiveList&)>& fits);

    Vek::ActiveLists activeLists;
    Vek::ActiveLists shown, changed;  // each for a single action
    bool playCutsceneOnVarChange = false;
    std::vector<Ongoing> goingOn;
    int playerIDOnStartQueue = 0;
    bool noPlayerOnStartQueue = false;
};

}
