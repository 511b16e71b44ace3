/*
 * Keeps saves as files in the device's folder and mirrors the autosave to the cloud. Finish
 * follows a write: for save 0 it sends the text with a timestamp, for other saves just a flag that
 * the slot is in use. None of this happens before sync or forceComplete has set isSync_g_. The
 * sync routine compares the timestamp in Preferences with the cloud's and copies the autosave from
 * the newer side to the older. Rescue slots that are flagged but have no file are refilled from an
 * asset, since their texts are not mirrored.
 */
#include "vekworks/save/SaveFileHandler_Mobile.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/frame/Time.h"
#include "vekworks/core/CloudMirror.h"
#include "vekworks/core/CloudStore.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/BackupSaveData.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

// Both ends are included, so these are five slots. SaveNames subtracts the same five from later
// slot numbers.
constexpr int firstRescueSlot = 12, lastRescueSlot = 16;

std::string savePrefix() {
    SettingsManager* settings = KickStarter::settingsManager();
    return settings ? settings->SavePrefix() : "";
}

std::string trialFilename() {
    return savePrefix() + "Trial_0" + SaveSystem::GetSaveExtension();
}

std::string pathOf(const std::string& fileName) {
    return Files::folder() + "/" + fileName;
}

std::string keyOf(int saveID) {
    return "save_" + std::to_string(saveID);
}

// Text and timestamp go in one group, as sync judges the text by that timestamp. The flags of used
// rescue slots are sent along again, so one that didn't arrive earlier gets another chance.
void mirrorAutosave(const std::string& text, const std::string& timestamp) {
    CloudMirror::Group group{{keyOf(0), text}, {SaveFileHandler_Mobile::timestampKey_g_, timestamp}};
    for (int slot = firstRescueSlot; slot <= lastRescueSlot; ++slot)
        if (Preferences::number(keyOf(slot))) group.push_back({keyOf(slot), true});
    CloudMirror::write(std::move(group));
}

}

std::string SaveFileHandler_Mobile::GetSaveFilename(int saveID, int profileID) {
    return savePrefix() + SaveSystem::GenerateSaveSuffix(saveID, profileID) + SaveSystem::GetSaveExtension();
}

// ---- One file

bool SaveFileHandler_Mobile::Write(const std::string& fileName, const std::string& dataToSave) {
    return Files::write(fileName, dataToSave);
}

void SaveFileHandler_Mobile::Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) {
    const std::string path = pathOf(GetSaveFilename(saveFile.saveID, saveFile.profileID));
    if (wasSuccessful)
        VekDebug::Log("File written: " + path);
    else
        VekDebug::LogWarning("Could not save data to file '" + path + "'. Exception: it can't be written");
    // Copied before the base call, so that nothing after it has to read saveFile again.
    const int id = saveFile.saveID;
    iSaveFileHandler::Finish(saveFile, dataToSave, wasSuccessful);
    // Until the cloud's state has been looked at or given up on, mirroring could replace a newer
    // autosave there.
    if (!isSync_g_) return;

    // The text of such a save stays on the device. The flag is set only after a successful write,
    // because sync takes it as proof that the slot was once saved.
    if (id != 0) {
        if (!wasSuccessful) return;
        Preferences::set(keyOf(id), 1);
        Preferences::save();
        CloudMirror::write({{keyOf(id), true}});
        return;
    }
    // After forceComplete on a device without an autosave, the first one is neither mirrored nor
    // given a timestamp. A game just begun therefore doesn't replace the progress in the cloud,
    // and without a local timestamp a later sync still prefers the cloud's.
    if (std::exchange(isFirstAutosave, false)) return;
    // The cloud can keep what this device could not.
    const std::string timestamp = std::to_string(Engine::Time::utcTicks());
    // The local timestamp must describe the file on this device. If the write failed, it stays old
    // while the cloud gets the new one, so the next sync fetches the text from there.
    if (wasSuccessful) {
        Preferences::set(timestampKey_g_, timestamp);
        Preferences::save();
    }
    mirrorAutosave(dataToSave, timestamp);
}

std::string SaveFileHandler_Mobile::Load(const SaveFile& saveFile, bool doLog) {
    // A file that can't be read gives the same result as an empty one.
    const std::string text = Files::readPath(saveFile.fileName).value_or("");
    if (doLog && !text.empty()) VekDebug::Log("File read: " + saveFile.fileName);
    return text;
}

