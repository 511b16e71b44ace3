// The action for profiles (SaveActions.h).
#include "engine/core/Labels.h"
#include "vekworks/actions/SaveActionParts.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

namespace {

// Shared by the factories for deleting, renaming and switching, which differ in the operation and,
// for renaming, in the label.
std::shared_ptr<ActionManageProfiles> makeManageProfiles(ManageProfileType manageProfileType,
                                                         DeleteProfileType deleteProfileType,
                                                         const std::string& menuName,
                                                         const std::string& elementName, int indexOrID) {
    auto made = std::make_shared<ActionManageProfiles>();
    made->manageProfileType = manageProfileType;
    made->deleteProfileType = deleteProfileType;
    // One number fills both fields because deleteProfileType decides which of them Change reads:
    // slotVarID for SlotIndexFromVariable, profileIndex for SetSlotIndex and SetProfileID.
    made->profileIndex = made->slotVarID = indexOrID;
    made->menuName = menuName;
    made->elementName = elementName;
    return made;
}

}

std::shared_ptr<ActionManageProfiles> ActionManageProfiles::CreateNew_CreateProfile(
    int labelGlobalStringVariableID) {
    // The operation needs no assignment, as CreateProfile is the default of manageProfileType.
    auto made = std::make_shared<ActionManageProfiles>();
    made->customLabel = variableToken(labelGlobalStringVariableID);
    // With the default of -1 the token above names no variable, and this flag keeps Run from using
    // it when it creates the profile.
    made->useCustomLabel = labelGlobalStringVariableID >= 0;
    return made;
}
std::shared_ptr<ActionManageProfiles> ActionManageProfiles::CreateNew_DeleteProfile(
    DeleteProfileType deleteProfileType, const std::string& menuName, const std::string& profilesListElementName,
    int indexOrID) {
    return makeManageProfiles(ManageProfileType::DeleteProfile, deleteProfileType, menuName,
                              profilesListElementName, indexOrID);
}
std::shared_ptr<ActionManageProfiles> ActionManageProfiles::CreateNew_RenameProfile(
    int labelGlobalStringVariableID, DeleteProfileType deleteProfileType, const std::string& menuName,
    const std::string& profilesListElementName, int indexOrID) {
    auto made = makeManageProfiles(ManageProfileType::RenameProfile, deleteProfileType, menuName,
                                   profilesListElementName, indexOrID);
    // Only stored here. AssignValues later turns it into a token in customLabel, which is the
    // field that Run reads.
    made->varID = labelGlobalStringVariableID;
    return made;
}
std::shared_ptr<ActionManageProfiles> ActionManageProfiles::CreateNew_SwitchActiveProfile(
    DeleteProfileType deleteProfileType, const std::string& menuName, const std::string& profilesListElementName,
    int indexOrID) {
    return makeManageProfiles(ManageProfileType::SwitchActiveProfile, deleteProfileType, menuName,
                              profilesListElementName, indexOrID);
}

void ActionManageProfiles::AssignValues(ActionParameters* parameters) {
    // Moves a label variable into the text, so a varID of 3 becomes "[var:3]" in an empty
    // customLabel. Run never looks at varID, so without this step a rename set up by the factory
    // would have no label.
    upgradeLabel(customLabel, varID);
    Action::AssignValues(parameters);
}

float ActionManageProfiles::Run() {
    // Checked before anything else, so with profiles turned off no operation reaches Options or
    // the save system.
    if (!KickStarter::settingsManager().useProfiles) {
        LogWarning("Save game profiles are not enabled - please set in Settings Manager to use this Action.");
        return 0;
    }
    const bool creates = manageProfileType == ManageProfileType::CreateProfile;
    std::string label;
    // Deleting and switching leave the label empty, as they ignore it. Creating without
    // useCustomLabel also passes it on empty.
    if (manageProfileType == ManageProfileType::RenameProfile || (creates && useCustomLabel))
        label = preProcessTokens ? ConvertTokens(customLabel) : customLabel;
    if (creates)
        Options::CreateProfile(label);
    else
        Change(label);
    return 0;
}

// Finds the profile in one of three ways. The active one and one chosen by id are handled by their
// own methods and return from the switch; a place in the list goes on to listedProfile below.
void ActionManageProfiles::Change(const std::string& newLabel) {
    // A negative entered number counts as 0. This covers ids and entered places, but a place read
    // from a variable replaces it unchanged.
    int index = std::max(profileIndex, 0);
    switch (deleteProfileType) {
        case DeleteProfileType::ActiveProfile:
            return ChangeActive(newLabel);
        case DeleteProfileType::SetProfileID:
            return ChangeWithID(index, newLabel);
        case DeleteProfileType::SlotIndexFromVariable: {
            const GVar* variable = GlobalVariables::GetVariable(slotVarID);
            // Stops here, as going on would apply the operation to profileIndex, which isn't what
            // was chosen.
            if (!variable)
                return LogWarning(std::string("Could not ") + Engine::labelOf(manageProfileType) +
                                  " - no variable found.");
            index = variable->IntegerValue();
            break;
        }
        case DeleteProfileType::SetSlotIndex:
            break;
    }
    // Converts a place on screen into one in the whole list: place 1 in an element with an offset
    // of 4 gives 5. If the element isn't named or found, the place is used as it is and the active
    // profile counts.
    const auto profile = listedProfile(*this, index, menuName, elementName, "ProfilesLst");  // on purpose
    // Empty means that the element shows one fixed profile; listedProfile has already logged that.
    if (!profile) return;
    // includeActive must go along with the index, because the same number means another profile
    // when the active one isn't counted.
    if (manageProfileType == ManageProfileType::DeleteProfile)
        KickStarter::saveSystem().DeleteProfile(profile->index, profile->includeActive);
    else if (manageProfileType == ManageProfileType::RenameProfile)
        Options::RenameProfile(newLabel, profile->index, profile->includeActive);
    else
        Options::SwitchProfile(profile->index, profile->includeActive);
}

// Has no branch for SwitchActiveProfile, so switching to the profile that is already active does
// nothing.
void ActionManageProfiles::ChangeActive(const std::string& newLabel) {
    constexpr int active = -2;  // the index that these operations take for the active profile
    if (manageProfileType == ManageProfileType::DeleteProfile)
        KickStarter::saveSystem().DeleteProfile(active, true);
    else if (manageProfileType == ManageProfileType::RenameProfile)
        Options::RenameProfile(newLabel, active, true);
}

// An id goes straight to the calls that take ids, with no menu element or offset involved.
void ActionManageProfiles::ChangeWithID(int ID, const std::string& newLabel) {
    if (manageProfileType == ManageProfileType::DeleteProfile)
        KickStarter::saveSystem().DeleteProfileID(ID);
    else if (manageProfileType == ManageProfileType::RenameProfile)
        Options::RenameProfileID(newLabel, ID);
    else
        Options::SwitchProfileID(ID);
}

}
