#include "game/settings/SettingManager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/frame/Time.h"
#include "engine/platform/Device.h"
#include "engine/text/Utf.h"
#include "game/boot/BootupUtil.h"
#include "game/data/Variables.h"
#include "game/input/MenuState.h"
#include "game/loading/MemoryUtil.h"
#include "game/settings/GameLanguage.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/FlowActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

using namespace Vek;

namespace {

constexpr const char* savingMenu = "Saving";

bool isStillFalse(int variableID) {
    const GVar* variable = GlobalVariables::GetVariable(variableID);
    return variable && !variable->BooleanValue();
}

std::string storedValue(GVar& variable) {
    return variable.type == VariableType::PopUp ? Engine::textOfNumber(variable.IntegerValue())
                                                : variable.GetValue(0);
}

/// The file stores the option's index; older files have its label.
std::optional<int> popUpIndex(const GVar& variable, const std::string& value) {
    if (const auto index = Engine::numberOfText<int>(value)) return index;
    GVar labels = variable;
    for (int i = 0; i < labels.GetNumPopUpValues(); ++i)
        if (labels.GetPopUpForIndex(i, 0) == value) return i;
    return std::nullopt;
}

std::optional<Engine::Vector3> vectorOf(std::string_view text) {
    const auto first = text.find_first_not_of("()");
    if (first == text.npos) return std::nullopt;
    const auto parts = Engine::split(text.substr(first, text.find_last_not_of("()") - first + 1), ',');
    if (parts.size() != 3) return std::nullopt;
    Engine::Vector3 result;
    for (int i = 0; i < 3; ++i) {
        const auto number = Engine::numberOfText<float>(parts[size_t(i)]);
        if (!number) return std::nullopt;
        result[i] = *number;
    }
    return result;
}

void restore(const GVar& authored, const std::string& value) {
    const int id = authored.id;
    switch (authored.type) {
        case VariableType::Boolean:
            GlobalVariables::SetBooleanValue(id, value == "1" || Engine::Utf::lowerCase(value) == "true", true);
            break;
        case VariableType::Integer:
            if (const auto number = Engine::numberOfText<int>(value))
                GlobalVariables::SetIntegerValue(id, *number, true);
            break;
        case VariableType::PopUp:
            if (const auto index = popUpIndex(authored, value)) GlobalVariables::SetPopupValue(id, *index, true);
            break;
        case VariableType::Float:
            if (const auto number = Engine::numberOfText<float>(value))
                GlobalVariables::SetFloatValue(id, *number, true);
            break;
        case VariableType::Vector3:
            if (const auto vector = vectorOf(value)) GlobalVariables::SetVector3Value(id, *vector, true);
            break;
        case VariableType::String:
        case VariableType::SceneObject:
        case VariableType::AssetObject:
            GlobalVariables::SetStringValue(id, value, true);
            break;
    }
}

}

void SettingManager::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject::make("SettingManager").add<SettingManager>();
}

void SettingManager::onEnabled() {
    hear(Engine::Device::onLowMemory, [this] { OnLowMemory(); });
    hear(EventManager::OnBeforeSaving, &SettingManager::OnBeforeSaving);
    hear(EventManager::OnFinishSaving, &SettingManager::OnFinishSaving);
    hear(EventManager::OnFailSaving, &SettingManager::OnFailSaving);
    hear(EventManager::OnFinishLoading, &SettingManager::OnFinishLoading);
    hear(EventManager::OnBeforeChangeScene, &SettingManager::OnBeforeChangeScene);
    hear(EventManager::OnAfterChangeScene, &SettingManager::OnAfterChangeScene);
    hear(EventManager::OnUploadVariable, &SettingManager::OnUploadVariable);
    hear(EventManager::OnRestartGame, &SettingManager::OnRestartGame);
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
    if (IsFirstLibrary()) {
        SetFlag(Variable::HasLibrary, true);
        startRoutine(BuildLibrary());
        Options::Flush();
    } else if (isFirstLaunch || isFirstSave) {
        Options::Flush();
    }
}

