/*
 * Creates the object that looks after the player's settings, connects it to the engine's and the
 * game's events, and runs the start. Begin waits until the variables exist, loads the stored state
 * and then carries out the first-start steps that are still due. Each step sets its flag, and a
 * single flush at the end stores them.
 */
#include "game/settings/SettingManager.h"

#include "engine/platform/Device.h"
#include "game/data/Variables.h"
#include "game/loading/MemoryUtil.h"
#include "game/settings/BootupUtil.h"
#include "game/settings/LoadedGame.h"
#include "game/settings/SavingSign.h"
#include "game/settings/SceneVariables.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"

using namespace Vek;

void SettingManager::OnAfterSceneLoadRuntimeMethod() {
    // The other three components share this object and so live as long as it does.
    Engine::SceneObject& object = Engine::SceneObject::make("SettingManager");
    object.add<SettingManager>();
    object.add<LoadedGame>();
    object.add<SavingSign>();
    object.add<SceneVariables>();
}

void SettingManager::onEnabled() {
    hear(Engine::Device::onLowMemory, [] { Qarn::MemoryUtil::CleanMemoryImmediate("LowMemory"); });
    // What the save tells of, such as the chapters that are over, is written too: other devices know both at once.
    hear(EventManager::OnFinishSaving, [this](SaveFile*) { FlushChanges(); });
    hear(EventManager::OnRestartGame, &SettingManager::OnRestartGame);
    hear(EventManager::OnSwitchProfile, &SettingManager::OnSwitchProfile);
    hear(EventManager::OnInventoryAdd_Alt, &SettingManager::OnInventoryAdd_Alt);
}

// ---- The start

void SettingManager::onStart() {
    startRoutine(Begin());
}

Engine::Routine SettingManager::Begin() {
    // The steps below read and set global variables, so they can't run before this.
    co_await Engine::until([] { return KickStarter::hasRuntimeVariables(); });
    Qarn::Bootup::BootupUtil::setTargetFrameRate();
    OnRestartGame();  // otherwise every start would be treated as the first
    // Both are read before either step runs, so neither step can alter the other's answer.
    const bool isFirstLaunch = IsFirstLaunch(), isFirstSave = IsFirstSave();
    if (isFirstLaunch) {
        InitializeLanguage();
        SetFlag(Variable::WasLaunched, true);
    }
    if (isFirstSave) {
        InitializeSavedata();
        SetFlag(Variable::WasSaved, true);
    }
    // This is read only now, so it reflects whatever InitializeSavedata has changed.
    const bool isFirstLibrary = IsFirstLibrary();
    if (isFirstLibrary) {
        SetFlag(Variable::HasLibrary, true);
        startRoutine(BuildLibrary());
    }
    // Without this write, flags set above might be lost, and the same steps would run again at the
    // next start.
    if (isFirstLaunch || isFirstSave || isFirstLibrary) Options::Flush();
}
