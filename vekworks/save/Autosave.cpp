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
    // Another list still blocks gameplay, usually a conversation about the find. If a loaded game can resume that
    // list, this saves at once. In any case, another save is due when the player has control.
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
    isGameOn = hasFailed;  // otherwise the game is finished here and is already saved
    return !hasFailed;
}

/// Other cutscenes don't have to be skipped. They start again when the player returns.
bool Autosave::IsFindWaiting() {
    const ActionListManager* lists = KickStarter::actionListManager();
    return isWaiting || hasFailed || (hasFound && !isTalkKept && lists && lists->IsAutosaveAhead());
}

/// A list may wait for a conversation that leads to another list, so this can take several steps.
void Autosave::EndTalk() {
    constexpr int mostLists = 10;  // in case they lead back to each other
    for (int i = 0; i < mostLists && !CanSave(); ++i) {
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
