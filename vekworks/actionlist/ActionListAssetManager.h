#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/actionlist/ActiveList.h"

namespace Vek {

class Action;

/// Keeps track of all running lists that came from an asset.
class ActionListAssetManager : public Engine::Component {
public:
    COMPONENT(ActionListAssetManager)

    const Vek::ActiveLists& ActiveLists() const { return activeLists; }
    void DrawStatus() const { ActiveList::DrawStatus("ActionList Assets running:", activeLists); }
    void AddToList(RuntimeActionList* runtimeActionList, bool addToSkipQueue, int startIndex,
                   std::shared_ptr<ActiveList> run = nullptr);
    void AddToList(std::shared_ptr<ActiveList> activeList) { activeLists.push_back(std::move(activeList)); }
    bool IsListRunning(const ActionListAsset* actionListAsset) const {
        return GetNumInstances(actionListAsset) > 0;
    }
    bool IsListRunning(const ActionList* runtimeActionList) const;
    int GetNumInstances(const ActionListAsset* actionListAsset) const;

    /// Stops every instance at once, without the conversation that would have followed. EndAssetList starts that.
    void DestroyAssetList(const ActionListAsset* actionListAsset);
    /// Ends every instance that doesn't contain the action, including paused ones. Returns how many were running.
    int EndAssetList(const ActionListAsset* actionListAsset, const Action* action = nullptr);
    void EndAssetList(const RuntimeActionList* runtimeActionList);

    std::vector<RuntimeActionList*> Pause(const ActionListAsset* actionListAsset);
    void Resume(ActionListAsset* actionListAsset, bool rerunPausedActions = false);
    /// True if a list that has ended asks for an autosave.
    bool PurgeLists();

    std::string GetSaveData();
    void LoadData(const std::string& dataString);

private:
    Vek::ActiveLists activeLists;
};

}
