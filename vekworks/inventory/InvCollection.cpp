#include "vekworks/inventory/InvCollection.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/text/Utf.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Stack = std::shared_ptr<InvInstance>;

namespace {

bool isValid(const Stack& stack) {
    return InvInstance::IsValid(stack.get());
}

bool canBeReordered() {
    return KickStarter::settingsManager().canReorderItems;
}

void tell(InvCollection* collection, InvInstance* stack, InventoryEventType type, int amount = -1) {
    EventManager::Call_OnChangeInventory(collection, stack, type, amount);
}

InvInstance* refuse(InvInstance* stack) {
    if (InvInstance::IsValid(stack)) EventManager::Call_OnUseContainerFail(stack->GetSourceContainer(), stack);
    return nullptr;
}

}

// ---- Creation

InvCollection::InvCollection(const std::vector<InvItem*>& invItems) {
    for (InvItem* item : invItems)
        for (const int count : item->StackSizes(item->count))
            AddToEnd(std::make_shared<InvInstance>(item, count).get());
    Clean();
}

InvCollection::InvCollection(const Stacks& given, bool allowEmptySlots) {
    for (const Stack& stack : given) {
        if (!allowEmptySlots) {
            AddToEnd(stack.get());
        } else if (!isValid(stack)) {
            invInstances.emplace_back();
        } else {
            const Stack copy = invInstances.emplace_back(std::make_shared<InvInstance>(*stack));
            tell(this, copy.get(), InventoryEventType::Add);
        }
    }
    Clean();
}

InvCollection::InvCollection(const Container& container) : maxSlots(container.maxSlots) {
    if (container.limitToCategory) limitToCategoryIDs = container.categoryIDs;
    std::vector<size_t> emptySlots;
    for (const ContainerItem& authored : container.items) {
        if (InvItem* item = authored.InvItem()) {
            const std::vector<int> sizes = item->StackSizes(authored.Count());
            if (sizes.size() == 1) AddToEnd(std::make_shared<InvInstance>(authored).get());
            for (size_t i = 0; sizes.size() > 1 && i < sizes.size(); ++i)
                AddToEnd(std::make_shared<InvInstance>(item, sizes[i]).get());
        } else if (canBeReordered() && authored.ItemID() == -1) {
            emptySlots.push_back(invInstances.size());
        }
    }
    Clean();
    for (auto slot = emptySlots.rbegin(); slot != emptySlots.rend(); ++slot)
        invInstances.emplace(invInstances.begin() + int(std::min(*slot, invInstances.size())));
    Clean();
}

// ---- Properties

bool InvCollection::CanReorder() const {
    return canBeReordered() || KickStarter::runtimeInventory().CraftingInvCollection() == this;
}

bool InvCollection::IsPlayerInventory() const {
    return KickStarter::runtimeInventory().PlayerInvCollection() == this;
}

Container* InvCollection::GetSourceContainer() const {
    for (Container* container : KickStarter::stateHandler().containers)
        if (container->InvCollection() == this) return container;
    return nullptr;
}

bool InvCollection::ItemBlockedByCategory(const InvItem* item) const {
    return !limitToCategoryIDs.empty() && !std::ranges::count(limitToCategoryIDs, item->binID);
}

// ---- Adding stacks

bool InvCollection::CanAccept(const InvInstance* stack, int slot, OccupiedSlotBehaviour behaviour) const {
    if (!InvInstance::IsValid(stack)) return false;
    if (Contains(stack)) return true;
    if (!stack->InvItem()->canCarryMultiple && Contains(stack->ItemID())) return false;
    if (ItemBlockedByCategory(stack->InvItem())) return false;
    if (IsPlayerInventory()) {
        Container* container = stack->GetSourceContainer();
        if (container && !KickStarter::runtimeInventory().CanTransferContainerItemsToInventory(container, stack))
            return false;
    }
    if (slot >= 0 && size_t(slot) < invInstances.size()) {
        const InvInstance* there = GetInstanceAtIndex(slot);
        if (!there || (there->HasRoomFor(*stack) && there->Capacity() >= stack->TransferCount())) return true;
    }
    if (maxSlots > 0 && slot >= maxSlots && CanReorder()) return false;  // that slot can never exist
    if (slot < 0 && !std::ranges::all_of(invInstances, isValid)) return true;
    return maxSlots <= 0 || int(invInstances.size()) < maxSlots || behaviour == OccupiedSlotBehaviour::SwapItems ||
           behaviour == OccupiedSlotBehaviour::Overwrite;
}

// Event listeners may change or replace collections while items are being moved. So the code below keeps the
// collections alive and checks each slot again after raising an event.

