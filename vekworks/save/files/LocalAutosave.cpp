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
#include "vekworks/save/SaveNotes.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;
using Line = CloudHistory::Line;

const CloudHistory LocalAutosave::history(SaveFileHandler_Mobile::timestampKey_g_, "save_line");

bool LocalAutosave::isStandard(int profileID) {
    return SaveSystem::GenerateSaveSuffix(0, profileID) == SaveSystem::GenerateSaveSuffix(0, 0);
}

std::string LocalAutosave::keyOf(int slot) {
    return "save_" + std::to_string(slot);
}

std::string LocalAutosave::fileOf(int slot) {
    return SaveFileHandler_Mobile().GetSaveFilename(slot, 0);
}

namespace {

using LocalAutosave::fileOf;
using LocalAutosave::Game;

bool put(int slot, const Game& game) {
    if (!Files::write(fileOf(slot), game.text)) return false;
    if (game.note.time) Files::setLastWriteTicks(fileOf(slot), game.note.time);
    SaveNotes::set(slot, game.note);
    Preferences::save();
    return true;
}

/// Only its time if nothing else is known.
SaveNote noteOf(int slot) {
    return SaveNotes::of(slot).value_or(SaveNote{.time = Files::lastWriteTicks(fileOf(slot))});
}

}

void LocalAutosave::write(int slot, const Game& game) {
    if (!put(slot, game)) throw std::runtime_error(SaveSystem::PathOf(fileOf(slot)) + " can't be written");
}

// ---- Replaced games

namespace {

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

/// Copies the game to another slot and returns that, or 0 on failure.
int keep(const Game& game) {
    if (const int slot = slotWith(game.text)) return slot;
    const int slot = slotFor(game.line);
    if (!put(slot, game)) return 0;
    Preferences::set(asideKey(slot), std::to_string(game.line.empty() ? 0 : game.line.front()));
    Preferences::save();
    return slot;
}

}

void LocalAutosave::claim(int slot) {
    Preferences::set(keyOf(slot), 1);
    Preferences::remove(asideKey(slot));
    Preferences::save();
}

void LocalAutosave::moveAside(const Game& game, bool isTold) {
    const bool isKnown = slotWith(game.text);
    const int slot = keep(game);
    if (!slot) throw std::runtime_error("The other autosave can't be written");
    if (!isTold) return;
    if (!isKnown) {
        Preferences::set(otherGameKey, slot);
        Preferences::save();
    }
    VekDebug::LogWarning("There are two autosaves. The later one continues in " + SaveSystem::PathOf(fileOf(0)) +
                         ", the other is now in " + SaveSystem::PathOf(fileOf(slot)));
}

// ---- The autosave

bool LocalAutosave::isDamaged(const std::string& text) {
    return !SaveSystem::ExtractMainData(text) || !SaveSystem::ExtractSceneData(text);
}

namespace {

/// The autosave couldn't be loaded, and no other has taken its place yet.
struct Failed {
    Line line;   // its history
    bool stays;  // perhaps it can be loaded at the next start. Else it was damaged and set aside
};
std::optional<Failed> failed;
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
        failed = {history.Recorded(), !isDamaged(text)};
        const std::string aside = failed->stays ? "" : Files::setAside(name);
        VekDebug::LogWarning("The autosave can't be loaded: " + fault +
                             (aside.empty() ? "" : ". It is now in " + SaveSystem::PathOf(aside)));
        if (failed->stays) return "";
    }
    if (!history.HasEnded()) history.Forget();
    return "";
}

LocalAutosave::Game LocalAutosave::present() {
    const std::string text = read();
    if (!text.empty()) return {text, history.present(text, fileOf(0)), noteOf(0)};
    return {.line = history.HasEnded() ? history.Recorded() : Line()};
}

void LocalAutosave::takeBack() {
    const std::string name = fileOf(0), aside = name.substr(0, name.rfind('.')) + "-";
    for (const std::string& other : Files::list()) {
        if (!other.starts_with(aside) || !other.ends_with(".damaged")) continue;
        const std::string text = Files::read(other).value_or("");
        if (!faultOf(text).empty()) continue;
        const SaveNote timeOnly{.time = Files::lastWriteTicks(other)};
        if (Files::exists(name) ? keep({text, {}, timeOnly}) : Files::write(name, text)) Files::remove(other);
    }
}

void LocalAutosave::makeRoom() {
    const std::string name = fileOf(0);
    if (Files::isUnreadable(name)) Files::setAside(name);
    if (!failed || !failed->stays) return;
    failed.reset();
    if (!Files::exists(name)) return;
    const std::string text = Files::read(name).value_or("");
    if (faultOf(text).empty()) return;
    const int slot = isDamaged(text) ? 0 : keep({text, history.present(text, name), noteOf(0)});
    const std::string aside = slot ? fileOf(slot) : Files::setAside(name);
    VekDebug::LogWarning("The autosave that can't be loaded is now in " + SaveSystem::PathOf(aside));
    history.Forget();
}

namespace {

/// The latest other save that can be loaded, if there is one.
Game latestSave() {
    std::vector<std::pair<int64_t, int>> slots;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (const int64_t since = Files::lastWriteTicks(fileOf(slot))) slots.emplace_back(since, slot);
    std::ranges::sort(slots, std::greater());
    for (const auto& [since, slot] : slots) {
        const std::string text = Files::read(fileOf(slot)).value_or("");
        if (faultOf(text).empty()) return {text, {}, noteOf(slot)};
    }
    return {};
}

void tellOfLostGame() {
    Preferences::set(LocalAutosave::lostGameKey, 1);
    Preferences::save();
}

}

std::string LocalAutosave::replaceMissing() {
    if (!failed || failed->stays) return "";
    const Line missing = std::exchange(failed, std::nullopt)->line;
    const bool hasCloudsGame = Files::exists(fileOf(0));
    const bool isBack = hasCloudsGame && !missing.empty() && CloudHistory::Contains(history.Recorded(), missing);
    if (!isBack) tellOfLostGame();
    const Game latest = hasCloudsGame ? Game() : latestSave();
    return !latest.text.empty() && put(0, latest) ? latest.text : "";
}

bool LocalAutosave::replace() {
    const std::string present = Files::read(fileOf(0)).value_or("");
    if (SaveSystem::FaultOf(present).empty()) unopened.insert(Engine::hash64(present));
    const Game latest = latestSave();
    if (latest.text.empty()) return false;
    failed = {{}, true};
    makeRoom();
    if (!put(0, latest)) return false;
    tellOfLostGame();  // without another save, the player is told at once that it can't be loaded
    return true;
}

}
