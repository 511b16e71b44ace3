#pragma once
#include "vekworks/save/files/SaveSlots.h"

/// This device's autosave: slot 0 of the standard profile. One that can't be loaded is never overwritten.
namespace Vek::LocalAutosave {

extern const CloudHistory history;
/// Set to its timestamp if one was lost, until the player has been informed.
constexpr const char* lostGameKey = "lostGame";

/// Other profiles' saves are neither known here nor to other devices.
bool isStandard(int profileID);
bool isDamaged(const std::string& text);
SaveSlots::Game present();  // without a text if it can't be loaded

/// Call it when a game begins, with the slot that it was loaded from, or -1 for a new one.
void begin(int slot);
/// Which autosave the present game is based on; empty if on none, or if that is unknown.
CloudHistory::Line line();
/// Call it before an autosave is recorded. If that is the first one of another game, it isn't based on the one that it
/// replaces here: other devices keep that. False if it is the same game.
bool beginsAnother();

/// Call it at the start. A damaged one is set aside, and the latest save that can be loaded replaces it. One that is merely
/// unreadable now, or whose scene is missing, stays: perhaps it can be loaded at the next start. If it had to make room
/// meanwhile, it returns, to a free slot if there is another autosave.
void mend();
/// For one that has just failed to load: the latest other save replaces it. False if there is none; then it stays.
bool replace();
/// Call it before another game is saved in its place: if it has stayed although it couldn't be loaded, it moves away.
void makeRoom();

}