/// Puts the stack into the slot, or inserts it there if a listener has filled the slot in the meantime.
void InvCollection::Place(Stack stack, size_t slot) {
    if (slot < invInstances.size() && !isValid(invInstances[slot]))
        invInstances[slot] = std::move(stack);
    else
        invInstances.insert(invInstances.begin() + int(std::min(slot, invInstances.size())), std::move(stack));
}

void InvCollection::Tidy(InvCollection* home) {
    if (home && home != this) home->Clean();
    Clean();
    PlayerMenus::ResetInventoryBoxes();
}

InvInstance* InvCollection::Add(InvInstance* moving) {
    if (!CanAccept(moving, -1, OccupiedSlotBehaviour::ShiftItems)) return refuse(moving);
    InvCollection* source = moving->GetSource();
    const auto alive = weak_from_this().lock(), sourceAlive = source ? source->weak_from_this().lock() : nullptr;
    const Stack movingAlive = moving->weak_from_this().lock();

    for (size_t i = 0; i < invInstances.size(); ++i) {
        Stack there = invInstances[i];
        int added = -1;
        if (!isValid(there)) {
            there = moving->CreateTransferInstance();
            Place(there, i);
        } else if (there.get() == moving || !there->HasRoomFor(*moving)) {
            continue;
        } else {
            added = there->TakeFrom(*moving);
        }
        tell(this, there.get(), InventoryEventType::Add, added);
        Tidy(source);
        if (InvInstance* here = StillHere(there.get(), alive)) return here;
        break;
    }
    return Insert(moving, -1, OccupiedSlotBehaviour::ShiftItems);
}

InvInstance* InvCollection::Insert(InvInstance* moving, int index, OccupiedSlotBehaviour behaviour) {
    const InvInstance* displaced = GetInstanceAtIndex(index);
    InvCollection* home = moving ? moving->GetSource() : nullptr;
    if (behaviour == OccupiedSlotBehaviour::SwapItems && displaced && !displaced->InvItem()->canCarryMultiple &&
        home && home->IsPlayerInventory() && home->Contains(displaced->ItemID()))
        behaviour = OccupiedSlotBehaviour::ShiftItems;
    if (index >= InvItem::mostStacks && CanReorder()) {
        VekDebug::LogWarning("There is no slot " + std::to_string(index) + " to put an item in");
        return refuse(moving);
    }
    if (!CanAccept(moving, index, behaviour)) return refuse(moving);
    if (Contains(moving)) {
        if (!CanReorder() || (maxSlots > 0 && index >= maxSlots)) return moving;
        behaviour = OccupiedSlotBehaviour::SwapItems;
        home = this;
    }
    const auto alive = weak_from_this().lock(), homeAlive = home ? home->weak_from_this().lock() : nullptr;
    const Stack movingAlive = moving->weak_from_this().lock();

    size_t slot = size_t(index);
    if (index < 0) {
        const auto free = std::ranges::find_if(
            invInstances, [&](const Stack& stack) { return !isValid(stack) || stack.get() == moving; });
        slot = size_t(free - invInstances.begin());
    }
    Stack there = slot < invInstances.size() ? invInstances[slot] : nullptr;
    int added = -1;
    if (there.get() == moving) return moving;
    if (isValid(there) && there->HasRoomFor(*moving)) {
        added = there->TakeFrom(*moving);
    } else if (isValid(there)) {
        there = Displace(slot, *moving, home, behaviour);
        if (!there) return refuse(moving);
    } else {
        if (slot >= invInstances.size()) {
            if (maxSlots > 0 && int(invInstances.size()) >= maxSlots) return nullptr;
            if (CanReorder()) invInstances.resize(slot);
        }
        there = moving->CreateTransferInstance();
        Place(there, slot);
    }
    Tidy(home);
    tell(this, there.get(), InventoryEventType::Add, added);
    return StillHere(there.get(), alive);
}

/// Null if the stack is gone, or if this collection has been replaced and is only kept alive by the caller.
InvInstance* InvCollection::StillHere(InvInstance* stack, const std::shared_ptr<InvCollection>& alive) const {
    return alive.use_count() != 1 && Contains(stack) ? stack : nullptr;
}

/// Returns the stack that is now in the slot, or null if the slot didn't change.
Stack InvCollection::Displace(size_t slot, InvInstance& moving, InvCollection* home,
                              OccupiedSlotBehaviour behaviour) {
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
            std::swap(invInstances[slot], home->invInstances[size_t(home->IndexOf(&moving))]);
            placed = invInstances[slot];
            tell(home, placed.get(), InventoryEventType::Remove);
            if (home != this) {
                tell(this, displaced.get(), InventoryEventType::Remove);
                tell(home, displaced.get(), InventoryEventType::Add);
            }
            RuntimeInventory& inventory = KickStarter::runtimeInventory();
            if (inventory.SelectedInstance() == &moving) inventory.SelectItem(displaced.get(), SelectItemMode::Use);
            break;
        }
        case OccupiedSlotBehaviour::FailTransfer:
            break;
        case OccupiedSlotBehaviour::Overwrite:
            tell(this, displaced.get(), InventoryEventType::Remove);
            if (slot < invInstances.size() && invInstances[slot] == displaced) invInstances[slot] = nullptr;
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
        moving->setTransferCount(amount);
        InvInstance* here = Add(moving);
        if (moving->Count() >= before) break;
        placed = here;
        amount -= before - moving->Count();
    }
    if (moving) moving->setTransferCount(0);
    return StillHere(placed, alive);
}

