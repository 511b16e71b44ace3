/*
 * Stores the options text of each profile, and the number of the active one, in three
 * interchangeable ways: as preference keys, as files with a fixed name, or as files named after
 * the game. The text is passed through unparsed. Names are built from the profile number alone or
 * with the save system's prefix, and saving, loading, deleting and the existence check share the
 * same name function, so they agree on where a profile is. For the file versions, a text marked as
 * missing means that a read failed or found no file, whereas an empty one was read as such or
 * stands for an absent file.
 */
#include "vekworks/options/OptionsFileHandler.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Job.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

/// Only writes if the text has changed, because options are saved often.
bool store(const std::string& fileName, const std::string& text) {
    // A file that can't be read never equals the text, so it is written. The result is also true
    // if nothing had to be written.
    return Files::read(fileName) == text || Files::write(fileName, text);
}

/// Missing, with a warning, if the file can't be read.
SavedText load(const std::string& fileName) {
    // A file that is there but empty gives an empty text, not a missing one.
    if (auto text = Files::read(fileName)) return std::move(*text);
    VekDebug::LogWarning("Failed to load options file: " + SaveSystem::PathOf(fileName) + " can't be read");
    return {};
}

}

// ---- Preferences

std::string OptionsFileHandler_Preferences::GetPrefKeyName(int profileID) {
    // With the prefix "My Game", profile 2 has the key "Vek_My_Game_2"; with no prefix it is
    // "Vek_Profile_2". Changing the prefix therefore hides the options stored before.
    std::string prefix = SaveSystem::FilePrefix();
    std::ranges::replace(prefix, ' ', '_');
    return "Vek_" + (prefix.empty() ? "Profile" : prefix) + "_" + std::to_string(profileID);
}

void OptionsFileHandler_Preferences::SaveOptions(int profileID, const std::string& dataString, bool showLog) {
    const std::string key = GetPrefKeyName(profileID);
    // Compared before the new text is set, as both would be equal afterwards. It only decides
    // about the log message; the text is stored either way.
    const bool isNew = Preferences::text(key) != dataString;
    Preferences::set(key, dataString);
    if (!Preferences::save())
        VekDebug::LogWarning("Options key '" + key + "' can't be stored");
    else if (showLog && isNew)
        VekDebug::Log("Options key '" + key + "' saved");
}

SavedText OptionsFileHandler_Preferences::LoadOptions(int profileID, bool showLog) {
    const std::string key = GetPrefKeyName(profileID), text = Preferences::text(key);
    if (showLog && !text.empty()) VekDebug::Log("Options key '" + key + "' loaded");
    return text;
}

void OptionsFileHandler_Preferences::DeleteOptions(int profileID) {
    const std::string key = GetPrefKeyName(profileID);
    // Without this check, deleting an unknown profile would still save the preferences and log a
    // deletion.
    if (!Preferences::has(key)) return;
    Preferences::remove(key);
    Preferences::save();
    VekDebug::Log("Options key '" + key + "' deleted");
}

int OptionsFileHandler_Preferences::GetActiveProfile() {
    // This key differs from the one OptionsFileHandler_PC uses, so each handler remembers its own
    // active profile.
    return Preferences::number("Vek_ActiveProfile");
}
void OptionsFileHandler_Preferences::SetActiveProfile(int profileID) {
    Preferences::set("Vek_ActiveProfile", profileID);
    Preferences::save();
}
bool OptionsFileHandler_Preferences::DoesProfileExist(int profileID) {
    return Preferences::has(GetPrefKeyName(profileID));
}

// ---- One file per profile

std::string OptionsFileHandler_PC::fileName(int profileID) {
    // Profile 2 is kept in "gamesystem_2.save". The game's prefix isn't part of the name.
    return "gamesystem_" + std::to_string(profileID) + ".save";
}
std::string OptionsFileHandler_PC::GetFilePath(int profileID) {
    return SaveSystem::PathOf(fileName(profileID));
}

namespace {

// Waits for the write to end and then reports on it. The path is taken by value because
// SaveOptions has returned by the time it is used.
Engine::Routine tellOf(Engine::Job<bool> writing, std::string path, bool showLog) {
    const bool isWritten = co_await writing;
    if (!isWritten)
        VekDebug::LogWarning("Failed to save options file: " + path + " can't be written");
    else if (showLog)
        VekDebug::Log("Options saved to file: " + path);
}

}

