// Shows when the game is saving, and when that has failed.
#include "engine/frame/Time.h"
#include "game/data/Variables.h"
#include "game/input/MenuState.h"
#include "game/settings/SettingManager.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

constexpr const char* savingMenu = "Saving";

}

ActionList* SettingManager::CreateActionList() {
    ActionList* list = get<ActionList>();
    if (!list) {
        list = &object().add<ActionList>();
        list->actionListType = ActionListType::RunInBackground;
    }
    return list;
}

bool SettingManager::RunOwnList(std::vector<std::shared_ptr<Action>> actions) {
    ActionList* list = CreateActionList();
    if (list->IsRunning()) return false;
    list->actions = std::move(actions);
    list->Interact();
    return true;
}

void SettingManager::OnBeforeSaving(int /*saveID*/) {
    if (!saving.isRunning()) saving = startRoutine(ShowSaving());
}

/// Most saves finish before the sign would appear.
Engine::Routine SettingManager::ShowSaving() {
    co_await Engine::realSeconds(0.5f);  // real time, since the game may be paused
    RunOwnList({ActionMenuState::CreateNew_TurnOnMenu(savingMenu, false, true, false)});
}

void SettingManager::EndSaving() {
    saving.stop();
    if (IsMenuOn(savingMenu) && !hiding.isRunning()) hiding = startRoutine(HideSaving());
}

void SettingManager::OnFinishSaving(SaveFile* /*saveFile*/) {
    EndSaving();
    FlushChanges();  // such as the chapters that are over, so that other devices know them as soon as the save
    toldOfFailure = never;
}

/// The autosave is retried repeatedly, but the player is told only once in a while.
void SettingManager::OnFailSaving(int saveID) {
    constexpr double pause = 60;
    const double now = Engine::Time::real();
    EndSaving();
    if (saveID == 0 && now <= toldOfFailure + pause) return;
    toldOfFailure = now;
    telling.stop();
    telling = startRoutine(TellOfFailure());
}

Engine::Routine SettingManager::TellOfFailure() {
    Engine::Ref<Menu> menu = PlayerMenus::GetMenuWithName("SaveFailed");
    if (menu) menu->TurnOn(true);
    co_await Engine::realSeconds(6);
    if (menu) menu->TurnOff(true);
}

/// The save can finish while the list that shows the sign is still running.
Engine::Routine SettingManager::HideSaving() {
    co_await Engine::until([this] { return !CreateActionList()->IsRunning(); });
    co_await Engine::realSeconds(1.5f);
    RunOwnList({ActionMenuState::CreateNew_TurnOffMenu(savingMenu, false, true, false)});
}

void SettingManager::OnFinishLoading() {
    if (RunOwnList({ActionMenuState::CreateNew_TurnOffMenu(savingMenu, false, true, false)})) ResetSceneVariables();
}

void SettingManager::OnBeforeChangeScene(const std::string& /*nextSceneName*/) {
    SetFlag("ConversationSystemWindowFlag", false);  // not afterwards, when the new scene may have set its own
    KickStarter::runtimeVariables().ClearSpeechLog();
    ActionList* list = CreateActionList();
    saving.stop();
    if (!list->IsRunning() && !hiding.isRunning()) return;
    hiding.stop();
    if (list->IsRunning()) list->Kill();
    if (Menu* menu = PlayerMenus::GetMenuWithName(savingMenu)) menu->ForceOff(false);
}
