// Adding stacks to a collection, and moving them from one to another.
#include <algorithm>

#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Stack = std::shared_ptr<InvInstance>;

namespace {

// Just merging into an existing stack passes an amount, the one that TakeFrom() returned.
// Otherwise it stays -1.
void tell(InvCollection* collection, InvInstance* stack, InventoryEventType type, int amount = -1) {
    EventManager::Call_OnChangeInventory(collection, stack, type, amount);
}

// Reports the failure unless the stack is null or invalid. Returns null so that callers can refuse
// and return in one step.
InvInstance* refuse(InvInstance* stack) {
    if (InvInstance::IsValid(stack)) EventManager::Call_OnUseContainerFail(stack->GetSourceContainer(), stack);
    return nullptr;
}

}

// Checks the stack first, then whether a slot can be had. It changes nothing and raises no event
// itself, so Put() still has to cope with slots that change later.
bool InvCollection::CanAccept(const InvInstance* stack, int slot, OccupiedSlotBehaviour behaviour) const {
    if (!InvInstance::IsValid(stack)) return false;
    // A stack that is already here only changes its slot, so the limits below don't matter.
    if (Contains(stack)) return true;
    if (stack->IsLent()) return false;
    // Only one stack of an item that can't be carried in multiples may be in a collection.
    if (!stack->InvItem()->canCarryMultiple && Contains(stack->ItemID())) return false;
    if (ItemBlockedByCategory(stack->InvItem())) return false;
    if (IsPlayerInventory()) {
        Container* container = stack->GetSourceContainer();
        if (container && !KickStarter::runtimeInventory().CanTransferContainerItemsToInventory(container, stack))
            return false;
    }
    if (slot >= 0 && size_t(slot) < invInstances.size()) {
        const InvInstance* there = GetInstanceAtIndex(slot);
        // An empty slot, or a stack with room for the whole transfer, needs no new slot, so the
        // limit on slots isn't tested.
        if (!there || (there->HasRoomFor(*stack) && there->Capacity() >= stack->TransferCount())) return true;
    }
    if (maxSlots > 0 && slot >= maxSlots && CanReorder()) return false;  // that slot can never exist
    if (slot < 0 && !std::ranges::all_of(invInstances, IsFilled)) return true;
    // What is left would need a new slot, except that swapping and overwriting reuse the occupied
    // one. With 4 of 4 slots filled, ShiftItems is refused and SwapItems accepted.
    return maxSlots <= 0 || int(invInstances.size()) < maxSlots || behaviour == OccupiedSlotBehaviour::SwapItems ||
           behaviour == OccupiedSlotBehaviour::Overwrite;
}

// Event listeners may change or replace collections while items are being moved. So the code below keeps the
// collections alive and checks each slot again after raising an event.

/// Puts the stack into the slot, or inserts it there if a listener has filled the slot in the meantime.
void InvCollection::Place(Stack stack, size_t slot) {
    // An index past the end is cut down to the size, which appends the stack.
    if (slot < invInstances.size() && !IsFilled(invInstances[slot]))
        invInstances[slot] = std::move(stack);
    else
        invInstances.insert(invInstances.begin() + int(std::min(slot, invInstances.size())), std::move(stack));
}

// May remove slots in both collections, so indexes found earlier must not be used after it.
void InvCollection::Tidy(InvCollection* home) {
    if (home && home != this) home->Clean();
    Clean();
    PlayerMenus::ResetInventoryBoxes();
}

InvInstance* InvCollection::Add(InvInstance* moving) {
    if (!CanAccept(moving, -1, OccupiedSlotBehaviour::ShiftItems)) return refuse(moving);
    // The first suitable slot wins, whether it is empty or has a stack to fill up: in a row of
    // another item, an empty slot and the same item with room, index 1 is used. The stack itself
    // is left out, as it can't be merged into itself.
    const auto room = std::ranges::find_if(invInstances, [&](const Stack& there) {
        return !IsFilled(there) || (there.get() != moving && there->HasRoomFor(*moving));
    });
    if (room != invInstances.end())
        return Put(*moving, size_t(room - invInstances.begin()), OccupiedSlotBehaviour::ShiftItems, true);
    const int place = IsPlayerInventory() ? KickStarter::runtimeInventory().PlaceBeforeCrafting(*moving) : -1;
    return Insert(moving, place, OccupiedSlotBehaviour::ShiftItems);
}

