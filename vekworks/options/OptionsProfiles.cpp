// The profiles, each with options of its own.
#include <imgui.h>

#include <algorithm>

#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

namespace {

bool usesProfiles() {
    return KickStarter::settingsManager().useProfiles;
}

// The IDs are in ascending order and may have gaps. Without profiles, DoesProfileIDExist treats
// every ID as 0, so this would list either all possible IDs or none; GetNumProfiles therefore asks
// usesProfiles first.
std::vector<int> existingIDs() {
    std::vector<int> IDs;
    for (int ID = 0; ID < Options::maxProfiles; ++ID)
        if (Options::DoesProfileIDExist(ID)) IDs.push_back(ID);
    return IDs;
}

}

void Options::DrawStatus() {
    if (usesProfiles()) ImGui::Text("Current profile ID: %d", GetActiveProfileID());
}

int Options::GetActiveProfileID() {
    return usesProfiles() ? OptionsFileHandler().GetActiveProfile() : 0;
}

bool Options::DoesProfileIDExist(int ID) {
    if (!usesProfiles()) ID = 0;
    return OptionsFileHandler().DoesProfileExist(ID);
}

// An index counts the existing profiles, not the IDs. With the IDs 0, 2 and 5 and 2 active, index
// 1 is ID 2 if the active one is included and ID 5 if not; index 3 gives -1. A negative index
// gives 0.
int Options::ProfileIndexToID(int index, bool includeActive) {
    if (index < 0) return 0;
    std::vector<int> IDs = existingIDs();
    if (!includeActive) std::erase(IDs, GetActiveProfileID());
    return size_t(index) < IDs.size() ? IDs[size_t(index)] : -1;
}

int Options::FindFirstEmptyProfileID() {
    for (int i = 0; i < maxProfiles; ++i)
        if (!DoesProfileIDExist(i)) return i;
    // Also returned if there is no free ID, so a caller has to check whether 0 exists, as
    // CreateProfile does.
    return 0;
}

int Options::GetNumProfiles() {
    // Counts at least one, even before any options have been stored.
    return usesProfiles() ? std::max(int(existingIDs().size()), 1) : 1;
}

bool Options::DoesProfileExist(int index, bool includeActive) {
    // Negative indices are refused here because ProfileIndexToID would turn them into ID 0.
    return index >= 0 && ProfileIndexToID(index, includeActive) >= 0;
}

bool Options::DoesProfileExist(const std::string& label) {
    // Loads the options of one profile after another until a label matches, and compares the
    // labels with their tokens converted.
    return !label.empty() && usesProfiles() &&
           std::ranges::any_of(existingIDs(), [&](int ID) { return GetProfileIDName(ID) == label; });
}

namespace {

std::string activeLabel() {
    if (!Options::optionsData) Options::LoadPrefs();
    return Options::optionsData ? AdvGame::ConvertTokens(Options::optionsData->label) : "";
}

}

std::string Options::GetProfileName(int index, bool includeActive) {
    // Here -1 stands for the active profile, whereas ProfileIndexToID would make it ID 0.
    if (index == -1 || !usesProfiles()) return activeLabel();
    return GetProfileIDName(ProfileIndexToID(index, includeActive));
}

std::string Options::GetProfileIDName(int ID) {
    if (!usesProfiles()) return activeLabel();
    if (ID < 0 || !DoesProfileIDExist(ID)) return "";
    const std::optional<OptionsData> stored = LoadPrefsFromID(ID, false, false);
    return stored ? AdvGame::ConvertTokens(stored->label) : "";
}

bool Options::SwitchProfile(int index, bool includeActive) {
    if (!usesProfiles()) return false;
    const int ID = ProfileIndexToID(index, includeActive);
    if (DoesProfileIDExist(ID)) return SwitchProfileID(ID);
    VekDebug::Log("Profile switch failed - " + std::to_string(index) + " doesn't exist");
    return false;
}

bool Options::SwitchProfileID(int ID) {
    if (!DoesProfileIDExist(ID)) {
        VekDebug::LogWarning("Cannot switch to profile ID " + std::to_string(ID) + ", as it has not been created.");
        return false;
    }
    KickStarter::saveSystem().FinishSaving();  // with the labels of the old profile
    // LoadPrefs takes no ID, so the active profile has to be set before it is called.
    SetActiveProfileID(ID);
    areVariablesDue = true;
    LoadPrefs();
    VekDebug::Log("Switched to profile " + std::to_string(ID) + ": '" +
                  (optionsData ? optionsData->label.text() : "") + "'");
    // From here on, whatever depends on the options is brought up to date with the new ones. The
    // event comes last, so its listeners find the switch complete.
    KickStarter::runtimeLanguages().LoadAssetBundle(GetVoiceLanguage());
    KickStarter::saveSystem().GatherSaveFiles();
    PlayerMenus::RecalculateAll();
    KickStarter::runtimeVariables().AssignOptionsLinkedVariables();
    ApplyVolumes();
    EventManager::Call_OnSwitchProfile(ID);
    return true;
}