InvInstance* InvCollection::InsertAllAtFront(InvInstance* moving) {
    const auto alive = weak_from_this().lock();
    InvInstance* placed = nullptr;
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
    for (const Stack& stack : Stacks(from->invInstances)) {
        if (amount <= 0) return;
        if (!isValid(stack) || stack->ItemID() != invID) continue;
        const int before = stack->Count();
        AddAll(stack.get(), amount);
        amount -= before - stack->Count();
    }
}

void InvCollection::TransferAll(InvCollection* from) {
    if (!from) return;
    for (const Stack& stack : Stacks(from->invInstances))
        if (isValid(stack)) AddAll(stack.get(), stack->Count());
}

// ---- Lookup

template <class Matches>
std::vector<InvInstance*> InvCollection::AllThat(const Matches& matches) const {
    std::vector<InvInstance*> found;
    for (const Stack& stack : invInstances)
        if (isValid(stack) && matches(*stack)) found.push_back(stack.get());
    return found;
}

std::vector<InvItem*> InvCollection::InvItems() const {
    std::vector<InvItem*> items;
    for (const Stack& stack : invInstances)
        if (isValid(stack)) items.push_back(stack->InvItem());
    return items;
}

bool InvCollection::Contains(const InvInstance* stack) const {
    return IndexOf(stack) >= 0 && InvInstance::IsValid(stack);
}

int InvCollection::IndexOf(const InvInstance* stack) const {
    const auto found = std::ranges::find(invInstances, stack, &Stack::get);
    return !stack || found == invInstances.end() ? -1 : int(found - invInstances.begin());
}

InvInstance* InvCollection::GetInstanceAtIndex(int index) const {
    const bool isSlot = index >= 0 && size_t(index) < invInstances.size();
    return isSlot && isValid(invInstances[size_t(index)]) ? invInstances[size_t(index)].get() : nullptr;
}

InvInstance* InvCollection::GetFirstInstance(int invID) const {
    for (const Stack& stack : invInstances)
        if (isValid(stack) && stack->ItemID() == invID) return stack.get();
    return nullptr;
}

InvInstance* InvCollection::GetFirstInstance(const std::string& invName) const {
    for (const Stack& stack : invInstances)
        if (isValid(stack) && stack->InvItem()->label == invName) return stack.get();
    return nullptr;
}

std::vector<InvInstance*> InvCollection::GetAllInstances(int invID) const {
    return AllThat([&](const InvInstance& stack) { return stack.ItemID() == invID; });
}
std::vector<InvInstance*> InvCollection::GetAllInstances(const std::string& invName) const {
    return AllThat([&](const InvInstance& stack) { return stack.InvItem()->label == invName; });
}
std::vector<InvInstance*> InvCollection::GetInstancesInCategory(int categoryID) const {
    return AllThat([&](const InvInstance& stack) { return stack.InvItem()->binID == categoryID; });
}

namespace {

int countOf(const std::vector<InvInstance*>& stacks, bool includeMultipleInSameSlot) {
    int count = 0;
    for (const InvInstance* stack : stacks)
        count += includeMultipleInSameSlot && stack->InvItem()->canCarryMultiple ? stack->Count() : 1;
    return count;
}

template <class T, class Key>
T sumOf(const InvCollection::Stacks& stacks, const Key& key, VariableType type, T InvVar::*value) {
    T sum = 0;
    for (const Stack& stack : stacks)
        if (const InvVar* property = isValid(stack) ? stack->GetProperty(key) : nullptr;
            property && property->type == type)
            sum += property->*value;
    return sum;
}

}

int InvCollection::GetCount(int invID, bool includeMultipleInSameSlot) const {
    return countOf(GetAllInstances(invID), includeMultipleInSameSlot);
}
int InvCollection::GetCount(bool includeMultipleInSameSlot) const {
    return countOf(AllThat([](const InvInstance&) { return true; }), includeMultipleInSameSlot);
}
int InvCollection::GetCountInCategory(int categoryID, bool includeMultipleInSameSlot) const {
    return countOf(GetInstancesInCategory(categoryID), includeMultipleInSameSlot);
}

