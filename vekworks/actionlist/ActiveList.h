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

/// The record of one run of a list. It exists before the list starts, so whoever starts it can say what follows.
///
///     to go on    until GoOn: behind a conversation or a trigger time, or in a loaded game
///     running     from Begin to Reset
///     paused      until Resume
///     over        then the record isn't necessary any more
///
/// Resumption also notes single actions with it.
class ActiveList : public std::enable_shared_from_this<ActiveList> {
public:
    Engine::Ref<ActionList> actionList;            // that of an asset is there only while it runs
    Engine::Ref<ActionListAsset> actionListAsset;  // null for a scene list
    int startIndex = 0;
    bool inSkipQueue = false;  // it belongs to the cutscene that the player can skip
    bool holdsGame = false;    // while it runs, even if its list is one for the background

    ActiveList() = default;
    /// One that is to go on with this action.
    ActiveList(ActionList* actionList, bool inSkipQueue, int startIndex);
    /// The same for a scene's list or, if there is none, an asset, or nothing but a conversation.
    static std::shared_ptr<ActiveList> ToBegin(ActionList* list, ActionListAsset* asset, int index = 0);

    // ---- Where it is

    bool IsToGoOn() const { return state == State::ToGoOn; }
    bool IsRunning() const { return state == State::Running && actionList; }
    bool IsPaused() const { return state == State::Over && !resumeIndices.empty(); }
    bool IsNecessary() const { return IsToGoOn() || IsRunning() || IsPaused(); }
    /// True if it is running and not in the background.
    bool PausesGameplay() const;
    /// True if it blocks gameplay and may keep running under the menu that was open when it started.
    bool CanUnfreezePauseMenus() const;
    /// The action after or with which a saved game could resume the list, or null. It resumes no lists of added scenes.
    const Action* ActionToGoOnBehind() const;
    /// Lists that began later have higher numbers.
    int64_t Number() const { return number; }
    /// From now on, it counts as the one that began last.
    void PutFirst() { number = ++latest; }

    // ---- What it runs

    bool IsFor(const ActionList* list) const { return list && actionList == list; }
    bool IsFor(const ActionListAsset* asset) const { return asset && actionListAsset == asset; }
    bool Contains(const Action* action) const;
    bool WantsAutosave() const;  // when it ends
    /// The action that it begins with; null without any.
    Action* FirstAction() const;
    /// A run of the same list that is to go on with this action.
    std::shared_ptr<ActiveList> At(int index) const;
    /// What is to go on behind this action of the list, if it has this ending. It can be empty.
    std::shared_ptr<ActiveList> Behind(int index, const ActionEnd& ending) const;
    /// True if both begin at the same action with the same parameters.
    bool IsSameStart(const ActiveList& other) const;
    void UpdateParameterData();  // keeps the current parameters for when it goes on

    // ---- The conversation that follows

    Conversation* GetConversationOnEnd() const { return conversationOnEnd; }
    void SetConversationOnEnd(Conversation* conversation);
    /// Then it no longer follows this run.
    Conversation* TakeConversationOnEnd();
    /// Starts it, once.
    void RunConversation();

    // ---- Running

    void Wait();  // until GoOn
    /// Goes on where it was, with the same parameters: behind the actions at which it had paused, or else at its start index.
    /// Without any list, its conversation starts at once.
    void GoOn(bool addToSkipQueue = true, bool rerunPausedActions = false);
    /// The same. An asset's list can be given the runtime list in which it goes on.
    void Resume(RuntimeActionList* runtimeActionList = nullptr, bool rerunPausedActions = false);
    /// Called by the managers when the list starts or resumes. Its record takes the place of earlier ones: `run` or, if the
    /// list begins again while it runs, the same one.
    static void Begin(ActiveLists& records, ActionList& list, int index, bool addToSkipQueue,
                      std::shared_ptr<ActiveList> run);
    /// Skips the rest of the list, if it is running.
    void Skip();
    /// The indices of the actions behind which it pauses; empty if it doesn't.
    const std::vector<int>& ResumeIndices() const { return resumeIndices; }
    void SetResumeIndices(const std::vector<int>& indices) { resumeIndices = indices; }
    /// Stops its list. Then it is paused or over.
    void Reset(bool removeFromSkipQueue);
    /// It won't go on any more.
    void ClearNecessity();
    /// Calls BringBack on the action at its start index.
    void BringBack() { BringBack(startIndex, startIndex + 1); }

    // ---- All records of a manager

    /// Removes those that are no longer necessary. True if one of them asks for an autosave.
    static bool Purge(ActiveLists& lists);
    /// Draws all running lists under the heading, in the status window.
    static void DrawStatus(const char* heading, const ActiveLists& lists);
    void ShowGUI() const;  // one line of that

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
    enum class State { Over, Running, ToGoOn };
    const std::vector<std::shared_ptr<Action>>& Actions() const;
    void PrepareList();
    void LeaveRuntimeList();
    void BringBack(int first, int end);
    std::string ParameterData() const;
    bool IsOfOlderSave() const { return number == 1; }  // which doesn't tell what was shown
    bool IsSavedIn(SubScene* subScene) const;           // null stands for the active scene

    std::vector<int> resumeIndices;
    Engine::Ref<Conversation> conversationOnEnd;
    KeptParameters parameters;
    int64_t number = ++latest;
    inline static int64_t latest = 1;  // which no new one gets: see IsOfOlderSave
    bool gamePausedWhenStarted = false;
    State state = State::Over;
};

/// The first record for this list, or null. Returns shared ownership because the caller may remove the record.
std::shared_ptr<ActiveList> recordOf(const ActionList* list, const ActiveLists& records);

}
