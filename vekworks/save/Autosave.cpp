#include "vekworks/save/Autosave.h"

#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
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
    if (Present::state() != GameState::Normal) return;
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
    Keep([] {
        if (CanSave())
            Save();
        else if (!SaveMidway() && due == Due::No)
            due = Due::WithControl;
    });
}

void Autosave::Keep(void (*save)()) {
    SaveSystem& saves = KickStarter::saveSystem();
    saves.FinishSaving();  // those before may have news
    hasNews = hasFailed || due == Due::AtChance || (due == Due::WithControl && CanSave());
    save();
    saves.FinishSaving();
    hasNews = true;
}

bool Autosave::KeepBeforeLeaving() {
    if (!IsGameOn()) return true;
    if (hasFailed && !CanSave()) EndTalk();
    Keep(CanSave() ? Save : OnChance);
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

void Autosave::Save() {
    due = Due::No;
    SaveSystem::SaveAutoSave();
}

/// Saves although something is running, if a loaded game can resume that. Another save follows when the player has
/// control. False if it isn't possible.
bool Autosave::SaveMidway() {
    if (!MaySave() || !KickStarter::playerMenus().CanSaveMidway()) return false;
    due = Due::WithControl;
    SaveSystem::SaveAutoSave();
    return true;
}

void Autosave::OnBegin() {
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
    if (hasFailed) ForgetDue();  // otherwise it would fail in each frame
}

void Autosave::OnScene() {
    if (game != Game::On) game = Game::None;
}

void Autosave::OnNewProfile(int profileID) {
    if (IsGameOn()) profile = profileID;
}

void Autosave::ForgetGame() {
    ForgetDue();
    hasFailed = false;
    game = Game::Left;
}

}
