/*
 * Decides what becomes of an autosave that can't be loaded, and which history the present game
 * belongs to. Texts that failed are remembered by hash, and `faultOf` treats them as faulty from
 * then on. `mend` and `replace` record that hash before they call `replaceWith`, where `makeRoom`
 * moves the old file away and another save takes its place. `begin` sets `loadedFrom`, which
 * `line` reads and `beginsAnother` resets to 0.
 */
#include "vekworks/save/files/LocalAutosave.h"

#include <algorithm>
#include <unordered_set>
#include <utility>

#include "engine/core/Hash.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"

namespace Vek {

namespace Files = Engine::Files;
namespace Preferences = Engine::Preferences;
using SaveSlots::fileOf;
using SaveSlots::Game;

const CloudHistory LocalAutosave::history(SaveFileHandler_Mobile::timestampKey_g_, "save_line");

// Compares file suffixes, not numbers: a profile counts as standard if its autosave has the suffix
// of profile 0's.
bool LocalAutosave::isStandard(int profileID) {
    return SaveSystem::GenerateSaveSuffix(0, profileID) == SaveSystem::GenerateSaveSuffix(0, 0);
}

bool LocalAutosave::isDamaged(const std::string& text) {
    return !SaveSystem::ExtractMainData(text) || !SaveSystem::ExtractSceneData(text);
}

namespace {

/// Hashes of autosaves that couldn't be loaded since the start. What seems sound may still have a scene that can't be opened.
std::unordered_set<uint64_t> unloaded;
int loadedFrom = 0;  // the present game's slot, until it has an autosave of its own; -1 for a new game

std::string faultOf(const std::string& text) {
    const std::string fault = SaveSystem::FaultOf(text);
    return fault.empty() && unloaded.contains(Engine::hash64(text)) ? "its scene can't be opened" : fault;
}

std::string textOfAutosave() {
    return Files::read(fileOf(0)).value_or("");
}

/// The latest other save that can be loaded, if there is one.
Game latestSave() {
    std::vector<std::pair<int64_t, int>> slots;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (const int64_t since = Files::lastWriteTicks(fileOf(slot))) slots.emplace_back(since, slot);
    // Pairs compare by time first: with ticks 700 in slot 3 and 900 in slot 12, slot 12 is tried
    // first. Equal times favour the higher slot.
    std::ranges::sort(slots, std::greater());
    for (const auto& [since, slot] : slots) {
        const std::string text = Files::read(fileOf(slot)).value_or("");
        if (faultOf(text).empty()) return {text, {}, SaveSlots::noteOf(slot)};
    }
    return {};
}

/// Moves the autosave away, and puts the other game in its place. False if there is none.
bool replaceWith(const Game& other) {
    // Read this first, because `makeRoom` may make the history forget it.
    const CloudHistory::Line lost = LocalAutosave::history.Recorded();
    LocalAutosave::makeRoom();
    // 0 stands for an unknown timestamp; the mere presence of the key tells that a game was lost.
    Preferences::set(LocalAutosave::lostGameKey, std::to_string(lost.empty() ? 0 : lost.front()));
    Preferences::save();
    return !other.text.empty() && SaveSlots::write(0, other);
}

void takeBack() {
    const std::string name = fileOf(0), aside = name.substr(0, name.rfind('.')) + "-";
    for (const std::string& other : Files::list()) {
        if (!other.starts_with(aside) || !other.ends_with(".damaged")) continue;
        const std::string text = Files::read(other).value_or("");
        if (!faultOf(text).empty()) continue;
        const SaveNote timeOnly{.time = Files::lastWriteTicks(other)};
        // The first sound one becomes the autosave if there is none, and later ones go to slots.
        // The file is removed only after its text was stored.
        if (Files::exists(name) ? SaveSlots::keep({text, {}, timeOnly}) : Files::write(name, text))
            Files::remove(other);
    }
}

}

void LocalAutosave::begin(int slot) {
    loadedFrom = slot;
    if (slot > 0) SaveSlots::leaveAsItIs(slot);
}

CloudHistory::Line LocalAutosave::line() {
    if (loadedFrom == 0) return history.Recorded();
    return loadedFrom > 0 ? SaveSlots::lineOf(loadedFrom) : CloudHistory::Line();
}

bool LocalAutosave::beginsAnother() {
    if (loadedFrom == 0) return false;
    // `line` depends on `loadedFrom`, so it must be called before the reset.
    const CloudHistory::Line basis = line();
    loadedFrom = 0;
    return !history.HasEnded() && history.GoBackTo(basis);
}

Game LocalAutosave::present() {
    const std::string text = textOfAutosave();
    if (faultOf(text).empty()) return {text, history.present(text, fileOf(0)), SaveSlots::noteOf(0)};
    // A history that has ended is still returned, so that a deletion here can be weighed against
    // the cloud.
    return {.line = history.HasEnded() ? history.Recorded() : CloudHistory::Line()};
}

void LocalAutosave::mend() {
    takeBack();
    const std::string name = fileOf(0), text = textOfAutosave(), fault = faultOf(text);
    // Must come before the fault check: an unreadable file yields an empty text, which could pass
    // for damage.
    if (Files::isUnreadable(name))
        return VekDebug::LogWarning("The autosave can't be read this time: " + SaveSystem::PathOf(name));
    if (!Files::exists(name)) {
        if (!history.HasEnded()) history.Forget();
    } else if (!fault.empty()) {
        VekDebug::LogWarning("The autosave can't be loaded: " + fault);
        // Without this hash, `makeRoom` would leave the file where it is.
        unloaded.insert(Engine::hash64(text));
        if (isDamaged(text)) replaceWith(latestSave());
    }
}

bool LocalAutosave::replace() {
    // Recorded before the search, so that a slot with the very same text is passed over too.
    unloaded.insert(Engine::hash64(textOfAutosave()));
    const Game latest = latestSave();
    return !latest.text.empty() && replaceWith(latest);
}

void LocalAutosave::makeRoom() {
    const std::string name = fileOf(0), text = unloaded.empty() ? "" : textOfAutosave();
    if (!unloaded.contains(Engine::hash64(text)) || !Files::exists(name)) return;
    // A text with both parts intact is offered a slot; a damaged one, or one that got no slot, is
    // set aside as a file.
    const int slot =
        isDamaged(text) ? 0 : SaveSlots::keep({text, history.present(text, name), SaveSlots::noteOf(0)});
    const std::string aside = slot ? fileOf(slot) : Files::setAside(name);
    VekDebug::LogWarning("The autosave that can't be loaded is now in " + SaveSystem::PathOf(aside));
    history.Forget();
}

}
