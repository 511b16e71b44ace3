/*
 * Keeps the list of the active profile's saves and answers the menus' questions about it.
 * GatherSaveFiles fills the list through the file handler, sorts it if wanted and puts the stored
 * labels on it. Deleting and renaming gather afresh, change the list and then pass the labels to
 * Options, which keeps them between runs. The static functions work on the list of KickStarter's
 * save system. Pointers into a list hold only until it is next gathered or changed.
 */
#include "vekworks/save/SaveList.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/picture/Texture.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/SaveSummary.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

iSaveFileHandler& SaveList::SaveFileHandler() {
    // Made on first use and kept, also while an override is set, so that removing the override
    // brings it back.
    static SaveFileHandler_Mobile standard;
    return saveFileHandlerOverride ? *saveFileHandlerOverride : standard;
}

const std::string& SaveList::PersistentDataPath() {
    return Engine::Files::folder();
}

std::string SaveList::FilePrefix() {
    return KickStarter::settingsManager().SavePrefix();
}

std::string SaveList::GetSaveExtension() {
    return SaveTexts::FileFormatHandler().GetSaveExtension();
}

// Save 3 of profile 2 gives "_3_2", or "_3" if profiles are off. The handler finds files by this
// name, so changing the form would hide existing saves.
std::string SaveList::GenerateSaveSuffix(int saveID, int profileID) {
    std::string suffix = "_" + std::to_string(saveID);
    if (KickStarter::settingsManager().useProfiles)
        suffix += "_" + std::to_string(profileID == -1 ? Options::GetActiveProfileID() : profileID);
    return suffix;
}

// ---- Labels

namespace {

/// The list that the static functions mean.
const SaveList& current() {
    return KickStarter::saveSystem();
}

std::string translatedLabel(SaveLabels::Index index) {
    return KickStarter::runtimeLanguages().GetTranslatableText(KickStarter::settingsManager().saveLabels, index);
}

/// Finds a save by its id or by its index in the list.
const SaveFile* find(const std::vector<SaveFile>& files, int elementSlot, int saveID, bool useSaveID) {
    // Here saveID is ignored, and a slot outside the list gives null. The sign is checked before
    // the cast, which would turn -1 into a huge number.
    if (!useSaveID)
        return elementSlot >= 0 && size_t(elementSlot) < files.size() ? &files[size_t(elementSlot)] : nullptr;
    return firstWith(files, saveID, &SaveFile::saveID);
}

std::string labelOf(const SaveFile* file) {
    // No save gives an empty label instead of an error, so menus may ask about slots that are not
    // filled.
    return file ? SaveSummary(*file).Joined() : "";
}
Engine::Texture* screenshotOf(const SaveFile* file) {
    return file ? file->screenShot.get() : nullptr;
}

}

std::string SaveList::SaveLabel() {
    return translatedLabel(SaveLabels::Normal);
}
std::string SaveList::ImportLabel() {
    return translatedLabel(SaveLabels::Import);
}
std::string SaveList::AutosaveLabel() {
    return translatedLabel(SaveLabels::Autosave);
}

std::string SaveList::GetSaveSlotLabel(int elementSlot, int saveID, bool useSaveID) {
    return labelOf(find(current().foundSaveFiles, elementSlot, saveID, useSaveID));
}
std::string SaveList::GetImportSlotLabel(int elementSlot, int saveID, bool useSaveID) {
    return labelOf(find(current().foundImportFiles, elementSlot, saveID, useSaveID));
}
Engine::Texture* SaveList::GetSaveSlotScreenshot(int elementSlot, int saveID, bool useSaveID) {
    return screenshotOf(find(current().foundSaveFiles, elementSlot, saveID, useSaveID));
}
Engine::Texture* SaveList::GetImportSlotScreenshot(int elementSlot, int saveID, bool useSaveID) {
    return screenshotOf(find(current().foundImportFiles, elementSlot, saveID, useSaveID));
}

// ---- List

void SaveList::GatherSaveFiles() {
    foundSaveFiles = SaveFileHandler().GatherSaveFiles(Options::GetActiveProfileID(), foundSaveFileExists);
    isTrialSaveExists = SaveFileHandler().IsTrialSaveExists();
    // Oldest first. Saves with equal times keep the order in which the handler found them. Slots
    // are positions in this sorted list, so a newer write can move a save to another slot.
    if (KickStarter::settingsManager().orderSavesByUpdateTime)
        std::ranges::stable_sort(foundSaveFiles, {}, &SaveFile::updatedTime);
    // Comes after sorting, though the labels are matched by id and don't depend on the order.
    UpdateSaveFileLabels();
}

// The stored text has the form "3:Harbour|5:Bridge", which labels save 3 "Harbour" and save 5
// "Bridge". Records without a colon are skipped, and saves that no record names keep the label
// from the handler.
void SaveList::UpdateSaveFileLabels() {
    const std::string stored = Options::optionsData ? Options::optionsData->saveFileNames.text() : "";
    for (const std::string_view record : Engine::split(stored, '|')) {
        const auto fields = Engine::split(record, ':');
        if (fields.size() < 2) continue;
        const int id = Engine::numberOfText<int>(fields[0]).value_or(0);
        for (SaveFile& file : foundSaveFiles)
            if (file.saveID == id) file.SetLabel(std::string(fields[1]));
    }
    SaveNotes::assign(foundSaveFiles);
}

void SaveList::GatherImportFiles(const std::string& /*projectName*/, const std::string& /*filePrefix*/,
                                 int /*boolID*/) {
    VekDebug::LogWarning("Cannot import save files unless running on Windows, Mac or Linux standalone platforms.");
}

