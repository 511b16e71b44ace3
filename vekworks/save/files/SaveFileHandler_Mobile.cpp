#include "vekworks/save/files/SaveFileHandler_Mobile.h"

#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <tuple>
#include <unordered_set>

#include "engine/core/Hash.h"
#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/frame/Time.h"
#include "vekworks/cloud/CloudHistory.h"
#include "vekworks/cloud/CloudMirror.h"
#include "vekworks/cloud/CloudStore.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/BackupSaveData.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;

namespace {

std::string trialFilename() {
    return SaveSystem::FilePrefix() + "Trial_0" + SaveSystem::GetSaveExtension();
}

std::string keyOf(int saveID) {
    return "save_" + std::to_string(saveID);
}

using Line = CloudHistory::Line;
const CloudHistory history(SaveFileHandler_Mobile::timestampKey_g_, "save_line");  // for the autosave

void mirrorAutosave(const std::string& text, const Line& line) {
    CloudMirror::Group group{{keyOf(0), text}};
    for (CloudMirror::Entry& entry : history.EntriesOf(line)) group.push_back(std::move(entry));
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot)
        if (Preferences::number(keyOf(slot))) group.push_back({keyOf(slot), true});
    CloudMirror::Write(std::move(group), [](CloudMirror::Group&) { return SaveFileHandler_Mobile::KeepOthers(); });
}

std::string fileOf(int slot) {
    return SaveFileHandler_Mobile().GetSaveFilename(slot, 0);
}

void store(int slot, const std::string& text) {
    if (!Files::write(fileOf(slot), text))
        throw std::runtime_error(SaveSystem::PathOf(fileOf(slot)) + " can't be written");
}

// ---- Replaced games

std::string asideKey(int slot) {
    return "aside_" + std::to_string(slot);
}

/// The slot for a game that is being replaced: one with an earlier state of the same game, otherwise the first free
/// one. If all are taken, the oldest one that was filled by this function, never one of the player's own.
int slotFor(const Line& line) {
    int oldest = SaveFile::firstSpareSlot;
    int64_t oldestTime = INT64_MAX;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot) {
        const auto time = Engine::numberOfText<int64_t>(Preferences::text(asideKey(slot)));
        const bool isSpare = slot >= SaveFile::firstSpareSlot;
        if (!(time || isSpare) || !SaveSystem::FaultOf(Files::read(fileOf(slot)).value_or("")).empty()) continue;
        if (time.value_or(0) && CloudHistory::Contains(line, {*time})) return slot;
        const int64_t since = Files::lastWriteTicks(fileOf(slot));
        if (since < oldestTime) std::tie(oldest, oldestTime) = std::pair(slot, since);
    }
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (!SaveFile::IsRescueSlot(slot) && !Files::exists(fileOf(slot))) return slot;
    return oldest;
}

/// The slot that contains this text, or 0.
int slotWith(const std::string& text) {
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (Files::read(fileOf(slot)) == text) return slot;
    return 0;
}

/// Copies the game to another slot and returns that file's name, or "" on failure. `next` is the history of the
/// game that replaces it. If that continues this one and only hidden slots are left, nothing is copied.
std::string keep(const std::string& text, const Line& line, const Line& next = {}) {
    if (const int slot = slotWith(text)) return fileOf(slot);
    const int slot = slotFor(line);
    const bool goesOn = !line.empty() && CloudHistory::Contains(next, line);  // the new game continues this one
    if (slot >= SaveFile::firstSpareSlot && goesOn) return fileOf(0);
    if (!Files::write(fileOf(slot), text)) return "";
    Preferences::set(asideKey(slot), std::to_string(line.empty() ? 0 : line.front()));
    Preferences::save();
    return fileOf(slot);
}

constexpr const char* otherGameKey = "otherGame";  // the slot, until the player has been informed

void moveAside(const std::string& text, const Line& line, const Line& next = {}) {
    const bool isKnown = slotWith(text);
    const std::string name = keep(text, line, next);
    if (name.empty()) throw std::runtime_error("The other autosave can't be written");
    if (const int slot = slotWith(text); slot && !isKnown) {
        Preferences::set(otherGameKey, slot);
        Preferences::save();
    }
    VekDebug::LogWarning("There are two autosaves. The later one continues in " + SaveSystem::PathOf(fileOf(0)) +
                         ", the other is now in " + SaveSystem::PathOf(name));
}

