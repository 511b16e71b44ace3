#pragma once
#include <memory>
#include <set>

#include "vekworks/core/Enumerations.h"
#include "vekworks/inventory/InvItem.h"

namespace Vek {

class ActionListAsset;
class Container;
class ContainerItem;
class InvCollection;
class MatchingInvInteractionData;

/// A stack of one item, with its own property values. It belongs to at most one collection. Create it with
/// std::make_shared; to keep a pointer to it beyond the current call, use shared_from_this().
class InvInstance : public std::enable_shared_from_this<InvInstance> {
public:
    static constexpr const char* space = " ";

    InvInstance(int _itemID, int _count);
    InvInstance(const std::string& _itemName, int _count);
    InvInstance(Vek::InvItem* _invItem, int _count);
    explicit InvInstance(const ContainerItem& containerItem);
    InvInstance(int _itemID, int _count, std::string_view propertyData, std::string_view disabledInteractionData,
                std::string_view disabledCombineIndices, bool alreadyRead);
    /// The copy shares the properties and disabled interactions with the original.
    InvInstance(const InvInstance& invInstance);
    InvInstance& operator=(const InvInstance&) = delete;

    /// True if the stack has items, and the item exists. Any other stack counts as an empty slot.
    static bool IsValid(const InvInstance* invInstance) {
        return invInstance && invInstance->count > 0 && invInstance->itemID >= 0 && invInstance->invItem;
    }

    int ItemID() const { return itemID; }
    Vek::InvItem* InvItem() const { return invItem; }
    Vek::CursorIcon& CursorIcon() const { return own->cursorIcon; }
    bool CanBeAnimated() const;
    bool AlreadyRead() const { return alreadyRead; }  // the player has looked at it
    void setAlreadyRead(bool value) { alreadyRead = value; }

    // ---- Count

    int Count() const { return count; }
    void setCount(int value);
    int Capacity() const { return invItem ? invItem->maxCount - count : 0; }
    /// True if more of the same item fit into this stack.
    bool HasRoomFor(const InvInstance& other) const;

    /// How many items the next transfer moves: those picked out of the stack, otherwise all.
    int TransferCount() const { return transferCount > 0 ? transferCount : count; }
    void setTransferCount(int value);
    bool IsPartialTransfer() const { return TransferCount() != count; }
    int GetInventoryDisplayCount() const { return count - std::max(transferCount, 0); }  // without those picked out
    Vek::ItemStackingMode ItemStackingMode() const;
    bool CanStack() const { return ItemStackingMode() == Vek::ItemStackingMode::Stack && count != transferCount; }
    void AddStack();     // picks out one more
    void RemoveStack();  // one less

    /// Removes the items for the next transfer and returns them as a new stack without a collection.
    std::shared_ptr<InvInstance> CreateTransferInstance();
    /// Moves as many items as fit from the other stack. Returns how many.
    int TakeFrom(InvInstance& other);
    void Clear(int amount);
    void Clear() { Clear(count); }

    /// The collection it is in, or null.
    InvCollection* GetSource() const;
    Container* GetSourceContainer() const;
    /// True if a list has put it in the player's hand without their carrying it. Then it can be used, but not kept.
    bool IsLent() const { return IsSelected() && !GetSource(); }

    InvVar* GetProperty(int propertyID) const;
    InvVar* GetProperty(const std::string& propertyName) const;

    // ---- Selection

    void Select(Vek::SelectItemMode selectItemMode);
    void Deselect();
    Vek::SelectItemMode SelectItemMode() const { return selectItemMode; }
    void setSelectItemMode(Vek::SelectItemMode value);

    // ---- Interactions

    void Examine();
    void Use(bool selectIfUnhandled);  // runs the item's use list
    void Use(int iconID);              // runs its first interaction for this icon
    void Use(const InvInteraction& chosen);
    /// Uses this stack on the other one.
    void Combine(InvInstance* combineInstance, bool allowSelfCombining);
    /// The list that runs when they are combined, in whichever order the settings allow; null if none does.
    ActionListAsset* CombinationWith(const InvInstance& other) const;
    /// Whether something comes of combining them, other than words.
    bool FitsWith(const InvInstance& other) const;
    void RunDefaultInteraction();

    /// The enabled interactions, in the item's order.
    std::vector<InvInteraction*> Interactions() const;
    std::vector<InvCombineInteraction*> CombineInteractions() const;
    // `ID` is that of the interaction or, if the last flag is set, of its icon or of the other item.
    void SetInteractionState(int ID, bool state, bool useCursorID);
    void SetCombineInteractionState(int ID, bool state, bool useItemID);

    // Cycling through interactions: first the item's own, then combinations with other carried items.
    int LastInteractionIndex() const { return lastInteractionIndex; }
    void setLastInteractionIndex(int value) { lastInteractionIndex = value; }
    int GetFirstStandardIcon() const;  // -1 if there is none
    int GetNextInteraction(int i);
    int GetPreviousInteraction(int i);
    const MatchingInvInteractionData* GetMatchingInvInteractionData(bool rebuild);
    int GetActiveInvButtonID();  // id of the other item, or -1
    void RestoreInteraction();

    std::string GetFullLabel(int languageNumber = 0) const;
    /// The words before its own name: "Look at".
    std::string GetLabelPrefix(int languageNumber = 0, int cursorID = -1) const;
    /// The words before the name of something else, while this is selected: "Use key on".
    std::string GetHotspotPrefixLabel(int languageNumber, bool canGive = false) const;

    // ---- Saving: "12:1:2_951#3_1004##11_1:#:#:False|". The parts are the item, the count, the properties with their
    // ids, the disabled interactions, the disabled combinations, and whether the player has looked at it.

    static std::string GetSaveData(const InvInstance* invInstance);
    std::string GetPropertySaveData() const;
    void LoadPropertyData(std::string_view dataString);
    std::string GetDisabledInteractionData() const;
    void LoadDisabledInteractionData(std::string_view dataString);
    std::string GetDisabledCombineData() const;
    void LoadDisabledCombineData(std::string_view dataString);

private:
    /// Shared with the stacks that were split off from this one.
    struct Own {
        std::vector<InvVar> invVars;
        std::set<int> disabledInteractionIDs, disabledCombineIDs;
        Vek::CursorIcon cursorIcon;
    };

    void Begin(Vek::InvItem* item);
    bool IsSelected() const;
    void RaiseSelectEvent();
    void CombineAlike(InvInstance& other);
    int NumInteractions();

    int itemID;
    int count = 0;
    int transferCount = 0;  // 0 means all
    Engine::Ref<Vek::InvItem> invItem;
    std::shared_ptr<Own> own = std::make_shared<Own>();
    std::shared_ptr<MatchingInvInteractionData> matchingInvInteractionData;
    int lastInteractionIndex = 0;
    Vek::SelectItemMode selectItemMode = Vek::SelectItemMode::Use;
    bool alreadyRead = false;
};

}
