#pragma once
#include <memory>

#include "vekworks/menu/elements/MenuItems.h"

namespace Vek {

class ActionListAsset;
class Container;
class Document;
class ObjectiveInstance;

ENUMERATION(Vek_InventoryBoxType, Default, HotspotBased, CustomScript, DisplaySelected, DisplayLastSelected,
            Container, CollectedDocuments, Objectives)

/// Shows things in slots: what the player carries, all of it or what the menu's hotspot has an answer to; what is
/// selected; what lies in the open container; documents; tasks. Empty slots are seen where something can be put
/// into them, or where the hide style leaves them in place.
class MenuInventoryBox : public MenuItems {
public:
    OBJECT_CLASS(MenuInventoryBox)
    MenuInventoryBox() { maxSlots = 10; }

    FIELD(Vek_InventoryBoxType, inventoryBoxType, Vek_InventoryBoxType::Default);
    FIELD(bool, limitToCategory);
    FIELD(std::vector<int>, categoryIDs);
    FIELD(bool, updateHotspotLabelWhenHover);  // where names stand in the slots anyway
    FIELD(Engine::Ref<ActionListAsset>, actionListOnClick);

    /// Shows this one's contents instead of the open one's.
    Engine::Ref<Container> OverrideContainer;
    /// What one for custom scripts shows.
    std::vector<std::shared_ptr<InvInstance>> items;

    InvInstance* GetInstance(int slot) const override;
    /// Scrolls back to its start.
    void ResetOffset() { offset = 0; }
    /// Of what the player carries: it is used, selected, or combined with what is in hand.
    bool HandleDefaultClick(MouseState mouseState, int slot);
    /// Puts what is in hand into the container, or takes along what lies in the slot.
    bool ClickContainer(MouseState mouseState, int slot);

    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;
    void Shift(Vek_ShiftInventory shiftType, int amount) override;

protected:
    Face FaceOf(int slot) const override;
    std::string NameOf(int slot, int languageNumber) const override;
    Engine::Texture* PictureOf(int slot, const Face& face) const override;
    bool TakesItems() const override;

private:
    Container* ShownContainer() const;
    InvCollection* Collection() const;  // none where it shows something else
    bool Shows(const InvInstance& stack) const;
    bool IsFiltered() const;
    int Count() const;
    Document* DocumentIn(int slot) const;
    ObjectiveInstance* TaskIn(int slot) const;
    void UseStack(InvInstance& stack) const;

    std::vector<int> documentIDs;
    std::vector<std::shared_ptr<ObjectiveInstance>> tasks;
};

}
