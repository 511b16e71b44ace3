#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "vekworks/actionlist/ActionParameter.h"

namespace Vek {

class Action;
class ActionList;
class ActionListAsset;
class Conversation;
class RuntimeActionList;
class SubScene;

/// What is known of a list that runs, is paused, or is to be skipped with the cutscene it belongs to.
class ActiveList {
public:
    Engine::Ref<ActionList> actionList;
    Engine::Ref<ActionListAsset> actionListAsset;  // none for a scene list
    int startIndex = 0;
    bool inSkipQueue = false;
    std::vector<int> resumeIndices;  // where it was paused
    Engine::Ref<Conversation> conversationOnEnd;
    std::string parameterData;  // to resume with: of an asset, whose runtime list has gone, or of a saved game
    bool gamePausedWhenStarted;

    ActiveList();
    ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex);
    ~ActiveList() { SetRunning(false); }
    ActiveList(const ActiveList&) = delete;

    bool IsRunning() const { return isRunning && actionList; }
    /// It runs, and not in the background.
    bool PausesGameplay() const { return pausesGameplay && actionList; }
    static bool AnyPausesGameplay() { return pausing > 0; }  // asked several times a frame
    /// False for one that can be forgotten.
    bool IsNecessary() const { return IsRunning() || inSkipQueue || !resumeIndices.empty(); }
    bool WantsAutosave() const;  // behind its end
    /// Forgets those that aren't necessary. True if one of them wants an autosave.
    static bool Purge(std::vector<std::shared_ptr<ActiveList>>& lists);
    bool IsFor(const ActionList* list) const { return list && actionList == list; }
    bool IsFor(const ActionListAsset* asset) const { return asset && actionListAsset == asset; }
    /// It blocks the game, and goes on under the menu that was open when it began.
    bool CanUnfreezePauseMenus() const;
    bool Contains(const Action* action) const;
    bool IsSkippable() const;

    void ClearNecessity() { resumeIndices.clear(); }
    void Reset(bool removeFromSkipQueue);
    /// Brings the list to its end at once, if it runs.
    void Skip();
    void UpdateParameterData();
    void KeepParameters();
    void SetResumeIndices(const std::vector<int>& indices) { resumeIndices = indices; }
    /// An asset's list resumes as the runtime list given, another one as itself.
    void Resume(RuntimeActionList* runtimeActionList = nullptr, bool rerunPausedActions = false);
    Conversation* GetConversationOnEnd() const { return conversationOnEnd; }
    void RunConversation();
    /// If a game that is saved now can go on with it: the action behind which it would. Else none.
    const Action* ActionToGoOnBehind() const;
    /// It ran when the game was saved, and has yet to go on.
    bool IsToGoOn() const { return isToGoOn; }
    /// In the status window, if it runs.
    void ShowGUI() const;
    /// All that run, below the heading.
    static void DrawStatus(const char* heading, const std::vector<std::shared_ptr<ActiveList>>& lists);
    /// Begins at its start index, to be skipped with the cutscene. An asset's list is a new one, with the
    /// parameters that were kept. Without a list it is the conversation's turn at once.
    void RunAgain();

    // ---- As text, "12:3]5:0:1:0::…": the list; the indices to resume behind; the one it began from; whether it is
    // to be skipped; whether it runs; the conversation that follows; its parameters.

    std::string GetSaveData(SubScene* subScene) const;
    /// Makes the record known to its manager again if its list can still be found. It does not run until it is
    /// resumed.
    static void LoadData(std::string_view dataString, SubScene* subScene);

private:
    void SetRunning(bool on);

    std::vector<ActionParameter> keptParameters;
    bool isRunning = false, pausesGameplay = false, isToGoOn = false;
    inline static int pausing = 0;
};

using ActiveLists = std::vector<std::shared_ptr<ActiveList>>;

/// The first that is for the list, or none. Kept, for what is done to it may take it off.
std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records);

}
