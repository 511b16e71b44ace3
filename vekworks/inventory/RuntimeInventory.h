#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/screen/TextStyle.h"

namespace Vek {

class MainData;
class Menu;
class MenuCrafting;
class MenuInventoryBox;

/// The active player's items, the selected item and the crafting grid. Other players' inventories are in their
/// saved records.
class RuntimeInventory : public Engine::Component {
public:
    COMPONENT(RuntimeInventory)

    InvCollection* PlayerInvCollection() const { return playerInvCollection.get(); }
    InvCollection* CraftingInvCollection() const { return craftingInvCollection.get(); }
    std::vector<InvItem*> localItems() const { return playerInvCollection->InvItems(); }

    // ---- Adding and removing. A player id below 0 means the active player.

    void Add(int itemID, int amount = 1, bool selectAfter = false, int playerID = -1, bool addToFront = false);
    /// Adds a separate stack at the end. With `addToFront`, it first fills up a stack of the item in the first slot.
    void Add(InvInstance* newInstance, bool selectAfter = false, int playerID = -1, bool addToFront = false);
    void AddToOtherPlayer(InvInstance* invInstance, int playerID, bool addToFront);
    /// Puts the new item into the slot of the old one. Does nothing if the new one is already carried.
    void Replace(int _addID, int _removeID, int addAmount = 1);
    void Remove(int _id) { playerInvCollection->DeleteAllOfType(_id); }
    void Remove(int _id, int amount) { playerInvCollection->Delete(_id, amount); }
    void Remove(const std::string& _name, int amount);  // removes all if the amount is 0 or less
    void Remove(InvInstance* invInstance) { playerInvCollection->Delete(invInstance); }
    void RemoveFromOtherPlayer(int itemID, int playerID) { RemoveFromOtherPlayer(itemID, 0, false, playerID); }
    void RemoveFromOtherPlayer(int itemID, int amount, int playerID) {
        RemoveFromOtherPlayer(itemID, amount, true, playerID);
    }
    void RemoveFromOtherPlayer(int invID, int amount, bool setAmount, int playerID);
    void RemoveAll() { playerInvCollection->DeleteAll(); }
    void AssignPlayerInventory(std::shared_ptr<InvCollection> invCollection);

    // ---- Counting and finding

    int GetCount(int _invID) const { return playerInvCollection->GetCount(_invID, true); }
    int GetCount(int _invID, int _playerID) const;
    int GetCountFromAllPlayers(int _invID) const;
    int GetNumberOfItemsCarried(bool includeMultipleInSameSlot = false) const {
        return playerInvCollection->GetCount(includeMultipleInSameSlot);
    }
    int GetNumberOfItemsCarried(int _playerID, bool includeMultipleInSameSlot) const;
    int GetNumberOfItemsCarriedByAllPlayers(bool includeMultipleInSameSlot = false) const;
    int GetNumberOfItemsCarriedInCategory(int categoryID, bool includeMultipleInSameSlot = false) const {
        return playerInvCollection->GetCountInCategory(categoryID, includeMultipleInSameSlot);
    }
    int GetNumberOfItemsCarriedInCategory(int categoryID, int _playerID, bool includeMultipleInSameSlot) const;
    int GetNumberOfItemsCarriedInCategoryByAllPlayers(int categoryID, bool includeMultipleInSameSlot = false) const;

    InvInstance* GetInstance(int _id) const { return playerInvCollection->GetFirstInstance(_id); }
    InvInstance* GetInstance(const std::string& _name) const {
        return playerInvCollection->GetFirstInstance(_name);
    }
    std::vector<InvInstance*> GetInstances(int _id) const { return playerInvCollection->GetAllInstances(_id); }
    std::vector<InvInstance*> GetInstances(const std::string& _name) const {
        return playerInvCollection->GetAllInstances(_name);
    }
    InvItem* GetItem(int _id) const;
    InvItem* GetItem(const std::string& _name) const;
    bool IsCarryingItem(int itemID) const { return playerInvCollection->Contains(itemID); }
    bool IsCarryingItem(const InvItem* invItem) const;
    bool IsCarryingItem(const InvInstance* invInstance) const { return playerInvCollection->Contains(invInstance); }

    // ---- Selection

