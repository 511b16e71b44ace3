#include "game/settings/SavingSign.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "game/input/MenuState.h"
#include "vekworks/core/EventManager.h"

using namespace Vek;

namespace {

constexpr const char* savingMenu = "Saving";

}

void SavingSign::onEnabled() {
    hear(EventManager::OnBeforeSaving, &SavingSign::OnBeforeSaving);
    hear(EventManager::OnFinishSaving, &SavingSign::OnFinishSaving);
    hear(EventManager::OnFailSaving, &SavingSign::OnFailSaving);
    hear(EventManager::OnFinishLoading, &SavingSign::OnFinishLoading);
    hear(EventManager::OnBeforeChangeScene, &SavingSign::OnBeforeChangeScene);
}

void SavingSign::OnBeforeSaving(int /*saveID*/) {
    ++saving;
    if (!showing.isRunning()) showing = startRoutine(Show());
}

/// Most saves are over before the sign would appear. In real time, since the game may be paused.
Engine::Routine SavingSign::Show() {
    co_await Engine::realSeconds(0.5f);
    if (saving == 0) co_return;
    const Engine::Ref<Menu> menu = PlayerMenus::GetMenuWithName(savingMenu);
    if (menu) menu->TurnOn(true);
    co_await Engine::until([this] { return saving == 0 && Engine::Time::real() >= ended + 1.5; });
    if (menu) menu->TurnOff(true);
}

/// A save that is refused has never begun.
void SavingSign::End() {
    saving = std::max(saving - 1, 0);
    ended = Engine::Time::real();
}

void SavingSign::OnFinishSaving(SaveFile* /*saveFile*/) {
    End();
    toldOfFailure = never;
}

/// The autosave is retried repeatedly, but the player is told only once in a while.
void SavingSign::OnFailSaving(int saveID) {
    constexpr double pause = 60;
    const double now = Engine::Time::real();
    End();
    if (saveID == 0 && now <= toldOfFailure + pause) return;
    toldOfFailure = now;
    telling.stop();
    telling = startRoutine(TellOfFailure());
}

Engine::Routine SavingSign::TellOfFailure() {
    const Engine::Ref<Menu> menu = PlayerMenus::GetMenuWithName("SaveFailed");
    if (menu) menu->TurnOn(true);
    co_await Engine::realSeconds(6);
    if (menu) menu->TurnOff(true);
}

/// The game may have been saved while the sign for the save before was still there.
void SavingSign::OnFinishLoading() {
    if (IsMenuSeen(savingMenu)) PlayerMenus::GetMenuWithName(savingMenu)->TurnOff(true);
}

void SavingSign::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    showing.stop();
    if (IsMenuSeen(savingMenu)) PlayerMenus::GetMenuWithName(savingMenu)->ForceOff();
}
