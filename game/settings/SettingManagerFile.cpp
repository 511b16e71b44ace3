// Writes and reads the settings file.
#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "game/settings/Progress.h"
#include "game/settings/SettingManager.h"
#include "game/settings/StoredVariable.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

// The order matters: restoring returns early without a file handler, and comes after the download
// so that the file's values are the ones that stay. The chapters come last, because the comparison
// needs both counts as restored.
void SettingManager::OnRestartGame() {
    customOptionsFileHandlerOverride = std::make_unique<OptionsFileHandler_Mobile>();
    GlobalVariables::DownloadAll();
    RestoreAllGVarsFromCustomFile();
    TakeChaptersFromOptions();
}

/// Each player has a file. Those who have just begun have none yet, and have reached nothing.
void SettingManager::OnSwitchProfile(int /*profileID*/) {
    // Only variables linked to a custom script are reset, the same ones that FileText writes. A
    // profile without a readable file restores nothing, so without this it would keep the progress
    // of the player before.
    for (const char* label : Progress::labels)
        if (GVar* variable = GlobalVariables::GetVariable(label);
            variable && variable->link == VarLink::CustomScript)
            variable->setIntegerValue(0);
    ClearLibraryData();
    // Restoring clears these only once a file has been parsed. Left here, they would be written
    // into the next player's file.
    unknown.clear();
    lastReset = 0;
    OnRestartGame();
}

/// Where older versions of the game counted them, other devices couldn't see it.
void SettingManager::TakeChaptersFromOptions() {
    GVar* old = GlobalVariables::GetVariable("Chapters that are over");
    const GVar* chapters = GlobalVariables::GetVariable(Progress::chapters);
    if (!old || !chapters || old->IntegerValue() == 0) return;
    // The higher count wins: 5 in the options and 3 in the file give 5, while 2 and 3 leave 3.
    if (old->IntegerValue() > chapters->IntegerValue())
        GlobalVariables::SetIntegerValue(chapters->id, old->IntegerValue(), true);
    Flush();  // before it is gone from the options
    // Zero makes this happen once, since the check above then returns at each later start.
    GlobalVariables::SetIntegerValue(old->id, 0, true);
}

void SettingManager::NoteReset() {
    lastReset = Engine::Time::utcTicks();
}

std::string SettingManager::FileText() const {
    GVarSaveWrapper wrapper;
    for (GVar& variable : GlobalVariables::GetAllVars())
        if (variable.link == VarLink::CustomScript)
            wrapper.data.push_back({std::to_string(variable.id), StoredVariable::ValueOf(variable)});
    // Entries that fitted no variable when the file was read go back unchanged, so saving doesn't
    // lose them.
    wrapper.data.insert(wrapper.data.end(), unknown.begin(), unknown.end());
    // Zero stands for no reset and gets no entry; reading a file without one leaves lastReset as
    // it was.
    if (lastReset) wrapper.data.push_back({Progress::resetKey, std::to_string(lastReset)});
    wrapper.data.push_back({Progress::libraryKey, library.text()});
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
    // The instance is looked up after the wait, as it may be gone by then.
    if (SettingManager* settings = s_Instance()) settings->Flush();
}

void SettingManager::RestoreAllGVarsFromCustomFile() {
    VariablesManager& authored = KickStarter::variablesManager();
    if (!customOptionsFileHandlerOverride) return;
    const SavedText text = customOptionsFileHandlerOverride->LoadOptions(Options::GetActiveProfileID(), true);
    const auto wrapper = Serializer::DeserializeObject<GVarSaveWrapper>(text);
    written = text;
    if (!wrapper) {
        // Empty text is simply a player without settings. Text that is there but can't be parsed
        // is set aside, for profile 0 only, before a later Flush writes anew.
        if (!text.empty() && Options::GetActiveProfileID() == 0) OptionsFileHandler_Mobile::SetAside();
        return;
    }
    unknown.clear();
    for (const auto& [key, value] : wrapper->data) {
        if (key == Progress::libraryKey) {
            library = LibraryData::Parse(value);
            // Brings the LibraryData variable into line with the list just read.
            libraryDataSave();
        } else if (key == Progress::resetKey) {
            lastReset = Engine::numberOfText<int64_t>(value).value_or(0);
        } else {
            // A key that is no number becomes -1 and, unless a variable has that id, ends up among
            // the unknown entries.
            const int id = Engine::numberOfText<int>(key).value_or(-1);
            const GVar* variable = authored.GetVariable(id);
            // Both are needed: the authored variable gives the type to parse by, the global one
            // takes the value.
            if (variable && GlobalVariables::GetVariable(id))
                StoredVariable::Restore(*variable, value);
            else
                unknown.push_back({key, value});
        }
    }
}
