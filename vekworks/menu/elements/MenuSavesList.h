#pragma once
#include <map>

#include "vekworks/menu/elements/CachedTranslation.h"
#include "vekworks/menu/elements/MenuSlots.h"
#include "vekworks/save/SaveNames.h"

namespace Vek {

class ActionListAsset;
class SaveFile;

ENUMERATION(Vek_SaveListType, Save, Load, Import)

/// The list of saved games, for loading, overwriting or deleting them. On a canvas, a slot's RawImage shows the save's
/// screenshot, the Image of its child "Icon" one of the settings' savePictures, and that of "Find" below it the
/// savePicture of the latest find. If a slot has several labels, the second shows all but the first line, the third the
/// date at the end, and the fourth how much was found. The child "New" is active once the slot has been saved.
///
/// The child "Asked" is active while the slot asks for confirmation; its own label shows the question. The button "No"
/// below it, or a tap beside the slot, withdraws it. If there is a button "Yes", too, no other tap overwrites a save.
/// The button "Delete" asks whether to delete the save instead; "Yes" looks like it then.
///
/// Among the slots, an object "None" is active while there are no saves, and while there is room for a new save, one whose
/// name begins with "Free" for each unused slot. A button below it makes a new save, too.
class MenuSavesList : public MenuSlots {
public:
    OBJECT_CLASS(MenuSavesList)

    FIELD(Vek_SaveListType, saveListType, Vek_SaveListType::Save);
    FIELD(bool, onlyOverwritable, false);  // leaves out the game's own saves when saving
    FIELD(bool, newestFirst, false);  // after room for another one, and the autosave; then the starts of episodes
    FIELD(std::string, newSaveText, "New save");  // shown if there is room for another one
    FIELD(int, newSaveTextLineID, -1);
    /// Asks for confirmation, in place of the label unless the slot has room for both, before a save is overwritten or a game is loaded although the
    /// present one is only in the autosave. The next tap confirms it.
    FIELD(std::string, overwriteText);
    FIELD(int, overwriteTextLineID, -1);
    FIELD(std::string, confirmText);  // on the button "Yes"
    FIELD(int, confirmTextLineID, -1);
    FIELD(std::string, deleteText);  // the question before a save is deleted
    FIELD(int, deleteTextLineID, -1);
    FIELD(std::string, confirmDeleteText);  // on the button "Yes" below it
    FIELD(int, confirmDeleteTextLineID, -1);
    FIELD(std::string, emptySlotText);  // shown in unused slots; if "", those are hidden
    FIELD(int, emptySlotTextLineID, -1);
    /// Replaces the label of a save that failed to load.
    FIELD(std::string, damagedSaveText, "This save can't be loaded");
    FIELD(int, damagedSaveTextLineID, -1);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnSave);  // after successful saving or loading

    // For importing saves from another game
    FIELD(std::string, importProductName);
    FIELD(std::string, importSaveFilename);
    FIELD(int, checkImportBool, -1);  // only saves in which this variable is true

    int MaxSlotsForOffset() const override;
    void OnMenuTurnOn(Menu* menu) override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    struct ButtonLook {
        Engine::Ref<Engine::Sprite> sprite;
        Engine::Selectable::Sprites ofStates;
    };

    const std::vector<SaveFile>& Files() const;
    std::vector<const SaveFile*> Listed() const;
    std::string LabelOf(const SaveFile& file, int languageNumber);
    std::string Question(int languageNumber);
    const SaveFile* FileAt(int slot) const;  // null for a new save or an empty slot
    bool HasRoom() const;
    int NewSlot() const;
    bool CanBeChosen(int slot) const;
    bool WouldReplace(int slot) const;
    bool AsksFirst(int slot);
    bool HasYes(int slot) const;
    void ShowUnused();
    Engine::Sprite* FindIn(const SaveFile& file);
    void ShowWhatItDoes(Engine::Button& yes, const Engine::Button& bin);
    void ShowQuestion(const Engine::SceneObject& slotObject, const Engine::SceneObject& asked, const SaveFile& file,
                      int languageNumber);
    void AskToDelete(const Engine::SceneObject* slotObject);
    void Answer(const Engine::SceneObject* slotObject, bool yes);
    void Delete(int slot);
    void Await(bool on);
    void OnFinish();
    void OnFinishSaving(SaveFile* saveFile);
    void OnFail(int saveID);
    void OnFailImporting() { Await(false); }

    CachedTranslation newSave, emptySlot, damagedSave, overwrite, confirm, toDelete, confirmDelete;
    SaveNames names;
    ButtonLook confirmLook;                            // of "Yes", unless it deletes
    std::map<int, Engine::Ref<Engine::Sprite>> finds;  // by the id of the save
    int askedSlot = -1;                                // including the offset; -1 for none
    double tapTime = -1;                               // of the last tap that saved something or asked
    int damagedID = -1, savedID = -1;
    int focusID = -1;  // of the save that gets the focus as soon as it has a slot
    bool isConfirmed = false;
    bool isDeleting = false;    // what is asked
    bool isAskedByKey = false;  // so the question needs the focus
    bool isAwaited = false;     // waiting for saving, loading or importing to finish
};

}