bool isDamaged(const std::string& text) {
    return !SaveSystem::ExtractMainData(text) || !SaveSystem::ExtractSceneData(text);
}

bool lacksAutosave = false;             // it had to be moved aside
std::unordered_set<uint64_t> unopened;  // hashes of texts that are valid but whose scenes couldn't be opened

std::string faultOf(const std::string& text) {
    return unopened.contains(Engine::hash64(text)) ? "its scene can't be opened" : SaveSystem::FaultOf(text);
}

/// "" if there is no autosave that can be loaded.
std::string autosave() {
    const std::string name = fileOf(0);
    if (Files::exists(name)) {
        const std::string text = Files::read(name).value_or(""), fault = faultOf(text);
        if (fault.empty()) return text;
        lacksAutosave = true;
        // If only its scene is missing, a future version of the game may be able to load it again.
        std::string aside = isDamaged(text) ? "" : keep(text, history.present(text, name));
        if (aside.empty())
            aside = Files::setAside(name);
        else
            Files::remove(name);
        VekDebug::LogWarning("The autosave can't be loaded: " + fault +
                             (aside.empty() ? "" : ". It is now in " + SaveSystem::PathOf(aside)));
    }
    history.Forget();
    return "";
}

/// Replaces an autosave that had to be moved aside with the latest save that can be loaded. "" if there is none.
std::string replaceMissingAutosave() {
    if (!std::exchange(lacksAutosave, false) || Files::exists(fileOf(0))) return "";
    std::vector<std::pair<int64_t, int>> slots;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (const int64_t since = Files::lastWriteTicks(fileOf(slot))) slots.emplace_back(since, slot);
    std::ranges::sort(slots, std::greater());
    for (const auto& [since, slot] : slots) {
        const std::string text = Files::read(fileOf(slot)).value_or("");
        if (faultOf(text).empty() && Files::write(fileOf(0), text)) return text;
    }
    return "";
}

}

std::string SaveFileHandler_Mobile::GetSaveFilename(int saveID, int profileID) {
    return SaveSystem::FilePrefix() + SaveSystem::GenerateSaveSuffix(saveID, profileID) +
           SaveSystem::GetSaveExtension();
}

// ---- Single saves

bool SaveFileHandler_Mobile::Write(const std::string& fileName, const std::string& dataToSave) {
    return Files::write(fileName, dataToSave);
}

void SaveFileHandler_Mobile::Finish(const SaveFile& saveFile, const std::string& dataToSave, bool wasSuccessful) {
    const std::string path = SaveSystem::PathOf(GetSaveFilename(saveFile.saveID, saveFile.profileID));
    if (wasSuccessful)
        VekDebug::Log("File written: " + path);
    else
        VekDebug::LogWarning("Could not save data to file '" + path + "'. Exception: it can't be written");
    const int id = saveFile.saveID;
    iSaveFileHandler::Finish(saveFile, dataToSave, wasSuccessful);
    if (!isSync_g_) return;

    if (id != 0) {
        if (!wasSuccessful) return;
        Preferences::set(keyOf(id), 1);
        Preferences::remove(asideKey(id));
        Preferences::save();
        CloudMirror::Write({{keyOf(id), true}});
        return;
    }
    if (GetSaveFilename(0, saveFile.profileID) != fileOf(0)) return;  // other profiles aren't stored in the cloud
    // If saving locally has failed, the cloud can still store it.
    const Line line = history.Store(dataToSave, wasSuccessful);
    if (!line.empty()) mirrorAutosave(dataToSave, line);
}

