/*
 * Runs the actions that save, load, check, rename and delete saved games. Saving and loading go
 * through a small state machine: Run or Skip calls MakeRequest, which subscribes to the events,
 * starts the operation, and waits until an event or a refused request ends it. The checks answer
 * at once, and renaming and deleting make their calls without waiting for an event. ChosenSave is
 * the shared step that turns the action's settings into an id or a slot, so its callers must ask
 * IsChosenByID which of the two they got.
 */
#include "vekworks/actions/SaveActions.h"

#include <algorithm>

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actions/SaveActionParts.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

// Doesn't handle SelectSaveType::Autosave, so callers deal with that first.
std::optional<int> SaveAction::ChosenSave(const char* missingVariable) const {
    int slot = saveIndex;
    // An id is independent of any menu element, so it skips the lookup below.
    if (IsChosenByID()) return slot;
    if (selectSaveType == SelectSaveType::SlotIndexFromVariable) {
        const GVar* variable = GlobalVariables::GetVariable(slotVarID);
        if (!variable) {
            LogWarning(missingVariable);
            return std::nullopt;
        }
        slot = variable->IntegerValue();
    }
    // Without both names the slot already counts from the first save in the whole list. With them,
    // the result can also be -1 or an index behind the last save.
    return NamesList() ? shownSave(*this, slot, menuName, elementName) : slot;
}

// ---- Saving and loading

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_SaveNew(int labelGlobalStringVariableID) {
    auto made = std::make_shared<ActionSaveHandle>();
    made->saveHandling = SaveHandling::SaveNewGame;
    // MakeRequest turns this into a token in customLabelText just before saving.
    made->varID = labelGlobalStringVariableID;
    made->customLabel = labelGlobalStringVariableID >= 0;
    return made;
}

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_SaveAutosave() {
    auto made = std::make_shared<ActionSaveHandle>();
    // The autosave is meant because selectSaveType keeps its default, Autosave.
    made->saveHandling = SaveHandling::OverwriteExistingSave;
    return made;
}

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_SaveInSlot(const std::string& menuName,
                                                                         const std::string& savesListElementName,
                                                                         int slotIndex) {
    // Choosing a slot works the same for both directions, so only the handling changes.
    auto made = CreateNew_LoadFromSlot(menuName, savesListElementName, slotIndex);
    made->saveHandling = SaveHandling::OverwriteExistingSave;
    return made;
}

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_LoadFromSlot(const std::string& menuName,
                                                                           const std::string& savesListElementName,
                                                                           int slotIndex) {
    auto made = std::make_shared<ActionSaveHandle>();
    made->selectSaveType = SelectSaveType::SetSlotIndex;
    made->saveIndex = slotIndex;
    made->menuName = menuName;
    made->elementName = savesListElementName;
    return made;
}

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_LoadAutosave() {
    // The defaults, LoadGame and Autosave, already describe this request.
    return std::make_shared<ActionSaveHandle>();
}

std::shared_ptr<ActionSaveHandle> ActionSaveHandle::CreateNew_ContinueLast() {
    auto made = std::make_shared<ActionSaveHandle>();
    made->saveHandling = SaveHandling::ContinueFromLastSave;
    return made;
}

/// Waits briefly the first time, so that the save includes what the list has just started.
float ActionSaveHandle::Run() {
    // True only for the first call of a run. Resetting request here lets the same action save
    // again when its list runs another time.
    if (!isRunning) {
        request = Request::ToMake;
        // The flag is never cleared, so the half second is spent once per action object and a
        // later run goes straight to the request.
        if (!std::exchange(isWait, true)) return Again(0.5f);
    }
    MakeRequest();
    // Polls until an event sets request to Over. A request that was refused is Over already and
    // finishes in this same call.
    return request == Request::Awaited ? Again() : Done();
}

