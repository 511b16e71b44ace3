#pragma once
#include <memory>

#include "vekworks/core/Registered.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/speech/ITranslatable.h"

namespace Vek {

/// What an author put into a container.
class ContainerItem {
public:
    FIELD(int, linkedID);  // the item's; -1 leaves a slot empty
    FIELD(int, count, 1);
    FIELD(int, id);

    ContainerItem() = default;
    ContainerItem(int _linkedID, const std::vector<ContainerItem>& otherItems);

    int ItemID() const { return linkedID; }
    int Count() const { return count; }
    Vek::InvItem* InvItem() const;
};

/// A thing in a scene that holds items.
class Container : public Registered<Container>, public ITranslatable {
public:
    COMPONENT(Container)

    FIELD(std::vector<ContainerItem>, items);
    FIELD(bool, limitToCategory);
    FIELD(std::vector<int>, categoryIDs);
    FIELD(int, maxSlots);     // 0 for any number
    FIELD(bool, swapIfFull);  // a stack that is dropped on another one changes places with it
    FIELD(std::string, label);
    FIELD(int, labelLineID, -1);

    Vek::InvCollection* InvCollection() const { return invCollection.get(); }
    /// The container's limits hold for it from then on.
    void setInvCollection(std::shared_ptr<Vek::InvCollection> value);

    /// So many new units, as far as they fit.
    InvInstance* Add(int _id, int amount);
    InvInstance* Add(InvInstance* addInstance) { return invCollection->Add(addInstance); }
    /// An amount of 0 or less stands for all.
    InvInstance* InsertAt(InvInstance* itemInstance, int index, int amountOverride = 0);
    void Remove(int itemID, int amount) { invCollection->Delete(itemID, amount); }
    void Remove(InvInstance* invInstance) { invCollection->Delete(invInstance); }
    void Remove(int itemID) { invCollection->DeleteAllOfType(itemID); }
    void RemoveAll() { invCollection->DeleteAll(); }

    int GetCount(int invID) const { return invCollection->GetCount(invID, true); }
    int Count() const { return invCollection->GetCount(true); }
    int FilledSlots() const { return invCollection->GetCount(false); }
    bool IsFull() const { return maxSlots > 0 && FilledSlots() >= maxSlots; }
    std::string GetLabel(int languageNumber = 0) const;

    /// Opens it: the menus for containers show what is in it.
    void Interact();

    void onCreated() override;
    void onStart() override { onEnabled(); }

    std::string GetTranslatableString(int /*index*/) const override { return label; }
    int GetTranslationID(int /*index*/) const override { return labelLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Container; }

private:
    void CreateDefaultInstances();

    std::shared_ptr<Vek::InvCollection> invCollection = std::make_shared<Vek::InvCollection>();
};

}