void SettingManager::OnRestartGame() {
    customOptionsFileHandlerOverride = std::make_unique<OptionsFileHandler_Mobile>();
    GlobalVariables::DownloadAll();
    RestoreAllGVarsFromCustomFile();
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
    if (followsDeviceLanguage) SetGameLanguage(GetSystemLanguage());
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
    Options::SetLanguage(GameLanguage::IndexOf(language));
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

void SettingManager::OnLowMemory() {
    Qarn::MemoryUtil::CleanMemoryImmediate("LowMemory");
}

// ---- The file

void SettingManager::OnUploadVariable(GVar* variable, Variables* variables) {
    const bool isOfObject = variables;  // the ids of an object's own variables have another meaning
    if (!isOfObject && std::ranges::find(bufferedVariables, variable->id) == bufferedVariables.end())
        bufferedVariables.push_back(variable->id);
}

void SettingManager::Flush() {
    GVarSaveWrapper wrapper;
    for (const int id : bufferedVariables)
        if (GVar* variable = GlobalVariables::GetVariable(id))
            wrapper.data.push_back({std::to_string(id), storedValue(*variable)});
    wrapper.data.push_back({libraryKey, library.text()});
    isLibraryDataDirty = false;
    if (customOptionsFileHandlerOverride)
        customOptionsFileHandlerOverride->SaveOptions(Options::GetActiveProfileID(),
                                                      Serializer::SerializeObject(wrapper, true), true);
}

Engine::Routine SettingManager::FlushSoon() {
    co_await Engine::realSeconds(0.1f);
    if (SettingManager* settings = s_Instance()) settings->Flush();
}

void SettingManager::RestoreAllGVarsFromCustomFile() {
    VariablesManager& authored = KickStarter::variablesManager();
    if (!customOptionsFileHandlerOverride) return;
    const SavedText text = customOptionsFileHandlerOverride->LoadOptions(Options::GetActiveProfileID(), true);
    const auto wrapper = Serializer::DeserializeObject<GVarSaveWrapper>(text);
    if (!wrapper) {
        if (!text.empty() && Options::GetActiveProfileID() == 0) OptionsFileHandler_Mobile::SetAside();
        return;
    }
    for (const auto& [key, value] : wrapper->data) {
        if (key == libraryKey) {
            library = LibraryData::Parse(value);
            libraryDataSave();
        } else if (const auto id = Engine::numberOfText<int>(key)) {
            const GVar* variable = authored.GetVariable(*id);
            if (variable && GlobalVariables::GetVariable(*id)) restore(*variable, value);
        }
    }
}

// ---- The saving sign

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
    KickStarter::runtimeVariables().ClearSpeechLog();
    ActionList* list = CreateActionList();
    saving.stop();
    if (!list->IsRunning() && !hiding.isRunning()) return;
    hiding.stop();
    if (list->IsRunning()) list->Kill();
    if (Menu* menu = PlayerMenus::GetMenuWithName(savingMenu)) menu->ForceOff(false);
}

// ---- Scene settings

void SettingManager::OnAfterChangeScene(LoadingGame /*loadingGame*/) {
    ResetSceneVariables();
}

void SettingManager::ResetSceneVariables() {
    const std::string& scene = Engine::Scenes::active().name();
    for (const char* ending : {"_Specific", "_Vanter", "_Vanter_merel"})
        if (scene.ends_with(ending)) return;
    for (const int id : {Variable::AsksQuestion, Variable::AsksSentence})
        if (GlobalVariables::GetVariable(id)) GlobalVariables::SetBooleanValue(id, false, true);
    if (GlobalVariables::GetVariable(Variable::AsksNumber))
        GlobalVariables::SetIntegerValue(Variable::AsksNumber, 0, true);
}
