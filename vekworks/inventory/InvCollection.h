#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "vekworks/inventory/InvVar.h"

namespace Vek {

class Container;
class InvInstance;
class InvItem;
class Recipe;
enum class InventoryEventType : int;

/// What happens if a stack is put into an occupied slot: the other stack moves up by one, swaps places with it,
/// stays, or is deleted.
ENUMERATION(OccupiedSlotBehaviour, ShiftItems, SwapItems, FailTransfer, Overwrite)

/// The stacks in an inventory, a container or the crafting grid. There can be empty slots if the settings allow
/// players to reorder items.
///
/// Adding moves items out of their old collection; whatever doesn't fit stays there. Returned pointers are valid
/// until the collection changes.
class InvCollection : public std::enable_shared_from_this<InvCollection> {
public:
    using Stacks = std::vector<std::shared_ptr<InvInstance>>;

    InvCollection() = default;
    /// With each item's starting count.
    explicit InvCollection(const std::vector<InvItem*>& invItems);
    InvCollection(const Stacks& _invInstances, bool allowEmptySlots);
    explicit InvCollection(const Container& container);

    static bool IsFilled(const std::shared_ptr<InvInstance>& slot);  // with a valid stack
    const Stacks& InvInstances() const { return invInstances; }
    std::vector<InvItem*> InvItems() const;  // one per stack
    int MaxSlots() const { return maxSlots; }
    void setMaxSlots(int value) { maxSlots = value; }  // 0 for no limit; what is already there stays
    const std::vector<int>& LimitToCategoryIDs() const { return limitToCategoryIDs; }
    void setLimitToCategoryIDs(std::vector<int> categoryIDs) { limitToCategoryIDs = std::move(categoryIDs); }

    bool CanReorder() const;
    bool IsPlayerInventory() const;
    Container* GetSourceContainer() const;
    bool ItemBlockedByCategory(const InvItem* invItem) const;

    // ---- Adding stacks. These return the stack that now contains the items, or null if they were refused.

    /// Uses the first slot that is empty or has a stack of the same item with room, otherwise a new one at the end, or
    /// where the player had it before crafting. Only moves what fits there.
    InvInstance* Add(InvInstance* addInstance);
    /// Uses the given slot. If the index is below 0, the first empty slot or a new one at the end.
    InvInstance* Insert(InvInstance* addInstance, int index, OccupiedSlotBehaviour occupiedSlotBehaviour);
    InvInstance* AddToEnd(InvInstance* addInstance) {
        return Insert(addInstance, -1, OccupiedSlotBehaviour::ShiftItems);
    }
    /// Repeats Add until that many items have been moved or nothing more fits.
    InvInstance* AddAll(InvInstance* addInstance, int amount);
    /// Fills up the stack in the first slot if it is of the same item, and puts the rest before it.
    InvInstance* InsertAllAtFront(InvInstance* addInstance);
    bool CanAccept(const InvInstance* invInstance, int slot, OccupiedSlotBehaviour occupiedSlotBehaviour) const;

    void Transfer(int invID, InvCollection* fromCollection);
    void Transfer(int invID, InvCollection* fromCollection, int amount);
    void TransferAll(InvCollection* fromCollection);

    // ---- Lookup

    bool Contains(int invID) const { return GetFirstInstance(invID); }
    bool Contains(const InvInstance* invInstance) const;
    int IndexOf(const InvInstance* invInstance) const;  // -1 if there is none
    InvInstance* GetInstanceAtIndex(int index) const;
    InvInstance* GetFirstInstance(int invID) const;
    InvInstance* GetFirstInstance(const std::string& invName) const;
    std::vector<InvInstance*> GetAllInstances(int invID) const;
    std::vector<InvInstance*> GetAllInstances(const std::string& invName) const;
    std::vector<InvInstance*> GetInstancesInCategory(int categoryID) const;

    /// Counts all items or, if the flag is false, stacks.
    int GetCount(int invID, bool includeMultipleInSameSlot = true) const;
    int GetCount(bool includeMultipleInSameSlot = true) const;
    int GetCountInCategory(int categoryID, bool includeMultipleInSameSlot = true) const;
    // Each stack counts once, regardless of its size.
    int GetTotalIntProperty(int propertyID) const;
    int GetTotalIntProperty(const std::string& propertyName) const;
    float GetTotalFloatProperty(int propertyID) const;
    float GetTotalFloatProperty(const std::string& propertyName) const;
    /// Not a sum: the value of the last stack that has this property.
    std::optional<InvVar> GetPropertyTotals(int propertyID) const;

    // ---- Removing. Amounts of 0 or less have no effect.

    void Delete(InvInstance* invInstance);
    void Delete(InvInstance* invInstance, int amount);
    void Delete(int itemID, int amount);
    void DeleteAtIndex(int index, int amount);
    void DeleteAllOfType(int itemID);
    void DeleteAll();
    void DeleteAllInCategory(int categoryID);
    void DeleteRecipeIngredients(const Recipe& recipe);
    /// Removes stacks without items. Their slots become empty, if empty slots are allowed.
    void Clean();

    // ---- Saving: the stacks' data, separated by "|"

    std::string GetSaveData() const;
    static std::shared_ptr<InvCollection> LoadData(const std::string& dataString);

private:
    InvInstance* Put(InvInstance& moving, size_t slot, OccupiedSlotBehaviour behaviour, bool tellsFirst);
    void Place(std::shared_ptr<InvInstance> stack, size_t slot);
    std::shared_ptr<InvInstance> Displace(size_t slot, InvInstance& moving, InvCollection* home,
                                          OccupiedSlotBehaviour behaviour);
    void Tidy(InvCollection* home);
    InvInstance* StillHere(InvInstance* stack, const std::shared_ptr<InvCollection>& alive) const;
    template <class Matches>
    std::vector<InvInstance*> AllThat(const Matches& matches) const;

    int maxSlots = 0;
    Stacks invInstances;  // null for an empty slot
    std::vector<int> limitToCategoryIDs;
};

}
