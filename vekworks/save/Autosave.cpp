#include "vekworks/save/Autosave.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

void Autosave::Ask() {
    if (isLeft && KickStarter::sceneChanger().IsLoading()) return;
    // Another list may still block gameplay, usually a conversation about the find, or the list has left the scene.
    if (CanSave())
        Save();
    else if (!SaveMidway())
        isDue = isNew = true;
}

void Autosave::AskBefore(ActionList& list) {
    ActionListManager* lists = KickStarter::actionListManager();
    if (!lists) return Ask();
    const auto next = std::make_shared<ActiveList>(&list, false, 0);
    next->Wait();
    lists->AddToList(next);
    Ask();
    next->ClearNecessity();
}

void Autosave::OnGameplay() {
    if ((isDue || (isNew && isGameOn)) && CanSave()) Save();
}

void Autosave::OnFrame() {
    if (isNew && !CanSave()) OnChance();
}

/// A list that gives something in passing asks for an autosave when it ends. Until then its find may be on show.
void Autosave::OnChance() {
    if (!isNew) return;
    const ActionListManager* lists = KickStarter::actionListManager();
    if (isGameOn || (lists && lists->IsAutosaveAhead())) SaveMidway();
}

void Autosave::KeepInBackground() {
    if (!isGameOn) return;
    if (CanSave())
        Save();
    else if (!SaveMidway())
        isDue = true;
    KickStarter::saveSystem().FinishSaving();
}

bool Autosave::KeepBeforeLeaving() {
    if (!isGameOn) return true;
    if (hasFailed && !CanSave()) EndTalk();
    if (CanSave())
        Save();
    else
        OnChance();
    KickStarter::saveSystem().FinishSaving();
    isGameOn = hasFailed;  // otherwise the game is finished here and is already saved
    isLeft = !hasFailed;
    return isLeft;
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

namespace {

bool isLoading() {
    return KickStarter::saveSystem().loadingGame() != LoadingGame::No || KickStarter::sceneChanger().IsLoading();
}

}

bool Autosave::CanSave() {
    return !isLoading() && !KickStarter::playerMenus().IsSavingLocked();
}

void Autosave::Save() {
    ForgetDue();
    SaveSystem::SaveAutoSave();
}

/// Saves although something is running, if a loaded game can resume that. Another save follows when the player has
/// control. False if it isn't possible.
bool Autosave::SaveMidway() {
    if (isLoading() || !KickStarter::playerMenus().CanSaveMidway()) return false;
    ForgetDue();
    isDue = true;
    SaveSystem::SaveAutoSave();
    return true;
}

void Autosave::OnBegin() {
    isGameOn = true;
    isLeft = isNew = false;
}

void Autosave::OnEnd(bool wasSuccessful) {
    hasFailed = !wasSuccessful;
    isDue = isDue || hasFailed;
}

void Autosave::ForgetGame() {
    ForgetDue();
    isGameOn = hasFailed = false;
    isLeft = true;
}

}
