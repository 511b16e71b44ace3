#pragma once
#include "vekworks/core/CachedTranslation.h"
#include "vekworks/menu/elements/MenuSlots.h"

namespace Vek {

/// A list that asks before something in it is lost. On a canvas, the slot's child "Asked" is active meanwhile; its own
/// label shows the question. The button "No" below it, or a tap beside the slot, withdraws it. If there is a button
/// "Yes", too, no other tap confirms it. The button "Delete" asks whether to delete what is in the slot instead.
///
/// What it asks about is known by its id, never by its slot: the list can change at any time, even while a tap is handled.
class AskingSlots : public MenuSlots {
public:
    /// Replaces the slot's label unless it has room for both. The next tap confirms it.
    FIELD(std::string, overwriteText);
    FIELD(int, overwriteTextLineID, -1);
    FIELD(std::string, confirmText);  // on the button "Yes"
    FIELD(int, confirmTextLineID, -1);
    FIELD(std::string, deleteText);  // the question before it is deleted
    FIELD(int, deleteTextLineID, -1);
    FIELD(std::string, confirmDeleteText);  // on the button "Yes" below it
    FIELD(int, confirmDeleteTextLineID, -1);

    void OnMenuTurnOn(Menu* menu) override;
    bool Cancel() override;

protected:
    /// The id of what is in the slot at the moment, or -1.
    virtual int IDIn(int slot) const = 0;
    /// Whether choosing it replaces something that would be lost.
    virtual bool WouldReplace(int ID) const = 0;
    virtual bool CanDelete(int ID) const = 0;
    virtual void Delete(int ID) = 0;

    /// Call it for every tap, with the id of what is chosen. True if it asks now, or if the tap only withdraws a question.
    bool AsksFirst(int ID);
    bool IsAsking() const { return askedID >= 0; }
    bool IsAsking(int slot) const { return IsAsking() && IDIn(slot) == askedID; }
    /// Call it every frame before the slots are shown. A tap elsewhere withdraws the question, and so do keys.
    void WithdrawIfRefused();
    std::string Question(int languageNumber);
    /// Call it every frame for each slot in use. True if it shows the question beside the label.
    bool ShowQuestion(const Engine::SceneObject& slotObject, int slot, int languageNumber);

private:
    enum class Stage { AsksToReplace, AsksToDelete, Confirmed };
    void Ask(int ID, Stage question);
    int AskingSlot() const;  // -1 if none that is in sight asks
    void Withdraw();
    void Confirm();
    bool HasYes() const;
    void ShowButtons(const Engine::SceneObject& asked, int languageNumber);

    CachedTranslation overwrite, confirm, toDelete, confirmDelete;
    int askedID = -1;
    Stage stage = Stage::AsksToReplace;
    bool needsFocus = false;  // the question, as a key has asked it
};

}
