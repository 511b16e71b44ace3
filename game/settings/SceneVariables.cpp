#include "game/settings/SceneVariables.h"

#include "engine/scene/Scenes.h"
#include "game/data/Variables.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

void SceneVariables::onEnabled() {
    hear(EventManager::OnFinishLoading, [] { EndQuestion(); });
    hear(EventManager::OnBeforeChangeScene, OnBeforeChangeScene);
    hear(EventManager::OnAfterChangeScene, OnAfterChangeScene);
}

void SceneVariables::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    SetFlag("ConversationSystemWindowFlag", false);  // not afterwards, when the new scene may have set its own
    KickStarter::runtimeVariables().ClearSpeechLog();
}

void SceneVariables::OnAfterChangeScene(LoadingGame loadingGame) {
    const bool isLoaded = loadingGame == LoadingGame::InSameScene || loadingGame == LoadingGame::InNewScene;
    EndQuestion(isLoaded && Present::state() == GameState::Normal);
}

/// Ends the question that the last scene was asking, except in scenes that consist of questions. A loaded game may still
/// ask it. A message is only forgotten if it may have been open when the game was saved: the new scene may have set its
/// own already.
void SceneVariables::EndQuestion(bool withMessage) {
    const ActionListManager* lists = KickStarter::actionListManager();
    if (lists && lists->resumption.IsToGoOn()) return;
    const std::string& scene = Engine::Scenes::active().name();
    for (const char* ending : {"_Specific", "_Vanter", "_Vanter_merel"})
        if (scene.ends_with(ending)) return;
    ForgetQuestion(withMessage);
}