std::string SaveFileHandler_Mobile::Load(const SaveFile& saveFile, bool doLog) {
    std::string text = Files::readPath(saveFile.fileName, Files::mostKept).value_or("");
    // Moves a damaged autosave aside. Otherwise the next game would overwrite it.
    if (text.empty() && saveFile.fileName == SaveSystem::PathOf(fileOf(0)) && Files::exists(fileOf(0)))
        text = autosave();
    if (text.empty() && saveFile.fileName == SaveSystem::PathOf(fileOf(0))) text = replaceMissingAutosave();
    if (doLog && !text.empty()) VekDebug::Log("File read: " + saveFile.fileName);
    return text;
}

bool SaveFileHandler_Mobile::ReplaceAutosave() {
    if (const auto text = Files::read(fileOf(0))) unopened.insert(Engine::hash64(*text));
    autosave();
    lacksAutosave = true;  // even if the file no longer exists
    return !replaceMissingAutosave().empty();
}

bool SaveFileHandler_Mobile::Delete(const SaveFile& saveFile) {
    const std::string name = std::filesystem::path(saveFile.fileName).filename();
    if (name.empty() || !Files::remove(name)) return false;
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
    if (import) folder.replace_filename(import->projectName);
    const std::string name = (import ? import->filePrefix : SaveSystem::FilePrefix()) +
                             SaveSystem::GenerateSaveSuffix(saveID, profileID);
    const fs::path path = folder / (name + SaveSystem::GetSaveExtension());
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    if (import && import->boolID >= 0 &&
        !SaveSystem::DoImportCheck(Files::readPath(path, Files::mostKept).value_or(""), import->boolID))
        return std::nullopt;

    std::string label = LabelOf(saveID, import);
    int time = 0;
    if (saveID != 0 && settings.saveTimeDisplay != SaveTimeDisplay::None) {
        const auto written = std::chrono::file_clock::to_sys(fs::last_write_time(path, error));
        const int64_t seconds = std::chrono::floor<std::chrono::seconds>(written).time_since_epoch().count();
        constexpr int64_t ticksPerSecond = 10'000'000;
        const Engine::Date date = Engine::Date::local(Engine::Date{1970}.ticks() + seconds * ticksPerSecond);
        time = int((date.ticks() - Engine::Date{2015}.ticks()) / ticksPerSecond);
        label += GetTimeString(date);
    }
    std::string screenshot;
    if (settings.saveScreenshots == SaveScreenshots::Always ||
        (settings.saveScreenshots == SaveScreenshots::ExceptWhenAutosaving && saveID != 0))
        screenshot = folder / (name + ".jpg");
    return SaveFile(saveID, profileID, label, path, nullptr, screenshot, time);
}

