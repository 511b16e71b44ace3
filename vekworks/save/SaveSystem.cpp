#include "vekworks/save/SaveSystem.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/frame/Loop.h"
#include "engine/picture/Texture.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

void SaveSystem::onEnabled() {
    hear(EventManager::OnAddSubScene, &SaveSystem::OnAddSubScene);
    hear(EventManager::OnInventoryAdd_Alt, [](InvCollection*, InvInstance*, int) { Autosave::OnFind(); });
}
void SaveSystem::onPaused(bool paused) {
    if (paused) Engine::Loop::isQuitting() ? void(Autosave::KeepBeforeLeaving()) : Autosave::KeepInBackground();
}
void SaveSystem::onDisabled() {
    FinishSaving();
    Autosave::ForgetGame();
}

iSaveFileHandler& SaveSystem::SaveFileHandler() {
    static SaveFileHandler_Mobile standard;
    return saveFileHandlerOverride ? *saveFileHandlerOverride : standard;
}

const std::string& SaveSystem::PersistentDataPath() {
    return Engine::Files::folder();
}

std::string SaveSystem::FilePrefix() {
    return KickStarter::settingsManager().SavePrefix();
}

std::string SaveSystem::GenerateSaveSuffix(int saveID, int profileID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    std::string suffix = "_" + std::to_string(saveID);
    if (settings.useProfiles)
        suffix += "_" + std::to_string(profileID == -1 ? Options::GetActiveProfileID() : profileID);
    return suffix;
}

// ---- What saves are called

namespace {

std::string translatedLabel(int index) {
    const SettingsManager& settings = KickStarter::settingsManager();
    return KickStarter::runtimeLanguages().GetTranslatableText(settings.saveLabels, index);
}

/// With its number, or at its place in the list.
const SaveFile* find(const std::vector<SaveFile>& files, int elementSlot, int saveID, bool useSaveID) {
    if (!useSaveID)
        return elementSlot >= 0 && size_t(elementSlot) < files.size() ? &files[size_t(elementSlot)] : nullptr;
    return firstWith(files, saveID, &SaveFile::saveID);
}

const std::vector<SaveFile>& listOf(std::vector<SaveFile> SaveSystem::*list) {
    static const std::vector<SaveFile> none;
    return KickStarter::saveSystem().*list;
}

std::string labelOf(const SaveFile* file) {
    return file ? AdvGame::ConvertTokens(file->label) : "";
}
Engine::Texture* screenshotOf(const SaveFile* file) {
    return file ? file->screenShot.get() : nullptr;
}

}

std::string SaveSystem::SaveLabel() {
    return translatedLabel(0);
}
std::string SaveSystem::ImportLabel() {
    return translatedLabel(1);
}
std::string SaveSystem::AutosaveLabel() {
    return translatedLabel(2);
}

std::string SaveSystem::GetSaveSlotLabel(int elementSlot, int saveID, bool useSaveID) {
    return labelOf(find(listOf(&SaveSystem::foundSaveFiles), elementSlot, saveID, useSaveID));
}
std::string SaveSystem::GetImportSlotLabel(int elementSlot, int saveID, bool useSaveID) {
    return labelOf(find(listOf(&SaveSystem::foundImportFiles), elementSlot, saveID, useSaveID));
}
Engine::Texture* SaveSystem::GetSaveSlotScreenshot(int elementSlot, int saveID, bool useSaveID) {
    return screenshotOf(find(listOf(&SaveSystem::foundSaveFiles), elementSlot, saveID, useSaveID));
}
Engine::Texture* SaveSystem::GetImportSlotScreenshot(int elementSlot, int saveID, bool useSaveID) {
    return screenshotOf(find(listOf(&SaveSystem::foundImportFiles), elementSlot, saveID, useSaveID));
}

// ---- The list

void SaveSystem::GatherSaveFiles() {
    foundSaveFiles = SaveFileHandler().GatherSaveFiles(Options::GetActiveProfileID(), foundSaveFileExists);
    isTrialSaveExists = SaveFileHandler().IsTrialSaveExists();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.orderSavesByUpdateTime) std::ranges::stable_sort(foundSaveFiles, {}, &SaveFile::updatedTime);
    UpdateSaveFileLabels();
}

void SaveSystem::UpdateSaveFileLabels() {
    if (!Options::optionsData || Options::optionsData->saveFileNames.empty()) return;
    for (const std::string_view record : Engine::split(Options::optionsData->saveFileNames.text(), '|')) {
        const auto fields = Engine::split(record, ':');
        if (fields.size() < 2) continue;
        const int id = Engine::numberOfText<int>(fields[0]).value_or(0);
        for (SaveFile& file : foundSaveFiles)
            if (file.saveID == id) file.SetLabel(std::string(fields[1]));
    }
}

