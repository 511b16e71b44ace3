#include "vekworks/save/Autosave.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

void Autosave::Ask() {
    const bool isLeaving = KickStarter::sceneChanger().IsLoading();  // which has ended the list
    if (CanSave())
        Save();
    else if (!isLeaving || isGameOn)
        isDue = isWaiting = true;
}

void Autosave::OnGameplay() {
    if (isDue && CanSave()) Save();
}

void Autosave::KeepInBackground() {
    if (!isGameOn) return;
    if (!CanSave()) {
        isDue = true;
        return;
    }
    Save();
    KickStarter::saveSystem().FinishSaving();
}

bool Autosave::KeepBeforeLeaving() {
    if (!isGameOn) return true;
    if (IsFindWaiting() && !CanSave()) EndTalk();
    if (CanSave()) {
        Save();
        KickStarter::saveSystem().FinishSaving();
    }
    isGameOn = hasFailed;  // else it is over here, and needn't be saved twice
    return !hasFailed;
}

/// Other cutscenes begin again once the player comes back.
bool Autosave::IsFindWaiting() {
    const ActionListManager* lists = KickStarter::actionListManager();
    return isWaiting || hasFailed || (hasFound && lists && lists->IsAutosaveAhead());
}

/// A list may wait for a conversation, and lead to the next.
void Autosave::EndTalk() {
    for (int most = 10; most > 0 && !CanSave(); --most) {
        if (ActionListManager* lists = KickStarter::actionListManager()) lists->EndCutscene();
        PlayerInput* input = KickStarter::playerInput();
        if (input && input->activeConversation) input->EndConversation();
    }
}

bool Autosave::CanSave() {
    const SaveSystem& saves = KickStarter::saveSystem();
    const SceneChanger& scenes = KickStarter::sceneChanger();
    const PlayerMenus& menus = KickStarter::playerMenus();
    return saves.loadingGame() == LoadingGame::No && !scenes.IsLoading() && !menus.IsSavingLocked();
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