std::optional<SaveFile> SaveFileHandler_Mobile::GetSaveFile(int saveID, int profileID) {
    return Describe(saveID, profileID, nullptr);
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherSaveFiles(int profileID,
                                                              const std::vector<std::string>& /*foundNames*/) {
    std::vector<SaveFile> found;
    for (int id = 0; id < SaveFile::endOfSlots; ++id)
        if (auto file = GetSaveFile(id, profileID)) found.push_back(std::move(*file));
    return found;
}

std::vector<SaveFile> SaveFileHandler_Mobile::GatherImportFiles(int profileID, int boolID,
                                                                const std::string& projectName,
                                                                const std::string& filePrefix) {
    std::vector<SaveFile> found;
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
    return LabelOf(saveID) + GetTimeString(Engine::Date::local(Engine::Time::utcTicks()));
}

std::string SaveFileHandler_Mobile::GetTimeString(const Engine::Date& dateTime) {
    const SettingsManager& settings = KickStarter::settingsManager();
    switch (settings.saveTimeDisplay) {
        case SaveTimeDisplay::DateOnly:
            return " (" + dateTime.shortDate() + ")";
        case SaveTimeDisplay::TimeAndDate:
            return " (" + dateTime.shortDate() + " " + dateTime.shortTime() + ")";
        case SaveTimeDisplay::CustomFormat:
            return " (" + dateTime.text(settings.customSaveFormat) + ")";
        case SaveTimeDisplay::None:
            break;
    }
    return "";
}

// ---- Saves from the demo

bool SaveFileHandler_Mobile::IsTrialSaveExists() {
    return Files::exists(trialFilename());
}

void SaveFileHandler_Mobile::CopyTrialSaveData(int profileID) {
    const auto text = Files::read(trialFilename());
    if (text && Files::write(GetSaveFilename(0, profileID), *text)) history.Forget();
}

// ---- Synchronising with the cloud

void SaveFileHandler_Mobile::forceComplete() {
    isSync_g_ = true;
    autosave();
    replaceMissingAutosave();
}

Engine::Routine SaveFileHandler_Mobile::KeepOthers() {
    try {
        const Line theirs = co_await history.InCloud();
        const std::string own = Files::read(fileOf(0)).value_or("");
        if (CloudHistory::Contains(history.present(own, fileOf(0)), theirs)) co_return;
        const std::string text = co_await CloudStore::current->loadString(keyOf(0));
        if (text != own && SaveSystem::FaultOf(text).empty()) moveAside(text, theirs);
    } catch (const std::exception&) {
        // There is no network, so nothing will be written to the cloud either.
    }
}

namespace {

/// Fills slots that are used on another device but missing here.
Engine::Routine fillRescueSlots() {
    for (int slot = SaveFile::firstRescueSlot; slot <= SaveFile::lastRescueSlot; ++slot) {
        const bool isSaved = co_await CloudStore::current->loadBool(keyOf(slot));
        if (!isSaved || Files::exists(fileOf(slot))) continue;
        const Engine::AssetLoad load = Engine::Assets::loadAsync("backupSaveData");
        co_await Engine::finished(load);
        const auto* backup = load.result<BackupSaveData>();
        const std::string rescue = backup ? backup->getData(slot) : "";
        if (rescue.empty()) continue;
        store(slot, rescue);
        Preferences::set(keyOf(slot), 1);
        Preferences::save();
    }
}

/// Called if the cloud's autosave can't be loaded. True if it must stay there, because a newer version of the game
/// has written it.
bool mustStay(const std::string& text, const std::string& fault, const std::string& own, const Line& ours) {
    VekDebug::LogWarning("The cloud's autosave can't be loaded: " + fault);
    if (!isDamaged(text)) {
        history.Forget();  // prevents it from being overwritten
        return true;
    }
    if (!text.empty()) history.Settle(own, ours);
    return false;
}

Engine::Routine chooseAutosave() {
    const Line theirs = co_await history.InCloud();
    SaveFileHandler_Mobile::isSync_g_ = true;
    std::string own = autosave();
    Line ours = history.present(own, fileOf(0));
    std::string text;  // only loaded if this device doesn't have it
    if (!CloudHistory::Contains(ours, theirs) || CloudHistory::IsNewer(theirs, ours)) {
        text = co_await CloudStore::current->loadString(keyOf(0));
        own = autosave();  // the game may have been saved in the meantime
        ours = history.present(own, fileOf(0));
        if (const std::string fault = SaveSystem::FaultOf(text); !fault.empty()) {
            if (mustStay(text, fault, own, ours) || CloudHistory::IsNewer(theirs, ours)) co_return;
            text.clear();
        }
    }

    if (CloudHistory::IsNewer(theirs, ours)) {
        if (text != own) {
            if (!own.empty()) moveAside(own, ours, theirs);
            store(0, text);
        }
        history.Settle(text, theirs);
        co_await fillRescueSlots();
        co_return;
    }
    if (!text.empty() && text != own) moveAside(text, theirs);
    history.Settle(own, ours);
    if (own.empty()) co_return;
    if (ours.empty()) ours = history.Store(own);
    if (!CloudHistory::IsNewer(ours, theirs)) co_return;
    mirrorAutosave(own, ours);                                         // it was saved without access to the cloud
    co_await Engine::until([] { return !CloudMirror::isWriting(); });  // until then, other devices can't read it
}

}

Engine::Routine SaveFileHandler_Mobile::sync() {
    co_await chooseAutosave();
    replaceMissingAutosave();
}

int SaveFileHandler_Mobile::OtherGame() {
    return Preferences::number(otherGameKey);
}
void SaveFileHandler_Mobile::ForgetOtherGame() {
    Preferences::remove(otherGameKey);
    Preferences::save();
}

}