bool SaveFileHandler_Mobile::Delete(const SaveFile& saveFile) {
    // The listed fileName is a full path, while Files::remove is given just its last part.
    const std::string name = std::filesystem::path(saveFile.fileName).filename();
    if (name.empty() || !Files::remove(name)) return false;
    VekDebug::Log("File deleted: " + saveFile.fileName);
    return true;
}

void SaveFileHandler_Mobile::DeleteAll(int profileID) {
    for (const SaveFile& file : GatherSaveFiles(profileID)) Delete(file);
}

// ---- All of them

std::optional<SaveFile> SaveFileHandler_Mobile::Describe(int saveID, int profileID, const Import* import) {
    namespace fs = std::filesystem;
    const SettingsManager* settings = KickStarter::settingsManager();
    fs::path folder = Files::folder();
    // Swaps the last part of the path, so an import is looked for in a sibling folder: "/data/One"
    // with the project name "Two" becomes "/data/Two".
    if (import) folder.replace_filename(import->projectName);
    const std::string name =
        (import ? import->filePrefix : savePrefix()) + SaveSystem::GenerateSaveSuffix(saveID, profileID);
    const fs::path path = folder / (name + SaveSystem::GetSaveExtension());
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    // A negative boolID accepts every import without reading it.
    if (import && import->boolID >= 0 &&
        !SaveSystem::DoImportCheck(Files::readPath(path).value_or(""), import->boolID))
        return std::nullopt;

    // The pointer converts to bool here: non-null selects the import label, except for save 0,
    // which is labelled as an autosave either way.
    std::string label = LabelOf(saveID, import);
    int time = 0;
    if (saveID != 0 && settings && settings->saveTimeDisplay != SaveTimeDisplay::None) {
        const auto written = std::chrono::file_clock::to_sys(fs::last_write_time(path, error));
        const int64_t seconds = std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count();
        // Turns seconds since 1970 into ticks, of which there are ten million in a second.
        const Engine::Date date = Engine::Date::local(Engine::Date{1970}.ticks() + seconds * 10'000'000);
        // Seconds since the start of 2015, which fit an int for about 68 years. A local time one
        // minute into 2015 gives 60. Autosaves keep 0, as do all saves if no time is displayed.
        time = int((date.ticks() - Engine::Date{2015}.ticks()) / 10'000'000);
        label += GetTimeString(date);
    }
    std::string screenshot;
    if (settings && (settings->saveScreenshots == SaveScreenshots::Always ||
                     (settings->saveScreenshots == SaveScreenshots::ExceptWhenAutosaving && saveID != 0)))
        screenshot = folder / (name + ".jpg");
    return SaveFile(saveID, profileID, label, path, nullptr, screenshot, time);
}

