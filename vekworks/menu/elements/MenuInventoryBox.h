#pragma once
#include <functional>
#include <memory>

#include "vekworks/menu/elements/KeptPlaces.h"
#include "vekworks/menu/elements/MenuItems.h"

namespace Vek {

class ActionListAsset;
class Container;

ENUMERATION(Vek_InventoryBoxType, Default, HotspotBased, CustomScript, DisplaySelected, DisplayLastSelected,
            Container, CollectedDocuments, Objectives)

/// Shows things in slots: the player's items, all or only those that the menu's hotspot has interactions for; the
/// selected item; the open container's items; documents; or objectives. Empty slots are visible if items can be
/// placed there, or if the hide style keeps them. Then things stay where they are when others leave, so that the player
/// doesn't take the wrong one.
class MenuInventoryBox : public MenuItems {
public:
    OBJECT_CLASS(MenuInventoryBox)
    MenuInventoryBox() { maxSlots = 10; }

    FIELD(Vek_InventoryBoxType, inventoryBoxType, Vek_InventoryBoxType::Default);
    FIELD(bool, limitToCategory);
    FIELD(std::vector<int>, categoryIDs);      // for limitToCategory
    FIELD(bool, updateHotspotLabelWhenHover);  // even if the slots already show names
    FIELD(Engine::Ref<ActionListAsset>, actionListOnClick);
    /// A click selects an item that doesn't fit with the selected one. Such items are only combined by dropping one on
    /// the other.
    FIELD(bool, selectUnfitting);

    /// Shows the contents of this container instead of the open one.
    Engine::Ref<Container> OverrideContainer;
    /// The items shown by type CustomScript.
    std::vector<std::shared_ptr<InvInstance>> items;

    InvInstance* GetInstance(int slot) const override;
    /// Scrolls back to the start.
    void ResetOffset() { offset = 0; }
    /// A click on an item or an empty slot. Like the next two, it returns false if nothing accepts it.
    bool ClickItem(Menu& menu, int slot, MouseState mouseState);
    /// A click on one of the player's items: uses it, selects it, or combines it with the selected item.
    bool HandleDefaultClick(MouseState mouseState, int slot);
    /// Puts the selected item into the container, or takes the item in the slot.
    bool ClickContainer(MouseState mouseState, int slot);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;

protected:
    int ScrollStep() const override;
    Face FaceOf(int slot) const override;
    std::string NameOf(int slot, int languageNumber) const override;
    Engine::Texture* PictureOf(int slot, const Face& face) const override;
    bool TakesItems() const override;

private:
    Container* ShownContainer() const;
    InvCollection* Collection() const;  // null if it doesn't show a collection
    std::vector<InvInstance*> Stacks() const;
    bool Shows(const InvInstance& stack) const;
    bool IsFiltered() const;
    int Count() const { return int(entries.size() + Stacks().size()); }
    void UseStack(InvInstance& stack) const;
    bool ClickForHotspot(Menu& menu, int slot, MouseState mouseState) const;
    bool CanHaveGaps() const;
    void KeepPlaces();
    void CloseGaps();

    KeptPlaces places;

    /// A document or an objective.
    struct Entry {
        const void* thing;
        std::function<std::string(int language)> name;
        Engine::Ref<Engine::Texture> picture;
        std::function<void()> choose;
    };
    void ListDocuments();
    void ListObjectives();
    const Entry* EntryIn(int slot) const;
    std::vector<Entry> entries;
};

}
