/*
 * Gives a scene object a collection of items, built from its authored list on first access. The
 * item operations reach it through Contents(), so they work before onCreated(), too. The
 * collection itself enforces the slot and category limits, which are copied into it when it is
 * built or replaced. Interacting merely sets the player input's active container.
 */
#include "vekworks/inventory/Container.h"

#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/speech/RuntimeLanguages.h"

namespace Vek {

ContainerItem::ContainerItem(int _linkedID, const std::vector<ContainerItem>& otherItems) {
    std::vector<int> taken;
    for (const ContainerItem& other : otherItems) taken.push_back(other.id);
    linkedID = _linkedID;
    id = newID(taken);
}

InvItem* ContainerItem::InvItem() const {
    return InventoryManager::FindItem(linkedID);
}

Vek::InvCollection& Container::Contents() const {
    if (!invCollection) {
        invCollection = std::make_shared<Vek::InvCollection>(*this);
        // Registers only once the collection exists. GetSourceContainer() asks registered
        // containers for theirs, so registering first could start a second build inside the first.
        Register();
    }
    return *invCollection;
}

void Container::Register() const {
    KickStarter::stateHandler().Register(const_cast<Container*>(this));
}

void Container::setInvCollection(std::shared_ptr<Vek::InvCollection> value) {
    invCollection = std::move(value);
    Register();
    invCollection->setMaxSlots(maxSlots);
    // An empty list blocks nothing, so it lifts an earlier category limit.
    invCollection->setLimitToCategoryIDs(limitToCategory ? categoryIDs : std::vector<int>());
}

// Adds one temporary stack per stack size and returns the last stack that took items, or null for
// an unknown id. Items that don't fit are lost with their temporary stack.
InvInstance* Container::Add(int _id, int amount) {
    Vek::InvItem* item = InventoryManager::FindItem(_id);
    InvInstance* placed = nullptr;
    for (const int count : item ? item->StackSizes(amount) : std::vector<int>())
        if (InvInstance* here = Contents().AddAll(std::make_shared<InvInstance>(item, count).get(), count))
            placed = here;
    return placed;
}

InvInstance* Container::InsertAt(InvInstance* itemInstance, int index, int amountOverride) {
    if (!InvInstance::IsValid(itemInstance)) return nullptr;
    // The collection reads the amount from the stack, so it has to be set before inserting.
    itemInstance->setTransferCount(amountOverride);
    return Contents().Insert(itemInstance, index, OccupiedSlotBehaviour::ShiftItems);
}

std::string Container::GetLabel(int languageNumber) const {
    return RuntimeLanguages::Translated(label, labelLineID, languageNumber, Vek_TextType::Container);
}

void Container::Interact() {
    if (!object().isActive()) {
        VekDebug::LogWarning("Cannot open Container " + object().name() + " because its scene object is disabled.",
                             this);
    } else if (PlayerInput* input = KickStarter::playerInput()) {
        input->activeContainer = this;
    }
}

}
