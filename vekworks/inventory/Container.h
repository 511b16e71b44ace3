#pragma once
#include <memory>

#include "engine/scene/Component.h"
#include "vekworks/core/ITranslatable.h"
#include "vekworks/inventory/InvCollection.h"

namespace Vek {

/// An item that an author has put into a container.
class ContainerItem {
public:
    FIELD(int, linkedID);  // item id; -1 leaves a slot empty
    FIELD(int, count, 1);
    FIELD(int, id);

    ContainerItem() = default;
    ContainerItem(int _linkedID, const std::vector<ContainerItem>& otherItems);

    int ItemID() const { return linkedID; }
    int Count() const { return count; }
    Vek::InvItem* InvItem() const;
};

/// A scene object that holds items, even while it is inactive. The state handler keeps track of it as long as it
/// exists.
class Container : public Engine::Component, public ITranslatable {
public:
    COMPONENT(Container)

    FIELD(std::vector<ContainerItem>, items);
    FIELD(bool, limitToCategory);
    FIELD(std::vector<int>, categoryIDs);
    FIELD(int, maxSlots);     // 0 for no limit
    FIELD(bool, swapIfFull);  // dropping a stack onto another one swaps them
    FIELD(std::string, label);
    FIELD(int, labelLineID, -1);

    Vek::InvCollection* InvCollection() const { return &Contents(); }
    /// The container's limits then also apply to this collection.
    void setInvCollection(std::shared_ptr<Vek::InvCollection> value);

    /// Creates new items, up to the container's limits.
    InvInstance* Add(int _id, int amount);
    InvInstance* Add(InvInstance* addInstance) { return Contents().Add(addInstance); }
    /// Moves the whole stack if `amountOverride` is 0 or less.
    InvInstance* InsertAt(InvInstance* itemInstance, int index, int amountOverride = 0);
    void Remove(int itemID, int amount) { Contents().Delete(itemID, amount); }
    void Remove(InvInstance* invInstance) { Contents().Delete(invInstance); }
    void Remove(int itemID) { Contents().DeleteAllOfType(itemID); }
    void RemoveAll() { Contents().DeleteAll(); }

    int GetCount(int invID) const { return Contents().GetCount(invID, true); }
    int Count() const { return Contents().GetCount(true); }
    int FilledSlots() const { return Contents().GetCount(false); }
    bool IsFull() const { return maxSlots > 0 && FilledSlots() >= maxSlots; }
    std::string GetLabel(int languageNumber = 0) const;

    /// Opens the container in the menus for containers.
    void Interact();

    void onCreated() override { Contents(); }
    void onStart() override { Register(); }  // the state handler may not have existed before

    std::string GetTranslatableString(int /*index*/) const override { return label; }
    int GetTranslationID(int /*index*/) const override { return labelLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Container; }

private:
    /// Created when first needed, because an inactive container has contents, too.
    Vek::InvCollection& Contents() const;
    void Register() const;

    mutable std::shared_ptr<Vek::InvCollection> invCollection;
};

}