void SaveSystem::GatherImportFiles(const std::string& /*projectName*/, const std::string& /*filePrefix*/,
                                   int /*boolID*/) {
    VekDebug::LogWarning("Cannot import save files unless running on Windows, Mac or Linux standalone platforms.");
}

void SaveSystem::CheckSaveDataExistence(const std::function<void()>& callback) {
    isSaveDataExistenceCheckCompleted = true;
    if (callback) callback();
}

void SaveSystem::CopyTrialSaveData() {
    if (!isTrialSaveExists || GetSaveFile(0)) return;
    SaveFileHandler().CopyTrialSaveData(Options::GetActiveProfileID());
    foundSaveFiles = SaveFileHandler().GatherSaveFiles(Options::GetActiveProfileID(), foundSaveFileExists);
}

const SaveFile* SaveSystem::GetSaveFile(int saveID) const {
    return find(foundSaveFiles, 0, saveID, true);
}

bool SaveSystem::DoesSaveExist(int elementSlot, int saveID, bool useSaveID) {
    return find(listOf(&SaveSystem::foundSaveFiles), elementSlot, saveID, useSaveID);
}
bool SaveSystem::DoesImportExist(int saveID) {
    return find(listOf(&SaveSystem::foundImportFiles), 0, saveID, true);
}

int SaveSystem::GetNumSaves(bool includeAutoSaves) const {
    return int(std::ranges::count_if(foundSaveFiles,
                                     [&](const SaveFile& file) { return includeAutoSaves || !file.IsAutoSave(); }));
}
int SaveSystem::GetNumSlots() {
    return int(listOf(&SaveSystem::foundSaveFiles).size());
}
int SaveSystem::GetNumImportSlots() {
    return int(listOf(&SaveSystem::foundImportFiles).size());
}

// ---- Deleting and renaming

void SaveSystem::DeleteSave(int saveID) {
    KickStarter::saveSystem().DeleteSave(0, saveID, true);
}

void SaveSystem::DeleteSave(int elementSlot, int saveID, bool useSaveID) {
    FinishSaving();  // or what is still being written would come back
    const SaveFile* chosen = find(foundSaveFiles, elementSlot, saveID, useSaveID);
    if (!chosen && !useSaveID) return;
    if (chosen) saveID = chosen->saveID;
    for (const SaveFile& file : foundSaveFiles)
        if (file.saveID == saveID) SaveFileHandler().Delete(file);

    GatherSaveFiles();
    if (const SaveFile* left = GetSaveFile(saveID))
        foundSaveFiles.erase(foundSaveFiles.begin() + (left - foundSaveFiles.data()));
    Options::UpdateSaveLabels(foundSaveFiles);
    if (Options::optionsData) {
        OptionsData& options = *Options::optionsData;
        std::vector<int> previous = options.GetPreviousSaveIDs();
        std::erase(previous, saveID);
        if (options.lastSaveID == saveID) {
            options.lastSaveID = previous.empty() ? -1 : previous.back();
            if (!previous.empty()) previous.pop_back();
        }
        options.SetPreviousSaveIDs(previous);
        Options::SavePrefs();
    }
    KickStarter::playerMenus().RecalculateAll();
}

void SaveSystem::RenameSave(const std::string& newLabel, int saveIndex) {
    if (newLabel.empty()) return;
    GatherSaveFiles();
    if (saveIndex < 0 || size_t(saveIndex) >= foundSaveFiles.size()) return;
    foundSaveFiles[size_t(saveIndex)].SetLabel(newLabel);
    Options::UpdateSaveLabels(foundSaveFiles);
}

void SaveSystem::RenameSaveByID(const std::string& newLabel, int saveID) {
    if (newLabel.empty()) return;
    GatherSaveFiles();
    if (const SaveFile* file = GetSaveFile(saveID)) RenameSave(newLabel, int(file - foundSaveFiles.data()));
}

void SaveSystem::DeleteProfile(int profileIndex, bool includeActive) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!settings.useProfiles) return;
    const int profileID =
        profileIndex == -2 ? Options::GetActiveProfileID() : Options::ProfileIndexToID(profileIndex, includeActive);
    if (profileID == -1)
        VekDebug::LogWarning("Invalid profile index: " + std::to_string(profileIndex) + " - nothing to delete!");
    else
        DeleteProfileID(profileID);
}

void SaveSystem::DeleteProfileID(int profileID) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!settings.useProfiles || profileID < 0) return;
    if (!Options::DoesProfileIDExist(profileID)) {
        VekDebug::LogWarning("Cannot delete profile ID " + std::to_string(profileID) + " as it does not exist!");
        return;
    }
    FinishSaving();
    const bool isActive = profileID == Options::GetActiveProfileID();
    SaveFileHandler().DeleteAll(profileID);
    Options::DeleteProfilePrefs(profileID);
    if (isActive) GatherSaveFiles();
    KickStarter::playerMenus().RecalculateAll();
    VekDebug::Log("Profile ID " + std::to_string(profileID) + " deleted.");
}

}
