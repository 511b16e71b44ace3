#pragma once
#include <optional>

#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/save/SelectiveLoad.h"

// Actions on saved games and player profiles.
namespace Vek {

class SaveFile;

ENUMERATION(SaveHandling, LoadGame, ContinueFromLastSave, OverwriteExistingSave, SaveNewGame)
/// A slot is a position in the list of saves; an id belongs to the save itself.
ENUMERATION(SelectSaveType, Autosave, SetSlotIndex, SlotIndexFromVariable, SetSaveID)
ENUMERATION(SaveCheck, NumberOfSaveGames, NumberOfProfiles, IsSavingPossible, IsSlotEmpty, DoesProfileExist,
            DoesProfileNameExist, WouldLoseAutosave)
ENUMERATION(ManageSaveType, DeleteSave, RenameSave)
ENUMERATION(ManageProfileType, CreateProfile, DeleteProfile, RenameProfile, SwitchActiveProfile)
ENUMERATION(DeleteProfileType, ActiveProfile, SetSlotIndex, SlotIndexFromVariable, SetProfileID)

/// An action on one of the saved games.
class SaveAction : public Action {
public:
    FIELD(SelectSaveType, selectSaveType, SelectSaveType::Autosave);
    INPUT(int, saveIndex, saveIndexParameterID);  // the slot, or the id for SetSaveID
    FIELD(int, slotVarID);                        // variable that holds the slot
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);      // a saves list; slots count from the first one that it shows
    FIELD(int, varID);                    // older data: variable that holds the label
    FIELD(bool, preProcessTokens, true);  // replaces the label's tokens at once

protected:
    bool IsChosenByID() const { return selectSaveType == SelectSaveType::SetSaveID; }
    bool NamesList() const { return !menuName.empty() && !elementName.empty(); }
    /// The save's id if it is chosen by that, otherwise its slot. Empty, with this warning, if the variable is missing.
    std::optional<int> ChosenSave(const char* missingVariable) const;
    std::string LabelFrom(const std::string& text) const { return preProcessTokens ? ConvertTokens(text) : text; }
};

/// Loading ends the list, so whatever should follow belongs in the scene's cutscene for loading. A loaded game
/// doesn't resume the list that saved it, so put saving last in a list.
class ActionSaveHandle final : public SaveAction {
public:
    ACTION(ActionSaveHandle, Save, "Save or load", "Saves and loads save-game files")
    FIELD(SaveHandling, saveHandling, SaveHandling::LoadGame);  // a new save needs none to be chosen
    FIELD(bool, updateLabel);                                   // when overwriting: also replaces the label
    FIELD(bool, customLabel);  // uses customLabelText; an autosave always has the default label
    FIELD(std::string, customLabelText);
    FIELD(bool, doSelectiveLoad);  // loads only the parts that selectiveLoad names
    FIELD(SelectiveLoad, selectiveLoad);

    static std::shared_ptr<ActionSaveHandle> CreateNew_SaveNew(int labelGlobalStringVariableID = -1);
    static std::shared_ptr<ActionSaveHandle> CreateNew_SaveAutosave();
    static std::shared_ptr<ActionSaveHandle> CreateNew_SaveInSlot(const std::string& menuName,
                                                                  const std::string& savesListElementName,
                                                                  int slotIndex);
    static std::shared_ptr<ActionSaveHandle> CreateNew_LoadFromSlot(const std::string& menuName,
                                                                    const std::string& savesListElementName,
                                                                    int slotIndex);
    static std::shared_ptr<ActionSaveHandle> CreateNew_LoadAutosave();
    static std::shared_ptr<ActionSaveHandle> CreateNew_ContinueLast();

    int NumSockets() const override { return IsSaving() ? 1 : 0; }
    int GetNextOutputIndex() override { return IsSaving() ? Action::GetNextOutputIndex() : -1; }
    float Run() override;
    void Skip() override;

private:
    bool IsSaving() const {
        return saveHandling == SaveHandling::OverwriteExistingSave || saveHandling == SaveHandling::SaveNewGame;
    }
    bool IsDeferred() const;
    void MakeRequest();
    // Each returns false if no event will report the result.
    bool RequestSave();
    bool RequestLoad();
    void Listen(bool on);
    void OnComplete() { Listen(false); }
    void OnFinishSaving(SaveFile* /*saveFile*/) { OnComplete(); }
    void OnFail(int /*saveID*/) { OnComplete(); }

