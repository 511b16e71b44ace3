#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vek {

class InvCollection;
class Objective;
class SaveFile;
struct SaveNote;

/// What is noted when a game is saved, for the lists of saves and chapters.
namespace SaveNotes {

SaveNote make();  // for a save that is made now
/// Whether lists name the objective beside the save.
bool isOf(const Objective& objective, const SaveFile& saveFile);
/// Notes it for saves that don't tell it, as no objective had been given yet. `progress` reads it from what the player
/// held.
void complete(const Objective& objective, const std::function<std::string(const InvCollection& held)>& progress);

// The notes of the active profile's saves are kept in the preferences: the options have only their labels.

/// Gives each save the note that was made with its present label. The next save stores it.
void assign(std::vector<SaveFile>& files);
/// Forgets those of all other saves. Preferences::save() writes it.
void store(const std::vector<SaveFile>& files);

// A save that is copied takes its note along, also to another device, as a text. There are only copies of the standard
// profile's saves.

std::optional<SaveNote> of(int saveID);
void set(int saveID, const SaveNote& note);
std::string textOf(const SaveNote& note);
std::optional<SaveNote> noteOf(std::string_view text);

}

}