std::optional<SaveFile> SaveFileHandler_Mobile::GetSaveFile(int saveID, int profileID) {
    return Describe(saveID, profileID, nullptr);
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherSaveFiles(int profileID,
                                                              const std::vector<std::string>& /*foundNames*/) {
    std::vector<SaveFile> found;
    // Going through the ids in order puts the autosave first and the others by number. Ids without
    // a file leave no gap in the list, so a position in it is not an id.
    for (int id = 0; id < SaveSystem::MAX_SAVES; ++id)
        if (auto file = GetSaveFile(id, profileID)) found.push_back(std::move(*file));
    return found;
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherImportFiles(int profileID, int boolID,
                                                                const std::string& projectName,
                                                                const std::string& filePrefix) {
    std::vector<SaveFile> found;
    if (projectName.empty() || filePrefix.empty()) return found;
    const Import import{boolID, projectName, filePrefix};
    for (int id = 0; id < SaveSystem::MAX_SAVES; ++id)
        if (auto file = Describe(id, profileID, &import)) found.push_back(std::move(*file));
    return found;
}

std::string SaveFileHandler_Mobile::LabelOf(int saveID, bool isImport) {
    if (saveID == 0) return SaveSystem::AutosaveLabel();
    return (isImport ? SaveSystem::ImportLabel() : SaveSystem::SaveLabel()) + " " + std::to_string(saveID);
}

std::string SaveFileHandler_Mobile::GetDefaultSaveLabel(int saveID) {
    // No separator is needed, because GetTimeString begins with a space or returns nothing.
    return LabelOf(saveID) + GetTimeString(Engine::Date::local(Engine::Time::utcTicks()));
}

std::string SaveFileHandler_Mobile::GetTimeString(const Engine::Date& dateTime) {
    const SettingsManager* settings = KickStarter::settingsManager();
    switch (settings ? settings->saveTimeDisplay : SaveTimeDisplay::None) {
        case SaveTimeDisplay::DateOnly:
            return " (" + dateTime.shortDate() + ")";
        case SaveTimeDisplay::TimeAndDate:
            return " (" + dateTime.shortDate() + " " + dateTime.shortTime() + ")";
        case SaveTimeDisplay::CustomFormat:
            return " (" + dateTime.text(settings->customSaveFormat) + ")";
        case SaveTimeDisplay::None:
            break;
    }
    return "";
}

// ---- The save of a demo that came before the game

bool SaveFileHandler_Mobile::IsTrialSaveExists() {
    return Files::exists(trialFilename());
}

void SaveFileHandler_Mobile::CopyTrialSaveData(int profileID) {
    // Replaces save 0 without asking. SaveList::CopyTrialSaveData checks beforehand that its list
    // has none.
    if (const auto text = Files::read(trialFilename())) Files::write(GetSaveFilename(0, profileID), *text);
}

// ---- From the cloud

void SaveFileHandler_Mobile::forceComplete() {
    // Lets mirroring begin without having compared anything with the cloud.
    isSync_g_ = true;
    isFirstAutosave = !Files::exists(SaveFileHandler_Mobile().GetSaveFilename(0, 0));
}

Engine::Routine SaveFileHandler_Mobile::sync() {
    CloudStore* cloud = CloudStore::current;
    if (!cloud) throw std::runtime_error("There is no cloud");
    // Text that isn't a number, such as that of a missing entry, counts as no timestamp. If this
    // load throws, isSync_g_ is still as it was and mirroring isn't switched on.
    const auto cloudTime = Engine::numberOfText<int64_t>(co_await cloud->loadString(timestampKey_g_));
    const std::string localText = Preferences::text(timestampKey_g_);
    const auto localTime = Engine::numberOfText<int64_t>(localText);
    isSync_g_ = true;
    isFirstAutosave = false;
    // With 500 here and 300 in the cloud, the local text is sent and the routine ends below. With
    // 300 here and 500 there, the cloud's text is fetched.
    if (localTime && (!cloudTime || *localTime > *cloudTime)) {
        // It was saved while the cloud could not be reached.
        if (const auto text = Files::read(SaveFileHandler_Mobile().GetSaveFilename(0, 0)))
            mirrorAutosave(*text, localText);
        co_await Engine::until([] { return !CloudMirror::isWriting(); });  // nobody else can read it meanwhile
    }
    // Equal timestamps mean that both sides have the same autosave. This also skips the rescue
    // slots, which are looked at only when the cloud is newer.
    if (!cloudTime || (localTime && *localTime >= *cloudTime)) co_return;

    // A failed write ends the whole routine with an exception, so later slots are not tried.
    const auto store = [](int slot, const std::string& text) {
        const std::string name = SaveFileHandler_Mobile().GetSaveFilename(slot, 0);
        if (!Files::write(name, text)) throw std::runtime_error(pathOf(name) + " can't be written");
    };
    // Both parts of the text must be readable before it may replace the local file. An unreadable
    // one leads to a warning, and the rescue slots are still handled.
    const std::string text = co_await cloud->loadString(keyOf(0));
    if (!SaveSystem::ExtractMainData(text) || !SaveSystem::ExtractSceneData(text))
        VekDebug::LogWarning("The cloud's autosave can't be read; that of this device is kept");
    else if (Preferences::text(timestampKey_g_) == localText)  // else the game has saved meanwhile
        store(0, text);

    for (int slot = firstRescueSlot; slot <= lastRescueSlot; ++slot) {
        const bool isSaved = co_await cloud->loadBool(keyOf(slot));
        // An existing file is left alone, whatever the cloud says.
        if (!isSaved || Files::exists(SaveFileHandler_Mobile().GetSaveFilename(slot, 0))) continue;
        const Engine::AssetLoad load = Engine::Assets::loadAsync("backupSaveData");
        co_await Engine::finished(load);
        const auto* backup = load.result<BackupSaveData>();
        const std::string rescue = backup ? backup->getData(slot) : "";
        // Without a text for this slot its preference stays unset, so mirrorAutosave doesn't
        // report it as used.
        if (rescue.empty()) continue;
        store(slot, rescue);
        Preferences::set(keyOf(slot), 1);
        Preferences::save();
    }
}

}
