/*
 * Handles save slots and options on consoles. The shared class does the logging, the deleting and
 * the lookup of a slot, and relies on its subclasses for whether a file exists and how it is
 * removed. The Switch version passes these on to NintendoSaveManager, while the PS5 version knows
 * only the file names it was last given.
 */
#include "vekworks/save/files/ConsoleFileHandlers.h"

#include <algorithm>

#include "engine/files/Preferences.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

void SaveFileHandler_Console::Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) {
    // The name is built from the ids, not taken from `saveFile.fileName`.
    const std::string name = GetSaveFilename(saveFile.saveID, saveFile.profileID);
    if (wasSuccessful)
        VekDebug::Log("File written: " + name);
    else
        VekDebug::LogWarning("Could not save data to file '" + name + "'. Exception: it can't be written");
    // Runs after a failure as well, so the base class learns of both outcomes.
    iSaveFileHandler::Finish(saveFile, dataToSave, wasSuccessful);
}

bool SaveFileHandler_Console::Delete(const SaveFile& saveFile) {
    // A save without a file name has nothing to remove, which is the only case that returns false.
    if (saveFile.fileName.empty()) return false;
    Remove({saveFile.fileName});
    VekDebug::Log("File deleted: " + saveFile.fileName);
    return true;
}

void SaveFileHandler_Console::DeleteAll(int profileID) {
    std::vector<std::string> names;
    // The names are collected first, so that all files are removed in a single call.
    for (const SaveFile& file : GatherSaveFiles(profileID)) names.push_back(file.fileName);
    Remove(names);
}

std::optional<SaveFile> SaveFileHandler_Console::GetSaveFile(int saveID, int profileID) {
    const std::string name = GetSaveFilename(saveID, profileID);
    // The slot is only described if its file exists, so nullopt means an empty slot.
    if (!Exists(name)) return std::nullopt;
    return SaveFile(saveID, profileID, LabelOf(saveID), name, nullptr, "", 0);
}

bool SaveFileHandler_Switch::Write(const std::string& fileName, const std::string& dataToSave) {
    NintendoSaveManager::Save(fileName, dataToSave);
    NintendoSaveManager::Flush();
    // Save and Flush return nothing, so the result doesn't depend on them.
    return true;
}

std::string SaveFileHandler_Switch::Load(const SaveFile& saveFile, bool doLog) {
    const std::string text = NintendoSaveManager::Load(saveFile.fileName);
    // An empty text means that nothing was read, so it isn't logged as a success.
    if (doLog && !text.empty()) VekDebug::Log("File read: " + saveFile.fileName);
    return text;
}

std::vector<SaveFile> SaveFileHandler_PS5::GatherSaveFiles(int profileID,
                                                           const std::vector<std::string>& foundNames) {
    // Has to come before the search, because Exists answers from this list and would otherwise use
    // the previous one. If no names are passed, the list becomes empty and no file counts as
    // existing.
    names = foundNames;
    return SaveFileHandler_Console::GatherSaveFiles(profileID);
}

bool SaveFileHandler_PS5::Exists(const std::string& fileName) {
    // The whole name must match, including upper and lower case.
    return std::ranges::find(names, fileName) != names.end();
}

void OptionsFileHandler_PS5::SaveOptions(int profileID, const std::string& /*dataString*/, bool showLog) {
    // The key's name comes from the handler for preferences, so both name a profile in the same
    // way.
    if (showLog) VekDebug::Log("PS5 Key '" + OptionsFileHandler_Preferences::GetPrefKeyName(profileID) + "' saved");
}

void OptionsFileHandler_PS5::DeleteOptions(int profileID) {
    VekDebug::Log("PS5 Key '" + OptionsFileHandler_Preferences::GetPrefKeyName(profileID) + "' deleted");
}

}