int Options::CreateProfile(const std::string& label) {
    const int ID = FindFirstEmptyProfileID();
    // The ID exists only if FindFirstEmptyProfileID found none free and fell back to 0.
    if (DoesProfileIDExist(ID)) {
        VekDebug::LogWarning("Cannot create a profile - there are " + std::to_string(maxProfiles) + " already.");
        return -1;
    }
    KickStarter::saveSystem().FinishSaving();
    // A new profile starts with a copy of the current options under its own ID, or with the
    // defaults if none are loaded.
    OptionsData fresh(optionsData ? *optionsData : GenerateDefaultOptionsData(ID), ID);
    if (!label.empty()) fresh.label = label;
    optionsData = fresh;
    Autosave::OnNewProfile(ID);
    SetActiveProfileID(ID);
    UpdateSaveLabels({});  // it has no saves yet
    KickStarter::saveSystem().GatherSaveFiles();
    PlayerMenus::RecalculateAll();
    return ID;
}

void Options::RenameProfile(const std::string& newProfileLabel, int profileIndex, bool includeActive) {
    if (!usesProfiles() || newProfileLabel.empty()) return;
    // -2 stands for the active profile. Other negative indices become ID 0, so -1 comes out only
    // for an index past the last profile.
    const int ID = profileIndex == -2 ? GetActiveProfileID() : ProfileIndexToID(profileIndex, includeActive);
    if (ID == -1)
        VekDebug::LogWarning("Invalid profile index: " + std::to_string(profileIndex) + " - nothing to delete!");
    else
        RenameProfileID(newProfileLabel, ID);
}

void Options::RenameProfileID(const std::string& newProfileLabel, int ID) {
    if (!usesProfiles() || newProfileLabel.empty()) return;
    // The active profile is changed in memory and saved from there. If only its stored text were
    // changed, the next SavePrefs would bring the old label back.
    if (ID == GetActiveProfileID() && optionsData) {
        optionsData->label = newProfileLabel;
        SavePrefs();
    } else if (DoesProfileIDExist(ID)) {
        // Another profile is loaded, relabelled and stored under its own ID without becoming
        // active. If it can't be loaded, nothing changes.
        std::optional<OptionsData> stored = LoadPrefsFromID(ID, false, false);
        if (!stored) return;
        stored->label = newProfileLabel;
        SavePrefsToID(ID, &*stored, true);
    } else {
        VekDebug::LogWarning("Cannot rename profile " + std::to_string(ID) + " as it does not exist!");
        return;
    }
    PlayerMenus::RecalculateAll();
}

void Options::DeleteProfilePrefs(int ID) {
    // Asked before the deletion, while the ID is still sure to be the active one.
    const bool isActive = ID == GetActiveProfileID();
    KickStarter::saveSystem().FinishSaving();  // it stores a label, which would bring the options back
    OptionsFileHandler().DeleteOptions(ID);
    if (!isActive) return;
    const std::vector<int> left = existingIDs();
    // With profiles 1 and 3, deleting the active 1 switches to 3. If none is left, 0 is tried,
    // which fails because it doesn't exist, and the lines below create it.
    if (SwitchProfileID(left.empty() ? 0 : left.front())) return;
    // It was the last one. Otherwise its options would go on.
    const OptionsData fresh = GenerateDefaultOptionsData(0);
    // Stored before the switch, because SwitchProfileID refuses an ID without stored options.
    SavePrefsToID(0, &fresh);
    SwitchProfileID(0);
}

std::optional<GVar> Options::GetProfileVariable(int profileID, int variableID) {
    const SavedText text = OptionsFileHandler().LoadOptions(profileID, false);
    const auto stored = Serializer::DeserializeOptionsData(text);
    if (text.empty() || !stored) return std::nullopt;
    // With its first value, because that profile may have none yet.
    const GVar* first = KickStarter::variablesManager().GetVariable(variableID);
    if (!first) first = GlobalVariables::GetVariable(variableID);  // a listener has added it
    if (!first) return std::nullopt;
    // Works on a copy in a list of one, so the stored values are read into it without changing the
    // running game's variable or making that profile active.
    std::vector<GVar> copies{first->RuntimeCopy()};
    copies.front().CreateRuntimeTranslations();
    SaveSystem::UnloadVariablesData(stored->linkedVariables, copies, true, VariableLocation::Global);
    return copies.front();
}

}
