#pragma once
#include <string>

#include "vekworks/cloud/CloudHistory.h"
#include "vekworks/save/files/SaveFile.h"

/// The files of the standard profile's saves, by slot. Some keep a game that another device's has replaced.
namespace Vek::SaveSlots {

/// A game as it was saved, here or on another device.
struct Game {
    std::string text;  // "" if there is none, or it can't be read
    CloudHistory::Line line;
    SaveNote note;
};

std::string keyOf(int slot);  // in the preferences and the cloud: set if the slot is in use
std::string fileOf(int slot);
SaveNote noteOf(int slot);  // only its time if nothing else is known
/// Which autosave the slot's game is based on; empty if unknown.
CloudHistory::Line lineOf(int slot);
/// With all that is known of it. False if that isn't possible.
bool write(int slot, const Game& game);
/// Call it when the player or a backup has filled a slot, so that it is never overwritten with a replaced game.
void claim(int slot, const CloudHistory::Line& line);

/// The same for one that the player has loaded, for a game that goes on from it has a copy of its own.
void leaveAsItIs(int slot);

/// Copies a game that loses its place to another slot, unless there is one that has it. Returns the slot, or 0 on failure.
int keep(const Game& game);
/// The same for one that another device's replaces, or that can't replace this one's. Tells the player of it if it is new to
/// them. Throws on failure.
void moveAside(const Game& game, bool isTold = true);
constexpr const char* otherGameKey = "otherGame";  // its slot, until the player has been informed

}
