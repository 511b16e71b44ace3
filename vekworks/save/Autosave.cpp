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
    if (CanSave()) return Save();
    if (isLeaving && !isGameOn) return;
    // Somebody still speaks about it, so there has to be another save. From this one the talk begins again.
    const ActionListManager* lists = KickStarter::actionListManager();
    const Action* last = lists ? lists->ActionToGoOnBehind() : nullptr;
    if (last && CanSave(last))
        Save();
    else
        isWaiting = true;
    isDue = true;
    isTalkKept = !isWaiting;
}

void Autosave::OnGameplay() {
    if (isDue && CanSave()) Save();
}

void Autosave::KeepInBackground() {
    if (!isGameOn) return;
    if (CanSave())
        Save();
    else
        isDue = true;
    KickStarter::saveSystem().FinishSaving();
}

bool Autosave::KeepBeforeLeaving() {
    if (!isGameOn) return true;
    if (IsFindWaiting() && !CanSave()) EndTalk();
    if (CanSave()) Save();
    KickStarter::saveSystem().FinishSaving();
    isGameOn = hasFailed;  // else it is over here, and needn't be saved twice
    return !hasFailed;
}

/// Other cutscenes begin again once the player comes back.
bool Autosave::IsFindWaiting() {
    const ActionListManager* lists = KickStarter::actionListManager();
    return isWaiting || hasFailed || (hasFound && !isTalkKept && lists && lists->IsAutosaveAhead());
}

/// A list may wait for a conversation, and lead to the next.
void Autosave::EndTalk() {
    for (int most = 10; most > 0 && !CanSave(); --most) {
        if (ActionListManager* lists = KickStarter::actionListManager()) lists->EndCutscene();
        PlayerInput* input = KickStarter::playerInput();
        if (input && input->activeConversation) input->EndConversation();
    }
}

bool Autosave::CanSave(const Action* actionToIgnore) {
    return KickStarter::saveSystem().loadingGame() == LoadingGame::No && !KickStarter::sceneChanger().IsLoading() &&
           !KickStarter::playerMenus().IsSavingLocked(actionToIgnore);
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
