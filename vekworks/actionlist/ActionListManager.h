#pragma once
#include <array>
#include <ranges>
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActiveList.h"
#include "vekworks/actionlist/ChangedVariables.h"
#include "vekworks/actionlist/CutsceneSkip.h"
#include "vekworks/actionlist/Resumption.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Action;

/// Keeps track of the lists running in its scene, of whether they block gameplay, and of what is skipped together
/// with a cutscene. Lists from assets are in ActionListAssetManager.
class ActionListManager : public Engine::Component {
public:
    COMPONENT(ActionListManager)

    Resumption resumption{*this};  // of a loaded game
    CutsceneSkip skip;

    // ---- Records

    const Vek::ActiveLists& ActiveLists() const { return activeLists; }
    /// The records of this scene's lists, then those of assets.
    auto AllActiveLists() const {
        return std::array{&activeLists, &ActiveListsOfAssets()} |
               std::views::transform([](const Vek::ActiveLists* lists) -> const auto& { return *lists; }) |
               std::views::join;
    }
    /// The same for loops in which lists can begin or end.
    Vek::ActiveLists CopyOfActiveLists() const;
    /// The one that began last among those that fit; null if there is none.
    template <class Fits>
    std::shared_ptr<ActiveList> LatestOf(Fits fits) const {
        std::shared_ptr<ActiveList> latest;
        for (const auto& record : AllActiveLists())
            if (fits(*record) && (!latest || record->Number() >= latest->Number())) latest = record;
        return latest;
    }
    /// Null if the list isn't running, paused or to go on later.
    std::shared_ptr<ActiveList> RecordOf(const ActionList* actionList) const;
    bool IsListRegistered(const ActionList* actionList) const { return RecordOf(actionList) != nullptr; }
    bool IsListRunning(const ActionList* actionList) const;
    void DrawStatus() const { ActiveList::DrawStatus("ActionLists running:", activeLists); }

    // ---- Called by lists. `run` is the record that whoever starts one has already.

    void AddToList(ActionList* actionList, bool addToSkipQueue, int startIndex,
                   std::shared_ptr<ActiveList> run = nullptr);
    void AddToList(std::shared_ptr<ActiveList> activeList) { activeLists.push_back(std::move(activeList)); }
    void AssignResumeIndices(const ActionList* actionList, const std::vector<int>& resumeIndices);
    void EndList(ActionList* actionList);
    void EndList(ActiveList& activeList);
    void Resume(ActionList* actionList, bool rerunPausedActions = false);

    // ---- Blocking gameplay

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
    /// Forgets what would be skipped. Does nothing while gameplay is blocked, unless the flag is set.
    void ResetSkipVars(bool ignoreBlockCheck = false);
    void ResetSkippableData() { ResetSkipVars(true); }

    // ---- Stopping lists early

    void KillAllLists();
    static void KillAll();
    void KillAllFromScene(int sceneIndex);
    void KillAllFromScene(const std::string& sceneName);
    void ForgetPausedLists();  // they can't be resumed any more

    // ---- The game around them

    /// Told by whoever changes one, with the list that does so.
    void VariableChanged(const ActionList* by = nullptr) { changedVariables.Note(by); }
    /// Removes the records of lists that are over, and autosaves if one of them asks for it.
    void PurgeLists();
    /// True if a running list will autosave when it ends.
    bool IsAutosaveAhead() const;
    /// Takes over the running lists of the previous main scene's manager.
    void TakeOver(ActionListManager& former);

    std::string GetSaveData(SubScene* subScene);
    void LoadData(const std::string& dataString, SubScene* subScene = nullptr);

    void onEnabled() override;

private:
    static const Vek::ActiveLists& ActiveListsOfAssets();
    void OnEndActionList(ActionList* actionList, ActionListAsset* actionListAsset, bool isSkipping);
    void OnEnterGameState(GameState gameState);

    Vek::ActiveLists activeLists;
    ChangedVariables changedVariables;
};

}
