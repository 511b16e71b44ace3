#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "vekworks/actionlist/KeptParameters.h"

namespace Vek {

class Action;
class ActionEnd;
class ActionList;
class ActionListAsset;
class ActiveList;
class Conversation;
class RuntimeActionList;
class SubScene;

using ActiveLists = std::vector<std::shared_ptr<ActiveList>>;

/// The record of one run of a list. It exists before the list starts, so whoever starts it can say what follows (see
/// ActionList::RunWith). The run then is going on, paused, or to go on later: after a conversation, or in a loaded game.
/// Resumption also notes single actions with it.
class ActiveList : public std::enable_shared_from_this<ActiveList> {
public:
    Engine::Ref<ActionList> actionList;
    Engine::Ref<ActionListAsset> actionListAsset;  // null for a scene list
    int startIndex = 0;
    bool inSkipQueue = false;  // it belongs to the cutscene that the player can skip
    bool holdsGame = false;    // while it runs, even if its list is one for the background

    ActiveList();
    ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex);  // running
    ActiveList(const ActiveList&) = delete;
    /// One that waits to begin with this action: a scene's list or, if there is none, an asset, or nothing.
    static std::shared_ptr<ActiveList> ToBegin(ActionList* list, ActionListAsset* asset, int index = 0);

    /// Called by the managers when the list starts or resumes.
    void Begin(ActionList& list, bool isInSkipQueue, int index);
    bool IsRunning() const { return (state == State::Blocking || state == State::InBackground) && actionList; }
    bool IsPaused() const { return !IsRunning() && !IsToGoOn() && !resumeIndices.empty(); }
    /// Then the record can be removed.
    bool IsOver() const { return !IsRunning() && !IsToGoOn() && !IsPaused(); }
    bool IsNecessary() const { return !IsOver(); }
    /// True if it is running and not in the background.
    bool PausesGameplay() const { return state == State::Blocking && actionList; }
    bool WantsAutosave() const;  // when it ends
    /// Removes the records that are no longer necessary. True if one of them asks for an autosave.
    static bool Purge(ActiveLists& lists);
    bool IsFor(const ActionList* list) const { return list && actionList == list; }
    bool IsFor(const ActionListAsset* asset) const { return asset && actionListAsset == asset; }
    /// True if both begin at the same action with the same parameters.
    bool IsSameStart(const ActiveList& other) const;
    /// True if it blocks gameplay and may keep running under the menu that was open when it started.
    bool CanUnfreezePauseMenus() const;
    bool Contains(const Action* action) const;
    bool IsSkippable() const;

    void Reset(bool removeFromSkipQueue);
    /// Skips the rest of the list, if it is running.
    void Skip();
    void UpdateParameterData();  // keeps the current parameters for when it goes on

    /// The indices of the actions after which it was paused; empty if it wasn't.
    const std::vector<int>& ResumeIndices() const { return resumeIndices; }
    void SetResumeIndices(const std::vector<int>& indices) { resumeIndices = indices; }
    void ClearNecessity() {
        resumeIndices.clear();
        if (IsToGoOn()) state = State::Over;
    }
    /// An asset's list resumes in the given runtime list, a scene list in itself.
    void Resume(RuntimeActionList* runtimeActionList = nullptr, bool rerunPausedActions = false);

    Conversation* GetConversationOnEnd() const { return conversationOnEnd; }
    void SetConversationOnEnd(Conversation* conversation);
    /// Then it no longer follows this run.
    Conversation* TakeConversationOnEnd();
    /// Starts it, once.
    void RunConversation();

    // ---- Going on later

    /// The action after or with which a saved game could resume the list, or null. It resumes no lists of added scenes.
    const Action* ActionToGoOnBehind() const;
    /// The action that it begins with; null without any.
    Action* FirstAction() const;
    /// A run of the same list that waits to go on with this action.
    std::shared_ptr<ActiveList> At(int index) const;
    /// What waits to go on behind this action of the list, if it has this ending. It can be empty.
    std::shared_ptr<ActiveList> Behind(int index, const ActionEnd& ending) const;
    void Wait();  // until GoOn
    bool IsToGoOn() const { return state == State::ToGoOn; }
    /// Goes on where it was, with the same parameters: after the resume indices, or else at its start index. Without any
    /// list, its conversation starts at once.
    void GoOn(bool addToSkipQueue = true);
    /// From now on, it counts as the one that began last.
    void PutFirst() { number = ++latest; }
    /// Calls BringBack on the action at its start index.
    void BringBack() { BringBack(startIndex, startIndex + 1); }
    /// Lists that began later have higher numbers.
    int64_t Number() const { return number; }
    /// Draws a line in the status window, if the list is running.
    void ShowGUI() const;
    /// Draws all running lists under the heading.
    static void DrawStatus(const char* heading, const ActiveLists& lists);

    // ---- Saving, as "12:3]5:0:1:0::…":
    // - the list's constant ID, path or address
    // - the indices to resume after; none if it begins at its start index
    // - its start index
    // - whether it is in the skip queue
    // - its number if it is to go on, otherwise 0. Older saves have 1 for every number, and don't tell what was shown
    // - the conversation that follows
    // - its parameters

    std::string GetSaveData(SubScene* subScene) const;
    /// Null if its list can't be found any more. The list doesn't run until it is resumed.
    static std::shared_ptr<ActiveList> Read(std::string_view dataString, SubScene* subScene);
    static void LoadData(std::string_view dataString, SubScene* subScene);
    static void AddToManager(const std::shared_ptr<ActiveList>& record);  // that of scene lists, or of assets

private:
    enum class State { Over, Blocking, InBackground, ToGoOn };
    const std::vector<std::shared_ptr<Action>>& Actions() const;
    void MakeReady(RuntimeActionList* runtimeActionList = nullptr);
    std::string ParameterData() const;
    bool IsOfOlderSave() const { return number == 1; }  // which doesn't tell what was shown
    void BringBack(int first, int end);
    bool IsSavedIn(SubScene* subScene) const;  // null stands for the active scene

    std::vector<int> resumeIndices;
    Engine::Ref<Conversation> conversationOnEnd;
    KeptParameters parameters;
    int64_t number = ++latest;
    inline static int64_t latest = 1;  // which no new one gets: see IsOfOlderSave
    bool gamePausedWhenStarted;
    State state = State::Over;
};

/// The first record for this list, or null. Returns shared ownership because the caller may remove the record.
std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records);

}