    bool isWait = false;  // the initial pause was taken; it happens only once
    enum class Request { ToMake, Awaited, Over } request = Request::ToMake;
};

class ActionSaveCheck final : public ActionCheck {
public:
    ACTION(ActionSaveCheck, Save, "Check",
           "Queries the number of save files or profiles created, or if saving is possible.")
    FIELD(SaveCheck, saveCheck, SaveCheck::NumberOfSaveGames);
    FIELD(bool, includeAutoSaves, true);     // for NumberOfSaveGames
    FIELD(bool, checkByElementIndex);        // intValue is a slot or a place in the profiles list, not an id
    FIELD(bool, checkByName);                // not used
    INPUT(int, intValue, checkParameterID);  // a number to compare with, or an id
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);  // a profiles list
    FIELD(int, profileVarID);         // variable that holds a profile's name

    static std::shared_ptr<ActionSaveCheck> CreateNew_NumberOfSaveGames(
        int numSaves, bool includeAutosave = true, IntCondition condition = IntCondition::EqualTo);
    static std::shared_ptr<ActionSaveCheck> CreateNew_NumberOfProfiles(
        int numProfiles, IntCondition condition = IntCondition::EqualTo);
    static std::shared_ptr<ActionSaveCheck> CreateNew_IsSlotEmpty(int saveSlotID);
    static std::shared_ptr<ActionSaveCheck> CreateNew_IsSavingPossible();
    static std::shared_ptr<ActionSaveCheck> CreateNew_DoesProfileExist(int profileID);
    static std::shared_ptr<ActionSaveCheck> DoesProfileNameExist(int globalVariableID);

    bool CheckCondition() override;

private:
    bool DoesProfileExist() const;
};

class ActionManageSaves final : public SaveAction {
public:
    ACTION(ActionManageSaves, Save, "Manage saves", "Renames and deletes save game files.")
    FIELD(ManageSaveType, manageSaveType, ManageSaveType::DeleteSave);
    FIELD(std::string, customLabel);  // the new name
    ActionManageSaves() { selectSaveType = SelectSaveType::SetSlotIndex; }

    static std::shared_ptr<ActionManageSaves> CreateNew_DeleteSave(const std::string& menuName,
                                                                   const std::string& savesListElementName,
                                                                   int slotIndex = -1);
    static std::shared_ptr<ActionManageSaves> CreateNew_RenameSave(const std::string& menuName,
                                                                   const std::string& savesListElementName,
                                                                   int labelGlobalStringVariableID,
                                                                   int slotIndex = -1);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
};

class ActionManageProfiles final : public Action {
public:
    ACTION(ActionManageProfiles, Save, "Manage profiles", "Creates, renames and deletes save game profiles.")
    FIELD(ManageProfileType, manageProfileType, ManageProfileType::CreateProfile);
    FIELD(DeleteProfileType, deleteProfileType, DeleteProfileType::ActiveProfile);  // not used when creating one
    INPUT(int, profileIndex, profileIndexParameterID);  // place in the profiles list, or the id for SetProfileID
    FIELD(int, varID);                                  // older data: variable that holds the label
    FIELD(int, slotVarID);                              // variable that holds the place
    FIELD(std::string, customLabel);
    FIELD(bool, useCustomLabel);  // when creating one; renaming always uses it
    FIELD(bool, preProcessTokens, true);
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);

    static std::shared_ptr<ActionManageProfiles> CreateNew_CreateProfile(int labelGlobalStringVariableID = -1);
    static std::shared_ptr<ActionManageProfiles> CreateNew_DeleteProfile(DeleteProfileType deleteProfileType,
                                                                         const std::string& menuName,
                                                                         const std::string& profilesListElementName,
                                                                         int indexOrID);
    static std::shared_ptr<ActionManageProfiles> CreateNew_RenameProfile(int labelGlobalStringVariableID,
                                                                         DeleteProfileType deleteProfileType,
                                                                         const std::string& menuName,
                                                                         const std::string& profilesListElementName,
                                                                         int indexOrID);
    static std::shared_ptr<ActionManageProfiles> CreateNew_SwitchActiveProfile(
        DeleteProfileType deleteProfileType, const std::string& menuName,
        const std::string& profilesListElementName, int indexOrID);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    // Delete, rename or switch to the chosen profile.
    void Change(const std::string& newLabel);
    void ChangeActive(const std::string& newLabel);
    void ChangeWithID(int ID, const std::string& newLabel);
};

}
