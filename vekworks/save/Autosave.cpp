#include "vekworks/save/Autosave.h"

#include <utility>

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

void Autosave::Ask() {
    const ActionListManager* lists = KickStarter::actionListManager();
    const SceneChanger* scenes = KickStarter::sceneChanger();
    const bool isLeaving = scenes && scenes->IsLoading();  // which has ended the list
    if (isLeaving && !isGameOn) return;
    if (isLeaving || (lists && lists->IsGameplayBlocked()))
        isDue = isFindWaiting = true;
    else
        Save();
}

void Autosave::OnGameplay() {
    if (isDue) Save();
}

void Autosave::KeepInBackground() {
    if (!isGameOn) return;
    if (!CanSave()) {
        isDue = true;
        return;
    }
    Save();
    KickStarter::saveSystem()->FinishSaving();
}

bool Autosave::KeepBeforeLeaving() {
    if (!isGameOn) return true;
    ActionListManager* lists = KickStarter::actionListManager();
    if (isFindWaiting && lists && !CanSave()) lists->EndCutscene();
    if (CanSave()) {
        Save();
        KickStarter::saveSystem()->FinishSaving();
    }
    return !hasFailed;
}

bool Autosave::CanSave() {
    const SaveSystem* saves = KickStarter::saveSystem();
    const SceneChanger* scenes = KickStarter::sceneChanger();
    const PlayerMenus* menus = KickStarter::playerMenus();
    return saves && saves->loadingGame() == LoadingGame::No && scenes && !scenes->IsLoading() && menus &&
           !menus->IsSavingLocked();
}

void Autosave::Save() {
    ForgetDue();
    SaveSystem::SaveAutoSave();
}

void Autosave::OnEnd(bool wasSuccessful) {
    hasFailed = !wasSuccessful;
    isDue = isDue || hasFailed;
}

void Autosave::ForgetGame() {
    ForgetDue();
    isGameOn = hasFailed = false;
}

}
