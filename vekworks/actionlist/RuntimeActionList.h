#pragma once
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// One run of a list asset. Its object is destroyed when it ends.
class RuntimeActionList : public ActionList {
public:
    COMPONENT(RuntimeActionList)

    ActionListAsset* AssetSource() const override { return assetSource; }
    /// The asset's action if this one is a copy of it, otherwise the same one. It keeps what must last between runs.
    template <class T>
    static T& StoredOf(T& action, const ActionList* list) {
        return static_cast<T&>(FindStored(action, list));
    }
    /// Copies the asset's actions and parameters, and starts unless `dontRun` is set.
    void DownloadActions(ActionListAsset* asset, Conversation* endConversation, int i, bool doSkip,
                         bool addToSkipQueue, bool dontRun = false);
    void Kill() override;
    bool IsRunning() const override;
    void DestroySelf();
    /// Called when the next scene could not be opened: the list no longer waits for it.
    void StayInScene() { isChangingScene = false; }

    void onEnabled() override;

protected:
    bool AddToManager(int startIndex, bool addToSkipQueue, std::shared_ptr<ActiveList> run) override;
    bool RunsInRealTime() const override;

private:
    static Action& FindStored(Action& action, const ActionList* list);
    void OnBeforeChangeScene(const std::string& nextSceneName);
    void OnAfterChangeScene(LoadingGame loadingGame);

    Engine::Ref<ActionListAsset> assetSource;
};

}
