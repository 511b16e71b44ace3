/*
 * Keeps each save in a file named from a prefix, the slot's suffix and the extension, and builds
 * the list of saves by looking for these names. `Describe` does this for a single slot, both for
 * this game and for one whose saves are imported. When saving, `MakeRoomFor` runs on the main
 * thread before `Write`, which touches only files and may run on a worker. Slot 0 of the standard
 * profile is special: replacing or deleting it also concerns LocalAutosave or its history.
 */
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

#include <chrono>
#include <filesystem>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Time.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/LocalAutosave.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

std::string trialFilename() {
    return SaveSystem::FilePrefix() + "Trial_0" + SaveSystem::GetSaveExtension();
}

}

std::string SaveFileHandler_Mobile::GetSaveFilename(int saveID, int profileID) {
    return SaveSystem::FilePrefix() + SaveSystem::GenerateSaveSuffix(saveID, profileID) +
           SaveSystem::GetSaveExtension();
}

// ---- Single saves

void SaveFileHandler_Mobile::MakeRoomFor(const SaveFile& saveFile) {
    // This can't be left to `Write`, which may run on a worker thread and must not touch the
    // shared state behind `makeRoom`.
    if (saveFile.IsAutoSave() && LocalAutosave::isStandard(saveFile.profileID)) LocalAutosave::makeRoom();
}

bool SaveFileHandler_Mobile::Write(const std::string& fileName, const std::string& dataToSave) {
    if (Files::isUnreadable(fileName)) Files::setAside(fileName);  // perhaps it can be read at the next start
    return Files::write(fileName, dataToSave);
}

std::string SaveFileHandler_Mobile::Load(const SaveFile& saveFile, bool doLog) {
    // `fileName` is a full path, also for imports from another folder, hence `readPath`. A missing
    // file gives an empty text.
    const std::string text = Files::readPath(saveFile.fileName, Files::mostKept).value_or("");
    if (doLog && !text.empty()) VekDebug::Log("File read: " + saveFile.fileName);
    return text;
}

bool SaveFileHandler_Mobile::ReplaceAutosave() {
    return LocalAutosave::isStandard(Options::GetActiveProfileID()) && LocalAutosave::replace();
}

bool SaveFileHandler_Mobile::Delete(const SaveFile& saveFile) {
    // `Files::remove` takes a name without the folder, whereas the save has the full path.
    const std::string name = std::filesystem::path(saveFile.fileName).filename();
    if (name.empty() || !Files::remove(name)) return false;
    // Only after the removal: otherwise the cloud could be told of an end although the file is
    // still there.
    if (name == SaveSlots::fileOf(0)) EndAutosave();
    VekDebug::Log("File deleted: " + saveFile.fileName);
    return true;
}

void SaveFileHandler_Mobile::DeleteAll(int profileID) {
    for (const SaveFile& file : GatherSaveFiles(profileID)) Delete(file);
}

// ---- All saves

std::optional<SaveFile> SaveFileHandler_Mobile::Describe(int saveID, int profileID, const Import* import) {
    namespace fs = std::filesystem;
    const SettingsManager& settings = KickStarter::settingsManager();
    fs::path folder = Files::folder();
    // Swaps the last folder: "/data/Mine" becomes "/data/Other" for the project "Other".
    if (import) folder.replace_filename(import->projectName);
    const std::string name = (import ? import->filePrefix : SaveSystem::FilePrefix()) +
                             SaveSystem::GenerateSaveSuffix(saveID, profileID);
    const fs::path path = folder / (name + SaveSystem::GetSaveExtension());
    std::error_code error;
    // With an error code, a failed lookup counts as no save instead of throwing.
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    // An import is listed only if it passes the check of its variable; with `boolID` below 0, the
    // file isn't even read.
    if (import && import->boolID >= 0 &&
        !SaveSystem::DoImportCheck(Files::readPath(path, Files::mostKept).value_or(""), import->boolID))
        return std::nullopt;

    std::string label = LabelOf(saveID, import);
    int time = 0;
    // The autosave keeps `time` at 0, as do all saves if times aren't displayed, so their
    // `updatedTime` is 0 too.
    if (saveID != 0 && settings.saveTimeDisplay != SaveTimeDisplay::None) {
        const auto written = std::chrono::file_clock::to_sys(fs::last_write_time(path, error));
        const int64_t seconds = std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count();
        constexpr int64_t ticksPerSecond = 10'000'000;
        // A tick is 100 ns. The file's seconds since 1970 are added to the ticks of 1970, and the
        // sum becomes local time.
        const Engine::Date date = Engine::Date::local(Engine::Date{1970}.ticks() + seconds * ticksPerSecond);
        // 10:00:05 on 1 January 2015 gives 36'005.
        time = int((date.ticks() - Engine::Date{2015}.ticks()) / ticksPerSecond);
        label += GetTimeString(date);
    }
    std::string screenshot;
    // Depends on the settings alone; whether the picture exists isn't checked here.
    if (settings.HasScreenshot(saveID)) screenshot = folder / (name + ".jpg");
    return SaveFile(saveID, profileID, label, path, nullptr, screenshot, time);
}

