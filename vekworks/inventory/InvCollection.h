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

/// What becomes of another item in the slot that a stack is put into: it moves on by one, changes places with the
/// stack, keeps its place, or goes.
ENUMERATION(OccupiedSlotBehaviour, ShiftItems, SwapItems, FailTransfer, Overwrite)

/// Stacks in their slots: what the player carries, what lies in a container or in the crafting grid. Some slots can
/// be empty where the settings let players reorder items.
///
/// Units only ever move: what one collection takes leaves the other, what does not fit stays where it is. A stack
/// that is returned can be relied on until the collection changes again.
class InvCollection : public std::enable_shared_from_this<InvCollection> {
public:
    using Stacks = std::vector<std::shared_ptr<InvInstance>>;

    InvCollection() = default;
    /// As many of each item as it has at the start.
    explicit InvCollection(const std::vector<InvItem*>& invItems);
    InvCollection(const Stacks& _invInstances, bool allowEmptySlots);
    explicit InvCollection(const Container& container);

    const Stacks& InvInstances() const { return invInstances; }
    std::vector<InvItem*> InvItems() const;  // one for each stack
    int MaxSlots() const { return maxSlots; }
    void setMaxSlots(int value) { maxSlots = value; }  // 0 for any number
    const std::vector<int>& LimitToCategoryIDs() const { return limitToCategoryIDs; }
    void setLimitToCategoryIDs(std::vector<int> categoryIDs) { limitToCategoryIDs = std::move(categoryIDs); }

    bool CanReorder() const;
    bool IsPlayerInventory() const;
    Container* GetSourceContainer() const;
    bool ItemBlockedByCategory(const InvItem* invItem) const;

    // ---- Moving stacks here. Each gives the stack that has the units now, none if they were refused.

    /// Into the first slot that is empty or has room for some of the same item. Only what fits there moves.
    InvInstance* Add(InvInstance* addInstance);
    /// Into one slot; below 0 into the first empty one, else behind the last.
    InvInstance* Insert(InvInstance* addInstance, int index, OccupiedSlotBehaviour occupiedSlotBehaviour);
    InvInstance* AddToEnd(InvInstance* addInstance) {
        return Insert(addInstance, -1, OccupiedSlotBehaviour::ShiftItems);
    }
    /// The same again and again, until that many units are here or nothing more fits.
    InvInstance* AddAll(InvInstance* addInstance, int amount);
    InvInstance* InsertAllAtFront(InvInstance* addInstance);
    bool CanAccept(const InvInstance* invInstance, int slot, OccupiedSlotBehaviour occupiedSlotBehaviour) const;

    void Transfer(int invID, InvCollection* fromCollection);
    void Transfer(int invID, InvCollection* fromCollection, int amount);
    void TransferAll(InvCollection* fromCollection);

    // ---- Finding

    bool Contains(int invID) const { return GetFirstInstance(invID); }
    bool Contains(const InvInstance* invInstance) const;
    int IndexOf(const InvInstance* invInstance) const;  // -1 for none
    InvInstance* GetInstanceAtIndex(int index) const;
    InvInstance* GetFirstInstance(int invID) const;
    InvInstance* GetFirstInstance(const std::string& invName) const;
    std::vector<InvInstance*> GetAllInstances(int invID) const;
    std::vector<InvInstance*> GetAllInstances(const std::string& invName) const;
    std::vector<InvInstance*> GetInstancesInCategory(int categoryID) const;

    /// Stacks, or all units in them.
    int GetCount(int invID, bool includeMultipleInSameSlot = true) const;
    int GetCount(bool includeMultipleInSameSlot = true) const;
    int GetCountInCategory(int categoryID, bool includeMultipleInSameSlot = true) const;
    // Each stack's value counts once.
    int GetTotalIntProperty(int propertyID) const;
    int GetTotalIntProperty(const std::string& propertyName) const;
    float GetTotalFloatProperty(int propertyID) const;
    float GetTotalFloatProperty(const std::string& propertyName) const;
    /// What the last stack has.
    std::optional<InvVar> GetPropertyTotals(int propertyID) const;

    // ---- Taking away. Amounts of 0 or less take nothing.

    void Delete(InvInstance* invInstance);
    void Delete(InvInstance* invInstance, int amount);
    void Delete(int itemID, int amount);
    void DeleteAtIndex(int index, int amount);
    void DeleteAllOfType(int itemID);
    void DeleteAll();
    void DeleteAllInCategory(int categoryID);
    void DeleteRecipeIngredients(const Recipe& recipe);
    /// Slots without units become empty, or go where there are no empty slots.
    void Clean();

    // ---- Saves: the stacks' texts with "|" between them

    std::string GetSaveData() const;
    static std::shared_ptr<InvCollection> LoadData(const std::string& dataString);

private:
    void Place(std::shared_ptr<InvInstance> stack, size_t slot);
    bool SwapWith(InvInstance& moving, InvCollection* home, size_t slot);
    void Tidy(InvCollection* home);
    InvInstance* StillHere(InvInstance* stack, const std::shared_ptr<InvCollection>& alive) const;
    template <class Matches>
    std::vector<InvInstance*> AllThat(const Matches& matches) const;

    int maxSlots = 0;
    Stacks invInstances;  // none in an empty slot
    std::vector<int> limitToCategoryIDs;
};

}
