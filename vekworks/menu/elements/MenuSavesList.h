#pragma once
#include "vekworks/menu/elements/CachedTranslation.h"
#include "vekworks/menu/elements/MenuSlots.h"

namespace Vek {

class ActionListAsset;
class SaveFile;

ENUMERATION(Vek_SaveListType, Save, Load, Import)

/// Saved games, to be loaded or saved over. On a canvas a slot's RawImage shows the picture taken with it.
class MenuSavesList : public MenuSlots {
public:
    OBJECT_CLASS(MenuSavesList)

    FIELD(Vek_SaveListType, saveListType, Vek_SaveListType::Save);
    FIELD(std::string, newSaveText, "New save");  // behind the saves, as long as there is room for one
    FIELD(int, newSaveTextLineID, -1);
    FIELD(std::string, overwriteText);  // asked in place of a save's name: the next tap there writes over it
    FIELD(int, overwriteTextLineID, -1);
    FIELD(std::string, emptySlotText);  // where there are fewer saves than slots; "" leaves those out
    FIELD(int, emptySlotTextLineID, -1);
    /// In place of its label, once that has been tried.
    FIELD(std::string, damagedSaveText, "This save can't be loaded");
    FIELD(int, damagedSaveTextLineID, -1);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnSave);  // once it has been saved, or loaded

    // Of another game, for Import
    FIELD(std::string, importProductName);
    FIELD(std::string, importSaveFilename);
    FIELD(int, checkImportBool, -1);  // a variable that must be true in them

    int MaxSlotsForOffset() const override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    const std::vector<SaveFile>& Files() const;
    const SaveFile* FileAt(int slot) const;  // none for a new or an empty one
    bool HasRoom() const;
    bool CanBeChosen(int slot) const;
    bool AsksFirst(int slot);
    void Await(bool on);
    void OnFinish();
    void OnFinishSaving(SaveFile* /*saveFile*/) { OnFinish(); }
    void OnFail(int saveID);
    void OnFailImporting() { Await(false); }

    CachedTranslation newSave, emptySlot, damagedSave, overwrite;
    int askedSlot = -1;  // with the offset; -1 for none
    double askedTime = 0;
    int damagedID = -1;
    bool isAwaited = false;  // until what was asked for is done
};

}
