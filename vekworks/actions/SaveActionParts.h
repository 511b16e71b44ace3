#pragma once
#include <optional>
#include <string>

// What the actions for saves and profiles share.
namespace Vek {

class Action;

std::string variableToken(int variableID);
/// In older data, a variable can supply the label.
void upgradeLabel(std::string& label, int& varID);

/// The index of the save that the menu element shows in this slot. If it shows none there, -1, or an index behind the last
/// save.
int shownSave(const Action& action, int slot, const std::string& menuName, const std::string& elementName);

/// A profile's place in a list of them, with or without the active one.
struct ListedProfile {
    int index;
    bool includeActive = true;
};
/// Counts from the first profile that the menu element shows. Empty if it only shows one fixed profile, which a warning
/// then says of this kind of element.
std::optional<ListedProfile> listedProfile(const Action& action, int index, const std::string& menuName,
                                           const std::string& elementName, const char* kind = "ProfilesList");

}
