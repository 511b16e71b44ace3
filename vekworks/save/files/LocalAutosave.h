#pragma once
#include "vekworks/cloud/CloudHistory.h"
#include "vekworks/save/files/SaveFile.h"

/// This device's autosave, which is slot 0, and the slots that keep the games it has replaced.
namespace Vek::LocalAutosave {

extern const CloudHistory history;
// Until the player has been informed:
constexpr const char* otherGameKey = "otherGame";  // the slot with the last game that was replaced
constexpr const char* lostGameKey = "lostGame";    // the autosave could no longer be loaded

/// An autosave, of this device or another.
struct Game {
    std::string text;  // "" if there is none, or it can't be read
    CloudHistory::Line line;
    SaveNote note;
};

/// Whether it is the standard profile: other profiles' saves are neither known here nor to other devices.
bool isStandard(int profileID);
std::string keyOf(int slot);  // in the preferences and the cloud: set if the slot is in use
std::string fileOf(int slot);
void write(int slot, const Game& game);  // with its note and its time; throws on failure
/// Call it when the player or a backup has filled a slot, so that it is never overwritten with a replaced game.
void claim(int slot);

/// "" if there is no autosave that can be loaded. A damaged one is set aside. One that is merely unreadable now, or whose
/// scene can't be opened, stays: perhaps it can be loaded at the next start.
std::string read();
Game present();  // the same, with what is known of it
/// Call it at the start: saves that were unreadable once and had to make room return, to a free slot if there is an
/// autosave.
void takeBack();
/// Call it before another game is saved as the autosave: one that has stayed although it couldn't be loaded moves to
/// another slot.
void makeRoom();
/// Replaces an autosave that was set aside with the latest save that can be loaded. "" if there is none.
std::string replaceMissing();
/// The same for one that has just failed to load. Returns whether there was another save; if not, it stays.
bool replace();
/// Keeps a game that another one replaces in a slot of its own, and tells the player. Throws on failure.
void moveAside(const Game& game, bool isTold = true);

bool isDamaged(const std::string& text);

}