int InvCollection::GetTotalIntProperty(int propertyID) const {
    return sumOf<int>(invInstances, propertyID, VariableType::Integer, &InvVar::val);
}
int InvCollection::GetTotalIntProperty(const std::string& propertyName) const {
    return sumOf<int>(invInstances, propertyName, VariableType::Integer, &InvVar::val);
}
float InvCollection::GetTotalFloatProperty(int propertyID) const {
    return sumOf<float>(invInstances, propertyID, VariableType::Float, &InvVar::floatVal);
}
float InvCollection::GetTotalFloatProperty(const std::string& propertyName) const {
    return sumOf<float>(invInstances, propertyName, VariableType::Float, &InvVar::floatVal);
}

std::optional<InvVar> InvCollection::GetPropertyTotals(int propertyID) const {
    const InvVar* definition = KickStarter::inventoryManager().GetProperty(propertyID);
    if (!definition) return std::nullopt;
    InvVar total(propertyID, definition->type);
    for (const Stack& stack : invInstances)
        if (const InvVar* own = isValid(stack) ? stack->GetProperty(propertyID) : nullptr)
            total.TransferValues(*own, false);
    return total;
}

// ---- Removing

void InvCollection::Delete(InvInstance* stack) {
    if (stack) Delete(stack, stack->Count());
}

void InvCollection::Delete(InvInstance* stack, int amount) {
    if (!Contains(stack)) return;
    const auto alive = weak_from_this().lock();
    stack->Clear(amount);
    Tidy(nullptr);
}

void InvCollection::Delete(int itemID, int amount) {
    const auto alive = weak_from_this().lock();
    for (const Stack& stack : Stacks(invInstances)) {
        if (amount <= 0) break;
        if (!isValid(stack) || stack->ItemID() != itemID) continue;
        if (!stack->InvItem()->canCarryMultiple) {
            stack->Clear();
            break;
        }
        const int taken = std::min(amount, stack->Count());
        stack->Clear(taken);
        amount -= taken;
    }
    Tidy(nullptr);
}

void InvCollection::DeleteAtIndex(int index, int amount) {
    Delete(GetInstanceAtIndex(index), amount);
}

void InvCollection::DeleteAllOfType(int itemID) {
    const auto alive = weak_from_this().lock();
    for (const Stack& stack : Stacks(invInstances))
        if (isValid(stack) && stack->ItemID() == itemID) stack->Clear();
    Tidy(nullptr);
}

void InvCollection::DeleteAll() {
    invInstances.clear();
    Tidy(nullptr);
}

void InvCollection::DeleteAllInCategory(int categoryID) {
    for (Stack& stack : invInstances)
        if (isValid(stack) && stack->InvItem()->binID == categoryID) stack = nullptr;
    Clean();
}

void InvCollection::DeleteRecipeIngredients(const Recipe& recipe) {
    for (const Ingredient& ingredient : recipe.ingredients) {
        if (!recipe.useSpecificSlots)
            Delete(ingredient.ItemID(), ingredient.Amount());
        else if (InvInstance* stack = GetInstanceAtIndex(ingredient.CraftingIndex()))
            stack->setCount(stack->Count() - ingredient.Amount());
    }
    Tidy(nullptr);
}

void InvCollection::Clean() {
    for (Stack& stack : invInstances)
        if (!isValid(stack)) stack = nullptr;
    if (!CanReorder()) std::erase(invInstances, nullptr);
    if (maxSlots > 0 && int(invInstances.size()) > maxSlots) invInstances.resize(size_t(maxSlots));
    while (!invInstances.empty() && !invInstances.back()) invInstances.pop_back();
}

// ---- Saving

std::string InvCollection::GetSaveData() const {
    std::string text;
    for (const Stack& stack : invInstances) text += InvInstance::GetSaveData(stack.get());
    if (!text.empty()) text.pop_back();
    return text;
}

std::shared_ptr<InvCollection> InvCollection::LoadData(const std::string& dataString) {
    Stacks stacks;
    for (const std::string_view entry : Engine::split(dataString, '|')) {
        auto fields = Engine::split(entry, ':');
        const auto itemID = Engine::numberOfText<int>(fields[0]);
        if (itemID == -1) stacks.emplace_back();
        if (!itemID || *itemID < 0 || fields.size() < 2) continue;
        fields.resize(6);  // older saves have fewer fields
        const int count = Engine::numberOfText<int>(fields[1]).value_or(0);
        stacks.push_back(
            std::make_shared<InvInstance>(*itemID, count, fields[2], fields[3], fields[4],
                                          Engine::Utf::lowerCase(Engine::trimmed(fields[5])) == "true"));
    }
    return std::make_shared<InvCollection>(stacks, true);
}

}
