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

/// The record of a list that is running, paused, or to be skipped together with its cutscene.
class ActiveList {
public:
    Engine::Ref<ActionList> actionList;
    Engine::Ref<ActionListAsset> actionListAsset;  // null for a scene list
    int startIndex = 0;
    bool inSkipQueue = false;

    ActiveList();
    ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex);
    ~ActiveList() { SetRunning(false); }
    ActiveList(const ActiveList&) = delete;

    bool IsRunning() const { return isRunning && actionList; }
    /// True if it is running and not in the background.
    bool PausesGameplay() const { return pausesGameplay && actionList; }
    static bool AnyPausesGameplay() { return pausing > 0; }  // asked several times a frame
    /// False if the record can be removed.
    bool IsNecessary() const { return IsRunning() || inSkipQueue || isToGoOn || !resumeIndices.empty(); }
    bool WantsAutosave() const;  // when it ends
    /// Removes the records that are no longer necessary. True if one of them asks for an autosave.
    static bool Purge(std::vector<std::shared_ptr<ActiveList>>& lists);
    bool IsFor(const ActionList* list) const { return list && actionList == list; }
    bool IsFor(const ActionListAsset* asset) const { return asset && actionListAsset == asset; }
    /// True if it blocks gameplay and may keep running under the menu that was open when it started.
    bool CanUnfreezePauseMenus() const;
    bool Contains(const Action* action) const;
    bool IsSkippable() const;
    bool HasConstantID() const;  // or belongs to an asset

    void Reset(bool removeFromSkipQueue);
    /// Skips the rest of the list, if it is running.
    void Skip();
    void UpdateParameterData();  // keeps the current parameters for Resume and for saving
    void KeepParameters();       // for RunAgain

    /// The indices of the actions after which it was paused; empty if it wasn't.
    const std::vector<int>& ResumeIndices() const { return resumeIndices; }
    void SetResumeIndices(const std::vector<int>& indices) { resumeIndices = indices; }
    void ClearNecessity() { resumeIndices.clear(); }
    /// An asset's list resumes in the given runtime list, a scene list in itself.
    void Resume(RuntimeActionList* runtimeActionList = nullptr, bool rerunPausedActions = false);

    Conversation* GetConversationOnEnd() const { return conversationOnEnd; }
    void SetConversationOnEnd(Conversation* conversation);
    /// Starts it, once.
    void RunConversation();

    /// The action after which a saved game could resume the list, or null.
    const Action* ActionToGoOnBehind() const;
    /// True if the list was running or about to run when the game was saved, and hasn't been resumed yet.
    bool IsToGoOn() const { return isToGoOn; }
    /// Resumes it.
    void GoOn();
    /// For a list that runs again when a conversation is over.
    void WaitForTalk();
    /// Draws a line in the status window, if the list is running.
    void ShowGUI() const;
    /// Draws all running lists under the heading.
    static void DrawStatus(const char* heading, const std::vector<std::shared_ptr<ActiveList>>& lists);
    /// Starts again from its start index, to be skipped with the cutscene. For an asset this is a new runtime list
    /// with the stored parameters. Without any list, its conversation starts at once.
    void RunAgain();

    // ---- Saving, as "12:3]5:0:1:0::…": the list's constant ID, path or address; the indices to resume after, none
    // if it starts at the next one, its start index; whether it is in the skip queue; whether it is to go on; the
    // conversation that follows; its parameters.

    std::string GetSaveData(SubScene* subScene) const;
    /// Adds the record to its manager, if its list can still be found. The list doesn't run until it is resumed.
    static void LoadData(std::string_view dataString, SubScene* subScene);

private:
    void SetRunning(bool on);

    std::vector<int> resumeIndices;
    Engine::Ref<Conversation> conversationOnEnd;
    std::string parameterData;
    std::vector<ActionParameter> keptParameters;
    bool gamePausedWhenStarted;
    bool isRunning = false, pausesGameplay = false, isToGoOn = false;
    inline static int pausing = 0;
};

using ActiveLists = std::vector<std::shared_ptr<ActiveList>>;

/// The first record for this list, or null. Returns shared ownership because the caller may remove the record.
std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records);

}
