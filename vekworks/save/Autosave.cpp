#include "vekworks/save/Autosave.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/LocalAutosave.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

bool Autosave::IsGameOn() {
    return game == Game::On && profile == Options::GetActiveProfileID();
}

void Autosave::Ask() {
    if (game >= Game::Kept && KickStarter::sceneChanger().IsLoading()) return;
    if (game != Game::On) OnBegin();
    due = Due::AtChance;
    // Another list may still block gameplay, usually a conversation about the find, or the list has left the scene.
    if (CanSave())
        Save();
    else
        SaveMidway();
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
    if (hasFailed && IsGameOn() && CanSave()) Save();
}

void Autosave::OnFrame() {
    if (due == Due::No && game != Game::Kept) return;
    if (!CanSave()) return OnChance();
    const GameState state = Present::state();
    const bool isCrafting = KickStarter::runtimeInventory().CraftingInvCollection()->GetCount(false) > 0;
    if (state == GameState::Paused && !isCrafting)
        OnChance();  // saving returns what lies on the workbench to the bag
    if (state != GameState::Normal) return;
    if (game == Game::Kept) game = Game::On;  // the player has stayed
    if (due != Due::No && IsGameOn()) Save();
}

/// A list that gives something in passing asks for an autosave when it ends. Until then its find may be on show.
void Autosave::OnChance() {
    if (due != Due::AtChance) return;
    const ActionListManager* lists = KickStarter::actionListManager();
    if (IsGameOn() || (lists && lists->IsAutosaveAhead())) SaveMidway();
}

void Autosave::KeepInBackground() {
    if (!IsGameOn()) return;
    KickStarter::saveSystem().FinishSaving();  // tells whether the last one has failed
    if (CanSave())
        Save();
    else if (!SaveMidway())
        due = std::max(due, Due::WithControl);
    KickStarter::saveSystem().FinishSaving();
}

bool Autosave::KeepBeforeLeaving() {
    if (!IsGameOn()) return true;
    KickStarter::saveSystem().FinishSaving();
    if (hasFailed && !CanSave()) EndTalk();
    if (CanSave())
        Save();
    else
        OnChance();
    KickStarter::saveSystem().FinishSaving();
    if (!hasFailed) game = Game::Kept;
    return !hasFailed;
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

/// A game that is on can belong to another profile, whose player's own it would replace.
bool Autosave::MaySave() {
    return (game != Game::On || IsGameOn()) && !KickStarter::saveSystem().IsBetweenScenes();
}

bool Autosave::CanSave() {
    return MaySave() && !KickStarter::playerMenus().IsSavingLocked();
}

/// `next` is what will still be due.
void Autosave::Save(Due next) {
    const bool hasNews = hasFailed || due > next;
    due = next;
    SaveSystem::SaveAutoSave(hasNews);
}

/// Saves although something is running, if a loaded game can resume that. Another save follows when the player has
/// control. False if it isn't possible.
bool Autosave::SaveMidway() {
    if (!MaySave() || !KickStarter::playerMenus().CanSaveMidway()) return false;
    Save(Due::WithControl);
    return true;
}

void Autosave::OnBegin() {
    if (game == Game::None || game == Game::Left) LocalAutosave::begin(-1);
    game = Game::On;
    profile = Options::GetActiveProfileID();
    if (due == Due::AtChance) due = Due::No;
}

void Autosave::OnLoad() {
    ForgetGame();
    OnBegin();
}

void Autosave::OnEnd(bool wasSuccessful) {
    hasFailed = !wasSuccessful;
    if (hasFailed) due = Due::No;  // otherwise it would fail in each frame
}

void Autosave::OnScene() {
    if (game != Game::On) game = Game::None;
}

void Autosave::OnNewProfile(int profileID) {
    if (IsGameOn()) profile = profileID;
}

void Autosave::ForgetGame() {
    due = Due::No;
    hasFailed = false;
    game = Game::Left;
}

}
