#pragma once
#include <memory>

#include "engine/scene/Component.h"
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

/// A thing in a scene that holds items, whether it is shown or not. The state handler knows it for as long as it
/// exists.
class Container : public Engine::Component, public ITranslatable {
public:
    COMPONENT(Container)

    FIELD(std::vector<ContainerItem>, items);
    FIELD(bool, limitToCategory);
    FIELD(std::vector<int>, categoryIDs);
    FIELD(int, maxSlots);     // 0 for any number
    FIELD(bool, swapIfFull);  // a stack that is dropped on another one changes places with it
    FIELD(std::string, label);
    FIELD(int, labelLineID, -1);

    Vek::InvCollection* InvCollection() const { return &Contents(); }
    /// The container's limits hold for it from then on.
    void setInvCollection(std::shared_ptr<Vek::InvCollection> value);

    /// So many new units, as far as they fit.
    InvInstance* Add(int _id, int amount);
    InvInstance* Add(InvInstance* addInstance) { return Contents().Add(addInstance); }
    /// An amount of 0 or less stands for all.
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

    /// Opens it: the menus for containers show what is in it.
    void Interact();

    void onCreated() override { Contents(); }
    void onStart() override { Register(); }  // there may have been no state handler yet

    std::string GetTranslatableString(int /*index*/) const override { return label; }
    int GetTranslationID(int /*index*/) const override { return labelLineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Container; }

private:
    /// What it holds is there from the first question on: a chest can be hidden until somebody finds it.
    Vek::InvCollection& Contents() const;
    void Register() const;

    mutable std::shared_ptr<Vek::InvCollection> invCollection;
};

}
