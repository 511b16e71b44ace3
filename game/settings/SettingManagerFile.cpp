// Writes and reads the settings file.
#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "game/settings/SettingManager.h"
#include "game/settings/StoredVariable.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

namespace {

constexpr const char *libraryKey = "LibraryData", *resetKey = "Reset", *chaptersLabel = "ChaptersOver";
constexpr const char* progressLabels[] = {chaptersLabel, "IsClear", "IsFirstClear"};

}

void SettingManager::OnRestartGame() {
    customOptionsFileHandlerOverride = std::make_unique<OptionsFileHandler_Mobile>();
    GlobalVariables::DownloadAll();
    RestoreAllGVarsFromCustomFile();
    TakeChaptersFromOptions();
}

/// Each player has a file. Those who have just begun have none yet, and have reached nothing.
void SettingManager::OnSwitchProfile(int /*profileID*/) {
    for (const char* label : progressLabels)
        if (GVar* variable = GlobalVariables::GetVariable(label);
            variable && variable->link == VarLink::CustomScript)
            variable->setIntegerValue(0);
    ClearLibraryData();
    unknown.clear();
    lastReset = 0;
    OnRestartGame();
}

/// Where older versions of the game counted them, other devices couldn't see it.
void SettingManager::TakeChaptersFromOptions() {
    GVar* old = GlobalVariables::GetVariable("Chapters that are over");
    const GVar* chapters = GlobalVariables::GetVariable(chaptersLabel);
    if (!old || !chapters || old->IntegerValue() == 0) return;
    if (old->IntegerValue() > chapters->IntegerValue())
        GlobalVariables::SetIntegerValue(chapters->id, old->IntegerValue(), true);
    Flush();  // before it is gone from the options
    GlobalVariables::SetIntegerValue(old->id, 0, true);
}

std::string SettingManager::FileText() const {
    GVarSaveWrapper wrapper;
    for (GVar& variable : GlobalVariables::GetAllVars())
        if (variable.link == VarLink::CustomScript)
            wrapper.data.push_back({std::to_string(variable.id), StoredVariable::ValueOf(variable)});
    wrapper.data.insert(wrapper.data.end(), unknown.begin(), unknown.end());
    if (lastReset) wrapper.data.push_back({resetKey, std::to_string(lastReset)});
    wrapper.data.push_back({libraryKey, library.text()});
    return Serializer::SerializeObject(wrapper, true);
}

void SettingManager::Flush() {
    written = FileText();
    if (customOptionsFileHandlerOverride)
        customOptionsFileHandlerOverride->SaveOptions(Options::GetActiveProfileID(), written, true);
}

/// Who has just begun may have changed nothing yet, but needs a file, too, or the next start would be the first.
void SettingManager::FlushChanges() {
    const auto& handler = customOptionsFileHandlerOverride;
    const bool hasFile = handler && handler->DoesProfileExist(Options::GetActiveProfileID());
    if (!hasFile || isLibraryDataDirty()) Flush();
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
    written = text;
    if (!wrapper) {
        if (!text.empty() && Options::GetActiveProfileID() == 0) OptionsFileHandler_Mobile::SetAside();
        return;
    }
    unknown.clear();
    for (const auto& [key, value] : wrapper->data) {
        if (key == libraryKey) {
            library = LibraryData::Parse(value);
            libraryDataSave();
        } else if (key == resetKey) {
            lastReset = Engine::numberOfText<int64_t>(value).value_or(0);
        } else {
            const int id = Engine::numberOfText<int>(key).value_or(-1);
            const GVar* variable = authored.GetVariable(id);
            if (variable && GlobalVariables::GetVariable(id))
                StoredVariable::Restore(*variable, value);
            else
                unknown.push_back({key, value});
        }
    }
}

// ---- Progress on several devices

void SettingManager::NoteReset() {
    lastReset = Engine::Time::utcTicks();
}

namespace {

using Settings = SettingManager::GVarSaveWrapper;

std::string valueOf(const Settings& settings, const std::string& key) {
    const auto* entry = firstWith(settings.data, key, &SettingManager::GVarKeyValue::key);
    return entry ? entry->value : "";
}
int64_t numberOf(const Settings& settings, const std::string& key) {
    const std::string value = valueOf(settings, key);
    return value == "True" ? 1 : Engine::numberOfText<int64_t>(value).value_or(0);
}

}

std::string SettingManager::JoinProgress(const std::string& text, const std::string& other) {
    auto settings = Serializer::DeserializeObject<Settings>(text);
    const auto others = Serializer::DeserializeObject<Settings>(other);
    if (!settings || !others || numberOf(*settings, resetKey) > numberOf(*others, resetKey)) return text;
    bool hasMore = false;
    const auto take = [&](const std::string& key, const std::string& value) {
        if (valueOf(*settings, key) == value) return;
        hasMore = true;
        if (auto* entry = firstWith(settings->data, key, &GVarKeyValue::key))
            entry->value = value;
        else
            settings->data.insert(settings->data.begin(), {key, value});  // the library stays last
    };
    std::vector<std::string> keys{resetKey};
    for (const GVar& variable : KickStarter::variablesManager().vars)
        for (const char* label : progressLabels)
            if (variable.label == label) keys.push_back(std::to_string(variable.id));
    for (const std::string& key : keys)
        if (numberOf(*others, key) > numberOf(*settings, key)) take(key, valueOf(*others, key));
    LibraryData joined = LibraryData::Parse(valueOf(*settings, libraryKey));
    joined.Add(LibraryData::Parse(valueOf(*others, libraryKey)));
    take(libraryKey, joined.text());
    return hasMore ? Serializer::SerializeObject(*settings, true) : text;
}