// Returns before the file is written, so a failure only shows up in the log. Text equal to the
// file's content starts no job.
void OptionsFileHandler_PC::SaveOptions(int profileID, const std::string& dataString, bool showLog) {
    const std::string name = fileName(profileID);
    if (Files::read(name) != dataString)
        Engine::Tasks::start(tellOf(Files::writeLater(name, dataString), GetFilePath(profileID), showLog));
}

SavedText OptionsFileHandler_PC::LoadOptions(int profileID, bool showLog) {
    // A profile without a file is normal, so it is answered here without the warning that load
    // would give.
    if (!DoesProfileExist(profileID)) return {};
    SavedText text = load(fileName(profileID));
    if (showLog && !text.isMissing()) VekDebug::Log("Options loaded from file: " + GetFilePath(profileID));
    return text;
}

void OptionsFileHandler_PC::DeleteOptions(int profileID) {
    // An absent profile needs no deletion and gives no warning.
    if (DoesProfileExist(profileID) && !Files::remove(fileName(profileID)))
        VekDebug::LogWarning("Failed to delete options file: " + GetFilePath(profileID) + " can't be removed");
}

int OptionsFileHandler_PC::GetActiveProfile() {
    // The active profile's number is kept in the preferences even though the options themselves
    // are files.
    return Preferences::number("ActiveProfileID");
}
void OptionsFileHandler_PC::SetActiveProfile(int profileID) {
    Preferences::set("ActiveProfileID", profileID);
    Preferences::save();
}
bool OptionsFileHandler_PC::DoesProfileExist(int profileID) {
    return Files::exists(fileName(profileID));
}

// ---- Files named after the game

namespace {

// With the prefix "Demo" and the extension ".save", profile 2 is stored in
// "Demo_ProfileData_2.save" and the active number in "Demo_ActiveProfileData.save".
std::string systemFile(const std::string& name) {
    return SaveSystem::FilePrefix() + name + SaveSystem::OptionsFileFormatHandler().GetSaveExtension();
}
std::string profileFile(int profileID) {
    return systemFile("_ProfileData_" + std::to_string(profileID));
}
std::string activeProfileFile() {
    return systemFile("_ActiveProfileData");
}

// Success includes a file that already held this text.
bool storeOrWarn(const std::string& name, const std::string& text) {
    const bool stored = store(name, text);
    if (!stored)
        VekDebug::LogWarning("Could not save data to file '" + SaveSystem::PathOf(name) +
                             "'. Exception: it can't be written");
    return stored;
}

}

std::string OptionsFileHandler_SystemFile::GetProfileFullFilename(int profileID) {
    return SaveSystem::PathOf(profileFile(profileID));
}
std::string OptionsFileHandler_SystemFile::GetActiveProfileDataFullFilename() {
    return SaveSystem::PathOf(activeProfileFile());
}

// The write is finished when this returns, unlike the one in OptionsFileHandler_PC.
void OptionsFileHandler_SystemFile::SaveOptions(int profileID, const std::string& dataString, bool showLog) {
    if (storeOrWarn(profileFile(profileID), dataString) && showLog)
        VekDebug::Log("File written: " + GetProfileFullFilename(profileID));
}

SavedText OptionsFileHandler_SystemFile::LoadOptions(int profileID, bool showLog) {
    // An absent file gives an empty text, while load marks one that can't be read as missing.
    if (!DoesProfileExist(profileID)) return "";
    SavedText text = load(profileFile(profileID));
    if (showLog && !text.empty()) VekDebug::Log("File read: " + GetProfileFullFilename(profileID));
    return text;
}

void OptionsFileHandler_SystemFile::DeleteOptions(int profileID) {
    // Only a successful removal is logged; a failed one passes silently.
    if (Files::remove(profileFile(profileID))) VekDebug::Log("File deleted: " + GetProfileFullFilename(profileID));
}

int OptionsFileHandler_SystemFile::GetActiveProfile() {
    // Falls back to profile 0 if the file is absent, can't be read or doesn't hold a number.
    return Engine::numberOfText<int>(Files::read(activeProfileFile()).value_or("")).value_or(0);
}
void OptionsFileHandler_SystemFile::SetActiveProfile(int profileID) {
    // The file holds just the number as text and is left alone if the same profile is already
    // active.
    storeOrWarn(activeProfileFile(), std::to_string(profileID));
}
bool OptionsFileHandler_SystemFile::DoesProfileExist(int profileID) {
    return Files::exists(profileFile(profileID));
}

}