/// When a scene has just opened, other lists than its start cutscene may still block gameplay, or wait for that one. The
/// autosave then comes later, because the next one would only be in the next scene.
bool ActionSaveHandle::IsDeferred() const {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const ActionListManager* lists = KickStarter::actionListManager();
    // Only the scene's start cutscene can defer. Without scene settings or a list manager the
    // answer is false, and the autosave is made at once.
    return scene && scene->cutsceneOnStart && parentList.get() == scene->cutsceneOnStart.get() && lists &&
           lists->IsGameplayBlocked(this);
}

void ActionSaveHandle::Skip() {
    // An action that was already running keeps its state: still in the first pause, it makes its
    // request now; with a request under way, MakeRequest returns at once and nothing is saved or
    // loaded twice.
    if (!std::exchange(isRunning, false)) request = Request::ToMake;
    MakeRequest();
}

void ActionSaveHandle::Listen(bool on) {
    // Removes all four handlers first, whatever saveHandling is now, so that none is left behind
    // or added twice.
    EventManager::OnFinishSaving.remove(this, &ActionSaveHandle::OnFinishSaving);
    EventManager::OnFailSaving.remove(this, &ActionSaveHandle::OnFail);
    EventManager::OnFinishLoading.remove(this, &ActionSaveHandle::OnComplete);
    EventManager::OnFailLoading.remove(this, &ActionSaveHandle::OnFail);
    // Sets the state that Run polls, so subscribing and waiting can't get out of step.
    request = on ? Request::Awaited : Request::Over;
    if (!on) return;
    // Subscribes to one pair only; otherwise the end of a load could complete a save. The failure
    // event counts as an end too, or the list would wait forever.
    if (IsSaving()) {
        EventManager::OnFinishSaving.add(this, &ActionSaveHandle::OnFinishSaving);
        EventManager::OnFailSaving.add(this, &ActionSaveHandle::OnFail);
    } else {
        EventManager::OnFinishLoading.add(this, &ActionSaveHandle::OnComplete);
        EventManager::OnFailLoading.add(this, &ActionSaveHandle::OnFail);
    }
}

void ActionSaveHandle::MakeRequest() {
    // Lets Run call this each time while it waits, though the request is made once.
    if (request != Request::ToMake) return;
    upgradeLabel(customLabelText, varID);
    // Must come before the request. If the result is reported during the call itself, the handler
    // sets Over, and subscribing afterwards would miss that event and wait without end.
    Listen(true);
    // Wrapped in a function so that LoadSelectively can receive the choice of save together with
    // the parts to load.
    const auto load = [this] { return RequestLoad(); };
    const bool hasBegun = IsSaving()        ? RequestSave()
                          : doSelectiveLoad ? KickStarter::saveSystem().LoadSelectively(selectiveLoad, load)
                                            : load();
    // No event will follow, so this unsubscribes and sets Over, which lets Run finish.
    if (!hasBegun) Listen(false);
}

namespace {
constexpr const char* noSlot = "Could not get save slot index - no variable found.";
}

bool ActionSaveHandle::RequestLoad() {
    // Ignores selectSaveType and the slot, as the save system picks the save itself.
    if (saveHandling == SaveHandling::ContinueFromLastSave) return SaveSystem::ContinueGame();
    if (selectSaveType == SelectSaveType::Autosave) return SaveSystem::LoadAutoSave();
    const std::optional<int> save = ChosenSave(noSlot);
    // A missing variable gives false, which ends the wait. For a slot, the extra arguments pass -1
    // in place of an id.
    return save && (IsChosenByID() ? SaveSystem::LoadGame(*save) : SaveSystem::LoadGame(*save, -1, false));
}

namespace {

/// An empty slot's place becomes the new save's id, unless that belongs to another save or to the game. Then it gets a free
/// one.
int idInSlot(int slot) {
    const std::vector<SaveFile>& found = KickStarter::saveSystem().foundSaveFiles;
    // Overwriting keeps the id of the save in that slot, which can differ from the slot's number.
    if (slot >= 0 && slot < int(found.size())) return found[size_t(slot)].saveID;
    // With 3 saves, slot 3 yields id 3 if that is free, otherwise -1. Slot 0 of an empty list also
    // yields -1, because 0 is the autosave's id, and so does the -1 that shownSave can return.
    return slot <= 0 || SaveFile::IsRescueSlot(slot) || SaveSystem::DoesSaveExist(slot) ? -1 : slot;
}

}

