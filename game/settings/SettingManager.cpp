#include "game/settings/SettingManager.h"

#include <cmath>

#include "engine/platform/Device.h"
#include "game/data/Variables.h"
#include "game/loading/MemoryUtil.h"
#include "game/settings/BootupUtil.h"
#include "game/settings/LoadedGame.h"
#include "game/settings/SavingSign.h"
#include "game/settings/SceneVariables.h"
#include "game/text/GameLanguage.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

namespace {

bool isStillFalse(int variableID) {
    const GVar* variable = GlobalVariables::GetVariable(variableID);
    return variable && !variable->BooleanValue();
}

}

void SettingManager::OnAfterSceneLoadRuntimeMethod() {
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
    co_await Engine::until([] { return KickStarter::hasRuntimeVariables(); });
    Qarn::Bootup::BootupUtil::setTargetFrameRate();
    OnRestartGame();  // otherwise every start would be treated as the first
    const bool isFirstLaunch = IsFirstLaunch(), isFirstSave = IsFirstSave();
    if (isFirstLaunch) {
        InitializeLanguage();
        SetFlag(Variable::WasLaunched, true);
    }
    if (isFirstSave) {
        InitializeSavedata();
        SetFlag(Variable::WasSaved, true);
    }
    const bool isFirstLibrary = IsFirstLibrary();
    if (isFirstLibrary) {
        SetFlag(Variable::HasLibrary, true);
        startRoutine(BuildLibrary());
    }
    if (isFirstLaunch || isFirstSave || isFirstLibrary) Options::Flush();
}

bool SettingManager::IsFirstLaunch() const {
    return isStillFalse(Variable::WasLaunched);
}
bool SettingManager::IsFirstSave() const {
    return isStillFalse(Variable::WasSaved);
}
bool SettingManager::IsFirstLibrary() const {
    return isStillFalse(Variable::HasLibrary);
}

void SettingManager::InitializeSavedata() {
    KickStarter::saveSystem().CopyTrialSaveData();
}

void SettingManager::InitializeLanguage() {
    if (followsDeviceLanguage)
        Options::SetLanguage(
            GameLanguage::FirstOf(KickStarter::runtimeLanguages().Languages(), Engine::Device::language()));
}
std::string SettingManager::GetSystemLanguage() {
    return GameLanguage::NameFor(Engine::Device::language());
}
std::string SettingManager::GetOSLanguage() {
    const std::string language = Engine::Device::language();
    const bool isChinese = language == "zh" || language.starts_with("zh-");
    return GameLanguage::NameFor(isChinese && language != "zh-TW" ? "zh-CN" : language);
}
void SettingManager::SetGameLanguage(const std::string& language) {
    Options::SetLanguage(
        GameLanguage::FirstOf(KickStarter::runtimeLanguages().Languages(), GameLanguage::CodeOf(language)));
}

Engine::Screen::Size SettingManager::CropTo16By9(int width, int height) {
    constexpr float wanted = 1.7777778f;
    const float ratio = float(width) / float(height);
    if (ratio > wanted) return {int(std::lrint(float(height) * wanted)), height};
    if (ratio < wanted) return {width, int(std::lrint(float(width) / wanted))};
    return {width, height};
}
void SettingManager::ScreenInitialize() {
    namespace Screen = Engine::Screen;
    const Screen::Size now =
        Screen::isFullScreen() ? Screen::displaySize() : Screen::Size{Screen::width(), Screen::height()};
    const Screen::Size cropped = CropTo16By9(now.width, now.height);
    if (cropped.width == now.width && cropped.height == now.height) return;
    const bool isTiny = cropped.width < 480 || cropped.height < 270;
    if (isTiny)
        Screen::setSize(1280, 720);
    else
        Screen::setSize(cropped.width, cropped.height);
}
