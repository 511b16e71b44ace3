/*
 * Helpers that the save and profile actions use to build labels and to turn a slot in a menu
 * element into an index in the whole list. Both lookups fall back to the given number, with a
 * warning, if the element can't be found.
 */
#include "vekworks/actions/SaveActionParts.h"

#include <algorithm>
#include <utility>

#include "vekworks/actionlist/Action.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuProfilesList.h"
#include "vekworks/menu/elements/MenuSavesList.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

std::string variableToken(int variableID) {
    return "[var:" + std::to_string(variableID) + "]";
}

void upgradeLabel(std::string& label, int& varID) {
    // An existing label wins. Otherwise varID 3 gives "[var:3]" and is reset to -1, so calling
    // this again changes nothing.
    if (label.empty() && varID >= 0) label = variableToken(std::exchange(varID, -1));
}

namespace {

std::string missingList(const char* kind, const std::string& menuName, const std::string& elementName) {
    return std::string("Cannot find ") + kind + " element '" + elementName + "' in Menu '" + menuName + "'.";
}

}

int shownSave(const Action& action, int slot, const std::string& menuName, const std::string& elementName) {
    const MenuElement* element = PlayerMenus::GetElementWithName(menuName, elementName);
    const auto* list = dynamic_cast<const MenuSavesList*>(element);
    // The cast gives null both for a missing element and for one of another type, so one check
    // covers both.
    if (!list) {
        action.LogWarning(missingList("SavesList", menuName, elementName));
        return slot;
    }
    const SaveFile* shown = list->FileAt(slot);
    const std::vector<SaveFile>& found = KickStarter::saveSystem().foundSaveFiles;
    // Looks the save up by id, so the result is an index in foundSaveFiles whatever the element's
    // own order. If the id isn't there, the result is the size of the list, one behind the last
    // save.
    if (shown) return int(std::ranges::find(found, shown->saveID, &SaveFile::saveID) - found.begin());
    const int place = slot + list->offset;
    // Nothing is shown in the slot. With 3 saves and an offset of 2, slot 0 is place 2, which
    // belongs to a save that the element doesn't show, so the result is -1. Slot 2 is place 4,
    // behind the last save, and is returned for idInSlot to use.
    return place < int(found.size()) ? -1 : place;
}

std::optional<ListedProfile> listedProfile(const Action& action, int index, const std::string& menuName,
                                           const std::string& elementName, const char* kind) {
    // The fallback for a missing element: the index unchanged, with the active profile counted.
    ListedProfile profile{index};
    if (menuName.empty() || elementName.empty()) {
        action.LogWarning("No ProfilesList element referenced when trying to delete profile slot " +
                          std::to_string(index));
        return profile;
    }
    const MenuElement* element = PlayerMenus::GetElementWithName(menuName, elementName);
    const auto* list = dynamic_cast<const MenuProfilesList*>(element);
    if (!list) {
        action.LogWarning(missingList("ProfilesList", menuName, elementName));
        return profile;
    }
    // Here there is no fallback, because a place in the list has no meaning for an element tied to
    // one profile.
    if (list->fixedOption) {
        action.LogWarning(std::string("Cannot refer to ") + kind + " " + elementName + " in Menu " + menuName +
                          ", as it lists a fixed profile ID only!");
        return std::nullopt;
    }
    return ListedProfile{index + list->offset, list->showActive};
}

}