std::optional<SaveFile> SaveFileHandler_Mobile::GetSaveFile(int saveID, int profileID) {
    return Describe(saveID, profileID, nullptr);
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherSaveFiles(int profileID,
                                                              const std::vector<std::string>& /*foundNames*/) {
    std::vector<SaveFile> found;
    // Ascending ids give the sorted result that the interface promises. The hidden spare slots are
    // included.
    for (int id = 0; id < SaveFile::endOfSlots; ++id)
        if (auto file = GetSaveFile(id, profileID)) found.push_back(std::move(*file));
    return found;
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherImportFiles(int profileID, int boolID,
                                                                const std::string& projectName,
                                                                const std::string& filePrefix) {
    std::vector<SaveFile> found;
    // Without both names, the paths wouldn't lead to another game's saves.
    if (projectName.empty() || filePrefix.empty()) return found;
    const Import import{boolID, projectName, filePrefix};
    for (int id = 0; id < SaveFile::endOfSlots; ++id)
        if (auto file = Describe(id, profileID, &import)) found.push_back(std::move(*file));
    return found;
}

std::string SaveFileHandler_Mobile::LabelOf(int saveID, bool isImport) {
    if (saveID == 0) return SaveSystem::AutosaveLabel();
    return (isImport ? SaveSystem::ImportLabel() : SaveSystem::SaveLabel()) + " " + std::to_string(saveID);
}

std::string SaveFileHandler_Mobile::GetDefaultSaveLabel(int saveID) {
    // Unlike in `Describe`, the autosave gets a time here too.
    return LabelOf(saveID) + GetTimeString(Engine::Date::local(Engine::Time::utcTicks()));
}

std::string SaveFileHandler_Mobile::DateText(const Engine::Date& date, std::string_view language) {
    const SettingsManager& settings = KickStarter::settingsManager();
    switch (settings.saveTimeDisplay) {
        case SaveTimeDisplay::DateOnly:
            return date.shortDate(language);
        case SaveTimeDisplay::TimeAndDate:
            return date.shortDate(language) + " " + date.shortTime(language);
        case SaveTimeDisplay::CustomFormat:
            return date.text(settings.customSaveFormat);
        case SaveTimeDisplay::None:
            break;
    }
    return "";
}

std::string SaveFileHandler_Mobile::GetTimeString(const Engine::Date& dateTime) {
    const std::string text = DateText(dateTime);
    // Avoids empty brackets when times are switched off.
    return text.empty() ? "" : " (" + text + ")";
}

// ---- Saves from the demo

bool SaveFileHandler_Mobile::IsTrialSaveExists() {
    return Files::exists(trialFilename());
}

void SaveFileHandler_Mobile::CopyTrialSaveData(int profileID) {
    const auto text = Files::read(trialFilename());
    // Nothing is written unless the demo's save could be read, so a failed read leaves the present
    // autosave alone.
    const bool isCopied = text && Files::write(GetSaveFilename(0, profileID), *text);
    // The recorded history belongs to the replaced autosave, not to the demo's game.
    if (isCopied && LocalAutosave::isStandard(profileID)) LocalAutosave::history.Forget();
}

int SaveFileHandler_Mobile::OtherGame() {
    return Preferences::number(SaveSlots::otherGameKey);
}
void SaveFileHandler_Mobile::ForgetOtherGame() {
    Preferences::remove(SaveSlots::otherGameKey);
    Preferences::save();
}

bool SaveFileHandler_Mobile::IsGameLost() {
    // Asks for the key, not its number, since that is 0 for a lost autosave without a known
    // timestamp.
    return Preferences::has(LocalAutosave::lostGameKey);
}
void SaveFileHandler_Mobile::ForgetLostGame() {
    Preferences::remove(LocalAutosave::lostGameKey);
    Preferences::save();
}

}
