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

/// Knows every list that runs in its scene, whether lists keep the player from playing, and what is skipped
/// together with a cutscene. The lists of assets are in ActionListAssetManager.
class ActionListManager : public Engine::Component {
public:
    COMPONENT(ActionListManager)

    const Vek::ActiveLists& ActiveLists() const { return activeLists; }
    void DrawStatus() const { ActiveList::DrawStatus("ActionLists running:", activeLists); }
    void AddToList(ActionList* actionList, bool addToSkipQueue, int startIndex);
    void AddToList(std::shared_ptr<ActiveList> activeList) { activeLists.push_back(std::move(activeList)); }
    void EndList(ActionList* actionList);
    void EndList(ActiveList& activeList);
    /// The conversation that was to follow the list, which no longer does; none if there was none.
    Conversation* TakeConversationOnEnd(const ActionList* actionList);
    bool IsListRunning(const ActionList* actionList) const;
    bool IsListRegistered(const ActionList* actionList) const;

    /// A list that holds `actionToIgnore` does not count.
    bool IsGameplayBlocked(const Action* actionToIgnore = nullptr, bool showSaveDebug = false) const;
    /// A list blocks that may run on under a menu that pauses the game.
    bool IsGameplayBlockedAndUnfrozen() const;

    // ---- Skipping. No list begins anew: each goes on from where it is. The queue begins with the first list that
    // can be skipped and ends when gameplay goes on.

    bool CanAddToSkipQueue(const ActionList* actionList, bool originalValue);
    bool HasSkipQueue() const;
    bool IsInSkippableCutscene() const;
    /// What the player's skipping does.
    void EndCutscene();
    /// By a list that can be skipped, behind an action that has ended.
    void LeaveGoingOn(Ongoing work);
    /// Skipping returns to whoever is played now.
    void NotePlayer();
    void ResetSkipVars(bool ignoreBlockCheck = false);
    void ResetSkippableData() { ResetSkipVars(true); }

    // ---- All together

    void KillAllLists();
    void ForgetPausedLists();
    static void KillAll();
    void KillAllFromScene(int sceneIndex);
    void KillAllFromScene(const std::string& sceneName);

    void AssignResumeIndices(const ActionList* actionList, const std::vector<int>& resumeIndices);
    void Resume(ActionList* actionList, bool rerunPausedActions = false);

    /// The scene's list for this runs as soon as the player can play.
    void VariableChanged() { playCutsceneOnVarChange = true; }
    void PurgeLists();
    /// One that runs wants it behind its end.
    bool IsAutosaveAhead() const;
    /// That of the only list which keeps the player from playing, if a game that is saved now can go on behind it.
    const Action* ActionToGoOnBehind() const;
    /// In a loaded game, as soon as the player could play.
    void GoOnAsSaved() { startRoutine(WaitAndGoOn()); }
    /// Goes on with what the manager of the scene that was the main one has begun.
    void TakeOver(ActionListManager& former);

    std::string GetSaveData(SubScene* subScene);
    void LoadData(const std::string& dataString, SubScene* subScene = nullptr);

    void onEnabled() override;

private:
    Engine::Routine WaitAndGoOn();
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void OnEnterGameState(GameState gameState);
    void KillAllWhere(const std::function<bool(const ActiveList&)>& fits);

    Vek::ActiveLists activeLists;
    bool playCutsceneOnVarChange = false;
    std::vector<Ongoing> goingOn;
    int playerIDOnStartQueue = 0;
    bool noPlayerOnStartQueue = false;
};

}