bool ActionSaveHandle::RequestSave() {
    const bool isNew = saveHandling == SaveHandling::SaveNewGame;
    // A new save ignores selectSaveType, even though its default is Autosave.
    const bool isAutosave = !isNew && selectSaveType == SelectSaveType::Autosave;
    // Asks for the autosave to be made later and returns false, so the cutscene goes on instead of
    // waiting for an event.
    if (isAutosave && IsDeferred()) {
        Autosave::Ask();
        return false;
    }
    // The 0 is only a placeholder for the two cases that choose no save; an empty value thus
    // always means a missing variable.
    const std::optional<int> save = isNew || isAutosave ? 0 : ChosenSave(noSlot);
    if (!save || KickStarter::playerMenus().IsSavingLocked(this, true)) return false;

    // When overwriting, customLabel alone isn't enough: updateLabel must be set too, or the custom
    // text isn't used.
    const std::string label = customLabel && (isNew || updateLabel) ? LabelFrom(customLabelText) : "";
    if (isNew)
        SaveSystem::SaveNewGame(customLabel, label);
    else if (isAutosave)
        SaveSystem::SaveAutoSave();
    else
        SaveSystem::SaveGame(IsChosenByID() ? *save : idInSlot(*save), updateLabel, label);
    return true;
}

// ---- Checks

namespace {

// The defaults serve the checks that compare no number.
std::shared_ptr<ActionSaveCheck> makeCheck(SaveCheck saveCheck, int intValue = 0,
                                           IntCondition condition = IntCondition::EqualTo) {
    auto made = std::make_shared<ActionSaveCheck>();
    made->saveCheck = saveCheck;
    made->intValue = intValue;
    made->intCondition = condition;
    return made;
}

}

std::shared_ptr<ActionSaveCheck> ActionSaveCheck::CreateNew_NumberOfSaveGames(int numSaves, bool includeAutosave,
                                                                              IntCondition condition) {
    auto made = makeCheck(SaveCheck::NumberOfSaveGames, numSaves, condition);
    made->includeAutoSaves = includeAutosave;
    return made;
}
std::shared_ptr<ActionSaveCheck> ActionSaveCheck::CreateNew_NumberOfProfiles(int numProfiles,
                                                                             IntCondition condition) {
    return makeCheck(SaveCheck::NumberOfProfiles, numProfiles, condition);
}
std::shared_ptr<ActionSaveCheck> ActionSaveCheck::CreateNew_IsSlotEmpty(int saveSlotID) {
    // The number is an id here, as checkByElementIndex isn't set.
    return makeCheck(SaveCheck::IsSlotEmpty, saveSlotID);
}
std::shared_ptr<ActionSaveCheck> ActionSaveCheck::CreateNew_IsSavingPossible() {
    return makeCheck(SaveCheck::IsSavingPossible);
}
std::shared_ptr<ActionSaveCheck> ActionSaveCheck::CreateNew_DoesProfileExist(int profileID) {
    return makeCheck(SaveCheck::DoesProfileExist, profileID);
}
std::shared_ptr<ActionSaveCheck> ActionSaveCheck::DoesProfileNameExist(int globalVariableID) {
    auto made = makeCheck(SaveCheck::DoesProfileNameExist);
    made->profileVarID = globalVariableID;
    return made;
}

