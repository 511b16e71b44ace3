#include "vekworks/actionlist/ChangedVariables.h"

#include <utility>

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

void ChangedVariables::Note(const ActionList* by) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const ActionListAsset* asset = by ? by->AssetSource() : nullptr;
    const bool isAnswer =
        by && scene && (asset ? asset == scene->actionListAssetOnVarChange : by == scene->cutsceneOnVarChange);
    const bool isPartOfIt = isAnswering && by && !by->RunsInBackground();
    if (!isAnswer && !isPartOfIt) areChanged = true;
}

void ChangedVariables::RunList(const ActionListManager& lists) {
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (!std::exchange(areChanged, false) || !scene) return;
    isAnswering = true;
    if (scene->actionListSource == ActionListSource::InScene) {
        if (scene->cutsceneOnVarChange) scene->cutsceneOnVarChange->Interact();
    } else if (scene->actionListAssetOnVarChange) {
        scene->actionListAssetOnVarChange->Interact();
    }
    isAnswering = lists.IsGameplayBlocked();
}

}
