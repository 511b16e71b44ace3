/*
 * Stores games in numbered slots, each with a file and preferences entries for its line and, if it
 * holds a replaced game, a mark with a timestamp. A game that loses its place goes through
 * moveAside to keep, which looks for an identical copy, otherwise chooses a slot, writes the game
 * and marks the slot. Of the slots in use, that choice considers just the marked and the spare
 * ones, so removing the mark takes an ordinary slot out of it.
 */
#include "vekworks/save/files/SaveSlots.h"

#include <stdexcept>
#include <tuple>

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

std::string SaveSlots::keyOf(int slot) {
    return "save_" + std::to_string(slot);
}

std::string SaveSlots::fileOf(int slot) {
    return SaveFileHandler_Mobile().GetSaveFilename(slot, 0);
}

SaveNote SaveSlots::noteOf(int slot) {
    return SaveNotes::of(slot).value_or(SaveNote{.time = Files::lastWriteTicks(fileOf(slot))});
}

namespace {

std::string lineKey(int slot) {
    return SaveSlots::keyOf(slot) + "_line";
}

}

CloudHistory::Line SaveSlots::lineOf(int slot) {
    return CloudHistory::LineOf(Preferences::text(lineKey(slot)));
}

bool SaveSlots::write(int slot, const Game& game) {
    const std::string name = fileOf(slot);
    if (Files::isUnreadable(name)) Files::setAside(name);  // perhaps it can be read at the next start
    if (!Files::write(name, game.text)) return false;
    // noteOf and slotFor read this time back, so a copied game keeps its own age instead of
    // counting as new. With 0, the time of writing stays.
    if (game.note.time) Files::setLastWriteTicks(name, game.note.time);
    SaveNotes::set(slot, game.note);
    if (slot) Preferences::set(lineKey(slot), CloudHistory::TextOf(game.line));
    Preferences::save();
    return true;
}

// ---- Replaced games

namespace {

/// Set for slots that were filled with such a game, to its timestamp.
std::string asideKey(int slot) {
    return "aside_" + std::to_string(slot);
}

/// One with an earlier state of the same game, otherwise the first free one. If all are taken, the oldest that holds a
/// replaced game, never one of the player's own.
int slotFor(const CloudHistory::Line& line) {
    int oldest = SaveFile::firstSpareSlot;
    int64_t oldestTime = INT64_MAX;
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot) {
        const std::string name = SaveSlots::fileOf(slot);
        const auto time = Engine::numberOfText<int64_t>(Preferences::text(asideKey(slot)));
        const bool isSpare = slot >= SaveFile::firstSpareSlot;
        // A mark of "0" counts too, since the optional then has a value. Files in which FaultOf
        // finds something are passed over.
        if (!(time || isSpare) || !SaveSystem::FaultOf(Files::read(name).value_or("")).empty()) continue;
        // If aside_3 is "500", a game whose line contains 500 goes to slot 3 again. A mark of 0
        // never matches.
        if (time.value_or(0) && CloudHistory::Contains(line, {*time})) return slot;
        const int64_t since = Files::lastWriteTicks(name);
        if (since < oldestTime) std::tie(oldest, oldestTime) = std::pair(slot, since);
    }
    // Runs after the whole first pass, so a match in a high slot wins over a free low one.
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (!SaveFile::IsRescueSlot(slot) && !Files::exists(SaveSlots::fileOf(slot))) return slot;
    return oldest;
}

/// The slot that contains this text, or 0.
int slotWith(const std::string& text) {
    // Starts at 1: a copy in slot 0 doesn't count, and 0 can stand for "not found".
    for (int slot = 1; slot < SaveFile::endOfSlots; ++slot)
        if (Files::read(SaveSlots::fileOf(slot)) == text) return slot;
    return 0;
}

}

void SaveSlots::claim(int slot, const CloudHistory::Line& line) {
    Preferences::set(keyOf(slot), 1);
    Preferences::set(lineKey(slot), CloudHistory::TextOf(line));
    // Also saves the two entries set above.
    leaveAsItIs(slot);
}

void SaveSlots::leaveAsItIs(int slot) {
    Preferences::remove(asideKey(slot));
    Preferences::save();
}

int SaveSlots::keep(const Game& game) {
    if (const int slot = slotWith(game.text)) return slot;
    const int slot = slotFor(game.line);
    if (!write(slot, game)) return 0;
    // Marked only after a successful write. An empty line gives "0": replaceable, but without a
    // known history.
    Preferences::set(asideKey(slot), std::to_string(game.line.empty() ? 0 : game.line.front()));
    Preferences::save();
    return slot;
}

void SaveSlots::moveAside(const Game& game, bool isTold) {
    if (slotWith(game.text)) return;
    const int slot = keep(game);
    if (!slot) throw std::runtime_error("The other autosave can't be written");
    if (!isTold) return;
    Preferences::set(otherGameKey, slot);
    Preferences::save();
    VekDebug::LogWarning("There are two autosaves. The later one continues in " + SaveSystem::PathOf(fileOf(0)) +
                         ", the other is now in " + SaveSystem::PathOf(fileOf(slot)));
}

}
