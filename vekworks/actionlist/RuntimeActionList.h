#pragma once
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

/// One run of a list asset. It ends with its object.
class RuntimeActionList : public ActionList {
public:
    COMPONENT(RuntimeActionList)

    ActionListAsset* AssetSource() const { return assetSource; }
    /// Takes the asset's actions and parameters, and begins unless told not to.
    void DownloadActions(ActionListAsset* asset, Conversation* endConversation, int i, bool doSkip,
                         bool addToSkipQueue, bool dontRun = false);
    void Kill() override;
    bool IsRunning() const override;
    void DestroySelf();
    /// It need not wait for the next scene, which could not be opened.
    void StayInScene() { isChangingScene = false; }

    void onEnabled() override;

protected:
    void BeginActionList(int i, bool addToSkipQueue) override;
    void PrintActionComment(Action& action) override;
    void AddResumeToManager(int /*startIndex*/) override {}
    bool RunsInRealTime() const override;

private:
    void OnBeforeChangeScene(const std::string& nextSceneName);
    void OnAfterChangeScene(LoadingGame loadingGame);

    Engine::Ref<ActionListAsset> assetSource;
};

}