// Each case reads only its own fields. The two counts are compared with intValue through
// intCondition, so 3 saves with EqualTo and 3 hold.
bool ActionSaveCheck::CheckCondition() {
    switch (saveCheck) {
        case SaveCheck::NumberOfSaveGames:
            return holds(KickStarter::saveSystem().GetNumSaves(includeAutoSaves), intCondition, intValue);
        case SaveCheck::NumberOfProfiles:
            return holds(Options::GetNumProfiles(), intCondition, intValue);
        case SaveCheck::IsSavingPossible:
            return !KickStarter::playerMenus().IsSavingLocked(this, false);
        case SaveCheck::IsSlotEmpty:
            // The number is passed as both slot and id, and the last argument tells which of them
            // counts. The result is negated because the check asks for an empty slot.
            return !SaveSystem::DoesSaveExist(intValue, intValue, !checkByElementIndex);
        case SaveCheck::DoesProfileExist:
            return DoesProfileExist();
        case SaveCheck::DoesProfileNameExist:
            // A missing variable gives a warning and the same answer as an unknown name.
            if (const GVar* variable = GlobalVariables::GetVariable(profileVarID))
                return Options::DoesProfileExist(variable->TextValue());
            LogWarning("Could not check for profile name - no variable found.");
            return false;
        case SaveCheck::WouldLoseAutosave:
            return SaveSystem::WouldLoseAutosave();
    }
    return false;
}

bool ActionSaveCheck::DoesProfileExist() const {
    // An id is passed on as entered, while a place is raised to at least 0 below.
    if (!checkByElementIndex) return Options::DoesProfileIDExist(intValue);
    const auto profile = listedProfile(*this, std::max(intValue, 0), menuName, elementName);
    // An element that shows one fixed profile gives no place, so the check fails after
    // listedProfile's warning.
    return profile && Options::DoesProfileExist(profile->index, profile->includeActive);
}

// ---- Renaming and deleting saves

std::shared_ptr<ActionManageSaves> ActionManageSaves::CreateNew_DeleteSave(const std::string& menuName,
                                                                           const std::string& savesListElementName,
                                                                           int slotIndex) {
    auto made = std::make_shared<ActionManageSaves>();
    made->saveIndex = slotIndex;
    made->menuName = menuName;
    made->elementName = savesListElementName;
    // Leaving out the slot, or passing a negative one, deletes the autosave.
    if (slotIndex < 0) made->selectSaveType = SelectSaveType::Autosave;
    return made;
}

std::shared_ptr<ActionManageSaves> ActionManageSaves::CreateNew_RenameSave(const std::string& menuName,
                                                                           const std::string& savesListElementName,
                                                                           int labelGlobalStringVariableID,
                                                                           int slotIndex) {
    auto made = CreateNew_DeleteSave(menuName, savesListElementName, slotIndex);
    made->manageSaveType = ManageSaveType::RenameSave;
    // Undoes the autosave choice that a negative slot causes above, since Run refuses to rename an
    // autosave. With the default of -1, AssignValues then makes it slot 0.
    made->selectSaveType = SelectSaveType::SetSlotIndex;
    made->varID = labelGlobalStringVariableID;
    return made;
}

void ActionManageSaves::AssignValues(ActionParameters* parameters) {
    // Run reads only customLabel, so a label variable has to become a token before then.
    upgradeLabel(customLabel, varID);
    Action::AssignValues(parameters);
    // Comes after the base call so that a value assigned there is limited as well; -1 becomes 0.
    saveIndex = std::max(saveIndex, 0);
}

float ActionManageSaves::Run() {
    const bool renames = manageSaveType == ManageSaveType::RenameSave;
    // Handled before ChosenSave, which has no case for the autosave. Its id is 0.
    if (selectSaveType == SelectSaveType::Autosave) {
        if (renames)
            LogWarning("The Autosave file cannot be renamed.");
        else
            SaveSystem::DeleteSave(0);
        return 0;
    }
    const std::optional<int> save = ChosenSave("Could not rename save - no variable found.");
    if (!save) return 0;
    const bool isByID = IsChosenByID();
    // Only a warning: the number is still used, as a slot in the whole list of saves.
    if (!isByID && !NamesList())
        LogWarning("No SavesList element referenced when trying to find save slot " + std::to_string(*save));
    SaveSystem& saves = KickStarter::saveSystem();
    if (!renames)
        saves.DeleteSave(*save, isByID ? *save : -1, isByID);
    else if (isByID)
        saves.RenameSaveByID(LabelFrom(customLabel), *save);
    else
        saves.RenameSave(LabelFrom(customLabel), *save);
    return 0;
}

}
