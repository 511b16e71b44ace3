#include "vekworks/save/files/LocalAutosave.h"

#include <algorithm>
#include <stdexcept>
#include <tuple>
#include <unordered_set>

#include "engine/core/Hash.h"
#include "engine/core/Numbers.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;
using Line = CloudHistory::Line;

const CloudHistory LocalAutosave::history(SaveFileHandler_Mobile::timestampKey_g_, "save_line");

std::string LocalAutosave::keyOf(int slot) {
    return "save_" + std::to_string(slot);
}

std::string LocalAutosave::fileOf(int slot) {
    return SaveFileHandler_Mobile().GetSaveFilename(slot, 0);
}

void LocalAutosave::write(int slot, const std::string& text) {
    if (!Files::write(fileOf(slot), text))
        throw std::runtime_error(SaveSystem::PathOf(fileOf(slot)) + " can't be written");
}

// ---- Replaced games

namespace {

using LocalAutosave::fileOf;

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

}

void LocalAutosave::claim(int slot) {
    Preferences::set(keyOf(slot), 1);
    Preferences::remove(asideKey(slot));
    Preferences::save();
}

void LocalAutosave::moveAside(const std::string& text, const Line& line, const Line& next) {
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

// ---- The autosave

bool LocalAutosave::isDamaged(const std::string& text) {
    return !SaveSystem::ExtractMainData(text) || !SaveSystem::ExtractSceneData(text);
}

namespace {

bool hasFailed = false;                 // the autosave couldn't be loaded. It may have been damaged and set aside
std::unordered_set<uint64_t> unopened;  // hashes of texts that are valid but whose scenes couldn't be opened

std::string faultOf(const std::string& text) {
    return unopened.contains(Engine::hash64(text)) ? "its scene can't be opened" : SaveSystem::FaultOf(text);
}

}

std::string LocalAutosave::read() {
    const std::string name = fileOf(0);
    if (Files::isUnreadable(name)) {
        VekDebug::LogWarning("The autosave can't be read this time: " + SaveSystem::PathOf(name));
        return "";
    }
    if (Files::exists(name)) {
        const std::string text = Files::read(name).value_or(""), fault = faultOf(text);
        if (fault.empty()) return text;
        hasFailed = true;
        const bool stays = !isDamaged(text);  // its scene may be back at the next start
        const std::string aside = stays ? "" : Files::setAside(name);
        VekDebug::LogWarning("The autosave can't be loaded: " + fault +
                             (aside.empty() ? "" : ". It is now in " + SaveSystem::PathOf(aside)));
        if (stays) return "";
    }
    history.Forget();
    return "";
}

void LocalAutosave::takeBack() {
    const std::string name = fileOf(0), aside = name.substr(0, name.rfind('.')) + "-";
    for (const std::string& other : Files::list()) {
        if (!other.starts_with(aside) || !other.ends_with(".damaged")) continue;
        const std::string text = Files::read(other).value_or("");
        if (!faultOf(text).empty()) continue;
        if (Files::exists(name) ? !keep(text, {}).empty() : Files::write(name, text)) Files::remove(other);
    }
}

void LocalAutosave::makeRoom() {
    const std::string name = fileOf(0);
    if (Files::isUnreadable(name)) Files::setAside(name);
    if (!std::exchange(hasFailed, false) || !Files::exists(name)) return;
    const std::string text = Files::read(name).value_or("");
    if (faultOf(text).empty()) return;
    std::string aside = isDamaged(text) ? "" : keep(text, history.present(text, name));
    if (aside.empty()) aside = Files::setAside(name);
    VekDebug::LogWarning("The autosave that can't be loaded is now in " + SaveSystem::PathOf(aside));
    history.Forget();
}

namespace {

/// The latest other save that can be loaded. "" if there is none.
std::string latestSave() {
    std::vector<std::pair<int64_t, int>> slots;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (const int64_t since = Files::lastWriteTicks(fileOf(slot))) slots.emplace_back(since, slot);
    std::ranges::sort(slots, std::greater());
    for (const auto& [since, slot] : slots) {
        std::string text = Files::read(fileOf(slot)).value_or("");
        if (faultOf(text).empty()) return text;
    }
    return "";
}

}

std::string LocalAutosave::replaceMissing() {
    if (Files::exists(fileOf(0)) || !std::exchange(hasFailed, false)) return "";
    const std::string text = latestSave();
    return !text.empty() && Files::write(fileOf(0), text) ? text : "";
}

bool LocalAutosave::replace() {
    const std::string present = Files::read(fileOf(0)).value_or("");
    if (SaveSystem::FaultOf(present).empty()) unopened.insert(Engine::hash64(present));
    hasFailed = true;
    const std::string text = latestSave();
    if (text.empty()) return false;
    makeRoom();
    return Files::write(fileOf(0), text);
}

}