void SaveList::CheckSaveDataExistence(const std::function<void()>& callback) {
    // There is nothing to wait for, so the callback runs before this function returns.
    isSaveDataExistenceCheckCompleted = true;
    if (callback) callback();
}

void SaveList::CopyTrialSaveData() {
    // Depends on an earlier GatherSaveFiles, which sets isTrialSaveExists and fills the list that
    // is searched for save 0.
    if (!isTrialSaveExists || GetSaveFile(0)) return;
    SaveFileHandler().CopyTrialSaveData(Options::GetActiveProfileID());
    foundSaveFiles = SaveFileHandler().GatherSaveFiles(Options::GetActiveProfileID(), foundSaveFileExists);
}

const SaveFile* SaveList::GetSaveFile(int saveID) const {
    return find(foundSaveFiles, 0, saveID, true);
}

bool SaveList::DoesSaveExist(int elementSlot, int saveID, bool useSaveID) {
    return find(current().foundSaveFiles, elementSlot, saveID, useSaveID);
}
bool SaveList::DoesImportExist(int saveID) {
    return find(current().foundImportFiles, 0, saveID, true);
}

int SaveList::GetNumSaves(bool includeAutoSaves) const {
    return int(std::ranges::count_if(foundSaveFiles,
                                     [&](const SaveFile& file) { return includeAutoSaves || !file.IsAutoSave(); }));
}
int SaveList::GetNumSlots() {
    return int(current().foundSaveFiles.size());
}
int SaveList::GetNumImportSlots() {
    return int(current().foundImportFiles.size());
}

// ---- Deleting and renaming

void SaveList::DeleteSave(int saveID) {
    // The slot 0 is just a filler, as the last argument makes the id count.
    KickStarter::saveSystem().DeleteSave(0, saveID, true);
}

void SaveList::DeleteSave(int elementSlot, int saveID, bool useSaveID) {
    if (!useSaveID) {
        const SaveFile* chosen = find(foundSaveFiles, elementSlot, saveID, false);
        if (!chosen) return;
        // From here on the save is known by its id, because gathering again below makes the
        // pointer and the slot meaningless.
        saveID = chosen->saveID;
    }
    EndSaving(Options::GetActiveProfileID(), saveID);
    for (const SaveFile& file : foundSaveFiles)
        if (file.saveID == saveID) SaveFileHandler().Delete(file);

    GatherSaveFiles();
    // The save may still be listed, for instance if its file couldn't be deleted. It is taken out
    // so that the menus and the stored labels no longer show it.
    if (const SaveFile* left = GetSaveFile(saveID))
        foundSaveFiles.erase(foundSaveFiles.begin() + (left - foundSaveFiles.data()));
    Options::UpdateSaveLabels(foundSaveFiles);
    if (Options::optionsData) {
        OptionsData& options = *Options::optionsData;
        std::vector<int> previous = options.GetPreviousSaveIDs();
        std::erase(previous, saveID);
        // The newest of the earlier saves takes over. With last 5 and previous 2, 3, 5, deleting 5
        // leaves 2, 3; then 3 becomes the last and 2 remains. With none left, -1 stands for no
        // save.
        if (options.lastSaveID == saveID) {
            options.lastSaveID = previous.empty() ? -1 : previous.back();
            if (!previous.empty()) previous.pop_back();
        }
        options.SetPreviousSaveIDs(previous);
        Options::SavePrefs();
    }
    // Needed after each change in the number of saves, since menus are laid out from it.
    PlayerMenus::RecalculateAll();
}

void SaveList::RenameSave(const std::string& newLabel, int saveIndex) {
    if (newLabel.empty()) return;
    // The index is applied to the list as it is after this call, so a caller must have taken it
    // from an equally fresh one.
    GatherSaveFiles();
    if (saveIndex < 0 || size_t(saveIndex) >= foundSaveFiles.size()) return;
    foundSaveFiles[size_t(saveIndex)].SetLabel(newLabel);
    Options::UpdateSaveLabels(foundSaveFiles);
}

void SaveList::RenameSaveByID(const std::string& newLabel, int saveID) {
    if (newLabel.empty()) return;
    GatherSaveFiles();
    // Gathers first so that the index has the order that RenameSave will find when it gathers
    // again. An unknown id does nothing.
    if (const SaveFile* file = GetSaveFile(saveID)) RenameSave(newLabel, int(file - foundSaveFiles.data()));
}

void SaveList::DeleteProfile(int profileIndex, bool includeActive) {
    if (!KickStarter::settingsManager().useProfiles) return;
    const int profileID =
        profileIndex == -2 ? Options::GetActiveProfileID() : Options::ProfileIndexToID(profileIndex, includeActive);
    // Covers an index for which no profile was found.
    if (profileID == -1)
        VekDebug::LogWarning("Invalid profile index: " + std::to_string(profileIndex) + " - nothing to delete!");
    else
        DeleteProfileID(profileID);
}

void SaveList::DeleteProfileID(int profileID) {
    if (!KickStarter::settingsManager().useProfiles || profileID < 0) return;
    if (!Options::DoesProfileIDExist(profileID)) {
        VekDebug::LogWarning("Cannot delete profile ID " + std::to_string(profileID) + " as it does not exist!");
        return;
    }
    // Without a save id this ends the pending saves of the whole profile.
    EndSaving(profileID);
    // Asked before the profile's preferences are deleted, so that the answer can't be changed by
    // that.
    const bool isActive = profileID == Options::GetActiveProfileID();
    SaveFileHandler().DeleteAll(profileID);
    Options::DeleteProfilePrefs(profileID);
    // Another profile's saves are not in this list, so it needs no refresh for them.
    if (isActive) GatherSaveFiles();
    PlayerMenus::RecalculateAll();
    VekDebug::Log("Profile ID " + std::to_string(profileID) + " deleted.");
}

}