InvInstance* InvCollection::Insert(InvInstance* moving, int index, OccupiedSlotBehaviour behaviour) {
    const InvInstance* displaced = GetInstanceAtIndex(index);
    const InvCollection* home = moving ? moving->GetSource() : nullptr;
    // A swap would send the displaced item to a player inventory that already contains one of its
    // kind, although it can't be carried in multiples. So the new stack is inserted before it
    // instead.
    if (behaviour == OccupiedSlotBehaviour::SwapItems && displaced && !displaced->InvItem()->canCarryMultiple &&
        home && home->IsPlayerInventory() && home->Contains(displaced->ItemID()))
        behaviour = OccupiedSlotBehaviour::ShiftItems;
    // Put() grows the row up to the index if the collection can be reordered, so a huge index has
    // to be stopped here. Otherwise an index past the end just appends.
    if (index >= InvItem::mostStacks && CanReorder()) {
        VekDebug::LogWarning("There is no slot " + std::to_string(index) + " to put an item in");
        return refuse(moving);
    }
    if (!CanAccept(moving, index, behaviour)) return refuse(moving);
    if (Contains(moving)) {
        // Nothing moves, but the stack is in the collection, so this counts as success and not as
        // a refusal.
        if (!CanReorder() || (maxSlots > 0 && index >= maxSlots)) return moving;
        behaviour = OccupiedSlotBehaviour::SwapItems;
    }
    if (index >= 0) return Put(*moving, size_t(index), behaviour, false);
    // The stack's own slot counts as free, so within its collection it moves forward to an earlier
    // gap but never back to a later one. If nothing is free, the index equals the size and a new
    // slot is added.
    const auto free = std::ranges::find_if(
        invInstances, [&](const Stack& stack) { return !IsFilled(stack) || stack.get() == moving; });
    return Put(*moving, size_t(free - invInstances.begin()), behaviour, false);
}

/// Into this slot, or to the stack that is there. `tellsFirst`: listeners still see the slot that it leaves.
InvInstance* InvCollection::Put(InvInstance& moving, size_t slot, OccupiedSlotBehaviour behaviour,
                                bool tellsFirst) {
    InvCollection* home = Contains(&moving) ? this : moving.GetSource();
    // Both collections and the moving stack must outlive the events below. The locks give null for
    // objects that no shared pointer owns, such as a collection still in its constructor.
    const auto alive = weak_from_this().lock(), homeAlive = home ? home->weak_from_this().lock() : nullptr;
    const Stack movingAlive = moving.weak_from_this().lock();
    Stack there = slot < invInstances.size() ? invInstances[slot] : nullptr;
    int added = -1;
    if (there.get() == &moving) return &moving;
    if (!IsFilled(there)) {
        if (slot >= invInstances.size()) {
            // Tested here as well, because listeners may have changed the row since CanAccept().
            if (maxSlots > 0 && int(invInstances.size()) >= maxSlots) return nullptr;
            // Fills the gap with empty slots: with 2 slots and index 5 the row grows to 5, and
            // Place() then appends the stack as the sixth. Without reordering it goes straight to
            // the end.
            if (CanReorder()) invInstances.resize(slot);
        }
        there = moving.CreateTransferInstance();
        Place(there, slot);
    } else if (there->HasRoomFor(moving)) {
        // Items that don't fit stay in the moving stack; AddAll() and InsertAllAtFront() try again
        // with them.
        added = there->TakeFrom(moving);
    } else {
        there = Displace(slot, moving, home, behaviour);
        if (!there) return refuse(&moving);
    }
    // Tidying first shows listeners the final slots, tidying last the ones before the cleanup.
    // `there` is a shared pointer and not an index, so it survives either order.
    if (!tellsFirst) Tidy(home);
    tell(this, there.get(), InventoryEventType::Add, added);
    if (tellsFirst) Tidy(home);
    return StillHere(there.get(), alive);
}

/// Null if the stack is gone, or if this collection has been replaced and is only kept alive by the caller.
InvInstance* InvCollection::StillHere(InvInstance* stack, const std::shared_ptr<InvCollection>& alive) const {
    // A use count of 1 means that only the caller's own share is left. Inside AddAll(), Put() sees
    // two shares even then, so AddAll() has to test again at its end. A collection without an
    // owner has a count of 0 and passes.
    return alive.use_count() != 1 && Contains(stack) ? stack : nullptr;
}

