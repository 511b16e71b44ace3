/*
 * Runs a list asset as a live object. DownloadActions takes settings, parameters and actions from
 * the asset, then starts the list, skips through it or leaves it ready. The asset manager is told
 * when a run begins or is killed, and is asked whether it still goes on. At a scene change, a list
 * whose asset survives it only sets isChangingScene until the change is over; others are killed.
 */
#include "vekworks/actionlist/RuntimeActionList.h"

#include "engine/scene/Scenes.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

void RuntimeActionList::DownloadActions(ActionListAsset* asset, Conversation* endConversation, int i, bool doSkip,
                                        bool addToSkipQueue, bool dontRun) {
    assetSource = asset;
    useParameters = asset->useParameters;
    parameters.clear();
    // An asset without parameters gives null here, and the list then keeps the vector that was
    // just emptied.
    if (const std::vector<ActionParameter>* given = asset->GetParameters()) parameters = *given;
    unfreezePauseMenus = asset->unfreezePauseMenus;
    actionListType = asset->actionListType;
    isSkippable = asset->IsSkippable();
    conversation = endConversation;

    // If the asset can only run once at a time, its own actions are used, so that they keep their state.
    actions = asset->canRunMultipleInstances ? Action::CopyAll(asset->actions) : asset->actions;
    asset->AfterDownloading();

    // Comes before the check of `dontRun`, so a list that is only prepared outlasts scene changes,
    // too.
    if (asset->SurvivesSceneChanges()) Engine::Scenes::keep(object());
    if (dontRun) return;
    if (doSkip)
        Skip(i);
    else
        Interact(i, addToSkipQueue);
}

// Finds the counterpart by position: the action at index 2 of the list belongs to the asset's
// action 2. If the asset has no such index, or has an action of another type there, the given
// action itself is returned, so the cast in StoredOf stays valid.
Action& RuntimeActionList::FindStored(Action& action, const ActionList* list) {
    const ActionListAsset* asset = list ? list->AssetSource() : nullptr;
    if (!asset && list && list->source == ActionListSource::AssetFile) asset = list->assetFile;
    const int index = asset ? list->IndexOf(&action) : -1;
    Action* stored =
        index >= 0 && size_t(index) < asset->actions.size() ? asset->actions[size_t(index)].get() : nullptr;
    return stored && &stored->type() == &action.type() ? *stored : action;
}

bool RuntimeActionList::AddToManager(int startIndex, bool addToSkipQueue, std::shared_ptr<ActiveList> run) {
    KickStarter::actionListAssetManager().AddToList(this, addToSkipQueue, startIndex, std::move(run));
    return true;
}

void RuntimeActionList::Kill() {
    // Both values are read before anything is stopped, so the event at the end reports the run as
    // it was.
    const bool wasSkipping = isSkipping;
    ActionListAsset* asset = assetSource;
    CutOff();
    StopLines();
    KickStarter::actionListAssetManager().EndAssetList(this);
    EventManager::Call_OnEndActionList(this, asset, wasSkipping);
}

void RuntimeActionList::DestroySelf() {
    Engine::destroy(&object());
}

// True only while a pause menu is on and the list itself pauses gameplay without unfreezing such
// menus.
bool RuntimeActionList::RunsInRealTime() const {
    if (unfreezePauseMenus || actionListType != ActionListType::PauseGameplay) return false;
    return KickStarter::playerMenus().ArePauseMenusOn();
}

/// Asks the persistent manager, because between two scenes there is no other one.
bool RuntimeActionList::IsRunning() const {
    return KickStarter::actionListAssetManager().IsListRunning(this);
}

// ---- Scene changes

void RuntimeActionList::onEnabled() {
    hear(EventManager::OnBeforeChangeScene, &RuntimeActionList::OnBeforeChangeScene);
    hear(EventManager::OnAfterChangeScene, &RuntimeActionList::OnAfterChangeScene);
}

void RuntimeActionList::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    // The flag stays set until OnAfterChangeScene or StayInScene clears it.
    if (assetSource && assetSource->SurvivesSceneChanges())
        isChangingScene = true;
    else
        Kill();
}

void RuntimeActionList::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    isChangingScene = false;
}

}