    InvInstance* SelectedInstance() const { return selectedInstance.get(); }
    InvItem* SelectedItem() const;
    /// Remembered after the item is deselected.
    InvInstance* LastSelectedInstance() const { return lastSelectedInstance.get(); }
    InvItem* LastSelectedItem() const;
    /// Selecting the selected stack again selects one more of it, or deselects it.
    void SelectItem(InvInstance* invInstance, SelectItemMode _mode = SelectItemMode::Use);
    /// With `ignoreInventory`, the player doesn't need to carry the item.
    void SelectItemByID(int _id, SelectItemMode _mode = SelectItemMode::Use, bool ignoreInventory = false);
    void SetNull();  // deselects the item
    void ReselectLastItem();

    // ---- Pointer

    InvInstance* HoverInstance() const { return hoverInstance.get(); }
    InvItem* hoverItem() const;
    InvInstance* LastClickedInstance() const { return lastClickedInstance.get(); }
    void setLastClickedInstance(InvInstance* value);
    InvItem* LastClickedItem() const;
    bool ShowHoverLabel() const { return showHoverLabel; }
    void ShowInteractions(InvInstance* invInstance);
    void SetHoverItem(InvInstance* invInstance, const MenuInventoryBox* menuInventoryBox);
    void SetHoverItem(InvInstance* invInstance, const MenuCrafting* menuCrafting);
    void ClearHoverItem() { hoverInstance = nullptr; }
    bool ProcessInventoryBoxClick(Menu* menu, MenuInventoryBox* inventoryBox, int _slot, MouseState mouseState);
    /// Called before a stack moves from a container to the player. False refuses it.
    virtual bool CanTransferContainerItemsToInventory(Container* container, const InvInstance* invInstance);

    // ---- Highlight

    InvInstance* HighlightInstance() const { return highlightInstance.get(); }
    void HighlightItem(int _id, HighlightType _type) { HighlightItem(GetInstance(_id), _type); }
    void HighlightItem(InvInstance* invInstance, HighlightType _type);
    void HighlightItemOnInstant(int _id);
    void HighlightItemOffInstant();

    // Immediate-mode drawing, in pixels from the upper left.
    void DrawHighlighted(Engine::Rect _rect);
    virtual void DrawSelectedInventoryCount();
    virtual std::string GetInventoryCountText();

    // ---- Crafting. The ingredients are only used up if there is room for the result.

    Recipe* CalculateRecipe() const;
    std::shared_ptr<InvInstance> PerformCrafting(const Recipe& recipe, bool selectAfter);
    /// Null if the collection refuses the result. Without a collection, that is only returned. It is an empty stack if an
    /// event listener has already used it up.
    std::shared_ptr<InvInstance> PerformCrafting(const Recipe& recipe, InvCollection* invCollection);
    void RemoveRecipes();
    /// Call it before anything is put into the empty grid: what comes back unused returns to where it was.
    void RememberOrder();
    /// The slot to which a stack from the grid returns; -1 for the end.
    int PlaceBeforeCrafting(const InvInstance& stack) const;

    // ---- Start and saves

    void OnInitPersistentEngine();
    void AssignStartingItems();
    std::shared_ptr<InvCollection> GetItemsOnStart(int playerID = -1) const;  // below 0: the default player's
    MainData& SaveMainData(MainData& mainData) const;
    void LoadMainData(const MainData& mainData);
    /// Removes invalid stacks from the end of the list.
    static InvCollection::Stacks RemoveEmptySlots(InvCollection::Stacks itemsList);

    void onEnabled() override;

private:
    static std::shared_ptr<InvInstance> Kept(InvInstance* stack);
    void OnInitialiseScene();
    void OnInventoryInteract(InvItem* invItem, int iconID);
    void OnInventoryCombine(InvItem* invItem, InvItem* invItem2);
    void OnUpdatePlayableScreenArea();
    void PutBack();
    void AdvancePulse();

    std::shared_ptr<InvCollection> playerInvCollection = std::make_shared<InvCollection>();
    std::shared_ptr<InvCollection> craftingInvCollection = std::make_shared<InvCollection>();
    std::vector<int> orderBeforeCrafting;  // of the player's items; empty once something was crafted
    std::shared_ptr<InvInstance> selectedInstance, lastSelectedInstance, hoverInstance, highlightInstance,
        lastClickedInstance;
    bool showHoverLabel = true;

    TextStyle countStyle;
    TextEffects countTextEffects = TextEffects::None;
    HighlightState highlightState = HighlightState::None;  // None also when the icon is fully visible
    float pulse = 0;                                       // opacity
    int pulseDirection = 0;
};

}