/// Returns the stack that is now in the slot, or null if the slot didn't change.
Stack InvCollection::Displace(size_t slot, InvInstance& moving, InvCollection* home,
                              OccupiedSlotBehaviour behaviour) {
    // Keeps the displaced stack alive after it has lost its slot, because the events and the
    // selection below still need it.
    const Stack displaced = invInstances[slot];
    Stack placed;
    switch (behaviour) {
        case OccupiedSlotBehaviour::ShiftItems:
            placed = moving.CreateTransferInstance();
            invInstances.insert(invInstances.begin() + int(std::min(slot, invInstances.size())), placed);
            break;
        case OccupiedSlotBehaviour::SwapItems: {
            // Only swaps whole stacks, and only if both collections allow it.
            if (!home || moving.IsPartialTransfer() || home->ItemBlockedByCategory(displaced->InvItem())) break;
            // Exchanges the pointers themselves, so both stacks keep their identity and count. The
            // moving stack must be in `home`, or its index would be -1.
            std::swap(invInstances[slot], home->invInstances[size_t(home->IndexOf(&moving))]);
            placed = invInstances[slot];
            tell(home, placed.get(), InventoryEventType::Remove);
            if (home != this) {
                // Between two collections, both lose a stack and both gain one. The fourth event,
                // adding the moving stack here, comes from Put().
                tell(this, displaced.get(), InventoryEventType::Remove);
                tell(home, displaced.get(), InventoryEventType::Add);
            }
            RuntimeInventory& inventory = KickStarter::runtimeInventory();
            // If the player was holding the moving stack, the displaced one is now in hand
            // instead.
            if (inventory.SelectedInstance() == &moving) inventory.SelectItem(displaced.get(), SelectItemMode::Use);
            break;
        }
        case OccupiedSlotBehaviour::FailTransfer:
            break;
        case OccupiedSlotBehaviour::Overwrite:
            tell(this, displaced.get(), InventoryEventType::Remove);
            // Listeners have been told before the count is lost. Setting it to 0 makes the slot
            // count as unfilled, so Place() replaces the stack instead of inserting next to it.
            displaced->setCount(0);
            placed = moving.CreateTransferInstance();
            Place(placed, slot);
            break;
    }
    return placed;
}

InvInstance* InvCollection::AddAll(InvInstance* moving, int amount) {
    const auto alive = weak_from_this().lock();
    const Stack movingAlive = moving ? moving->weak_from_this().lock() : nullptr;
    InvInstance* placed = nullptr;
    while (InvInstance::IsValid(moving) && amount > 0) {
        const int before = moving->Count();
        // Add() reads the wanted amount from the stack, so each round sets what is left. If 4 of
        // 10 items fit into the first stack, the next round asks for 6.
        moving->setTransferCount(amount);
        InvInstance* here = Add(moving);
        // Goes by the count and not by the returned pointer, which may be null although items were
        // moved. A round that moves nothing ends the loop.
        if (moving->Count() >= before) break;
        placed = here;
        amount -= before - moving->Count();
    }
    // Resets the amount, so that a later move of the same stack isn't limited by this one.
    if (moving) moving->setTransferCount(0);
    return StillHere(placed, alive);
}

InvInstance* InvCollection::InsertAllAtFront(InvInstance* moving) {
    const auto alive = weak_from_this().lock();
    InvInstance* placed = nullptr;
    // Repeats until the count stops changing. With 5 items and room for 2 in the first stack, the
    // first round fills it up and the second puts the other 3 before it, if another slot is
    // allowed.
    for (int before = 0; InvInstance::IsValid(moving) && moving->Count() != before;) {
        before = moving->Count();
        if (InvInstance* here = Insert(moving, 0, OccupiedSlotBehaviour::ShiftItems)) placed = here;
    }
    return StillHere(placed, alive);
}

void InvCollection::Transfer(int invID, InvCollection* from) {
    if (from) Transfer(invID, from, std::numeric_limits<int>::max());
}

void InvCollection::Transfer(int invID, InvCollection* from, int amount) {
    if (!from) return;
    // Uses a copy, because AddAll() tidies the source and may remove slots from it on the way.
    for (const Stack& stack : Stacks(from->invInstances)) {
        if (amount <= 0) return;
        if (!IsFilled(stack) || stack->ItemID() != invID) continue;
        const int before = stack->Count();
        AddAll(stack.get(), amount);
        // Subtracts what has really left the stack, so a refused stack doesn't use up any of the
        // amount.
        amount -= before - stack->Count();
    }
}

void InvCollection::TransferAll(InvCollection* from) {
    if (!from) return;
    // Stacks are moved one by one, so one that is refused stays behind and doesn't stop those
    // after it.
    for (const Stack& stack : Stacks(from->invInstances))
        if (IsFilled(stack)) AddAll(stack.get(), stack->Count());
}

}
