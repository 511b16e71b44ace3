/*
 * Builds, searches, empties and saves a row of item stacks in which null marks an empty slot.
 * Stacks mostly come in through AddToEnd(), so the rules for adding also hold for authored items.
 * Lookups skip slots without a valid stack. Deletions first reduce the stacks, then Clean()
 * empties the slots of those that are used up and closes the gaps unless the collection can be
 * reordered. Slot indexes and raw pointers from before a deletion may therefore be stale after it.
 */
#include "vekworks/inventory/InvCollection.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/text/Utf.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

using Stack = std::shared_ptr<InvInstance>;

namespace {

bool canBeReordered() {
    return KickStarter::settingsManager().canReorderItems;
}

}

// ---- Creation

InvCollection::InvCollection(const std::vector<InvItem*>& invItems) {
    for (InvItem* item : invItems)
        for (const int count : item->StackSizes(item->count))
            AddToEnd(std::make_shared<InvInstance>(item, count).get());
    Clean();
}

// Without empty slots, the stacks go through AddToEnd() and may merge. With them, each stack is
// copied to its own slot, so positions survive.
InvCollection::InvCollection(const Stacks& given, bool allowEmptySlots) {
    for (const Stack& stack : given) {
        if (!allowEmptySlots) {
            AddToEnd(stack.get());
        } else if (!IsFilled(stack)) {
            invInstances.emplace_back();
        } else {
            // Holds a share of the copy, because a listener may change the slots during the event.
            const Stack copy = invInstances.emplace_back(std::make_shared<InvInstance>(*stack));
            EventManager::Call_OnChangeInventory(this, copy.get(), InventoryEventType::Add, -1);
        }
    }
    // If the collection can't be reordered, this also removes the empty slots that the loop has
    // kept.
    Clean();
}

InvCollection::InvCollection(const Container& container) : maxSlots(container.maxSlots) {
    // Set before any item is added, so authored items of other categories are refused, too.
    if (container.limitToCategory) limitToCategoryIDs = container.categoryIDs;
    std::vector<size_t> emptySlots;
    for (const ContainerItem& authored : container.items) {
        if (InvItem* item = authored.InvItem()) {
            const std::vector<int> sizes = item->StackSizes(authored.Count());
            // A single stack is made from the authored entry itself, several from the item and
            // their sizes. No sizes, no stack.
            if (sizes.size() == 1) AddToEnd(std::make_shared<InvInstance>(authored).get());
            for (size_t i = 0; sizes.size() > 1 && i < sizes.size(); ++i)
                AddToEnd(std::make_shared<InvInstance>(item, sizes[i]).get());
        } else if (canBeReordered() && authored.ItemID() == -1) {
            // Only noted for now, because AddToEnd() would put the next item into an empty slot.
            // The position is the number of slots used so far.
            emptySlots.push_back(invInstances.size());
        }
    }
    Clean();
    // Goes from back to front, so that an insertion doesn't shift the positions still to come. For
    // the authored row A, empty, B, empty, C the positions are 1 and 2: A B C becomes A B _ C,
    // then A _ B _ C.
    for (auto slot = emptySlots.rbegin(); slot != emptySlots.rend(); ++slot)
        invInstances.emplace(invInstances.begin() + int(std::min(*slot, invInstances.size())));
    // Trims empty slots that were authored after the last item.
    Clean();
}

// ---- Properties

bool InvCollection::IsFilled(const Stack& slot) {
    return InvInstance::IsValid(slot.get());
}

// The crafting grid keeps its gaps whatever the setting is, as recipes can ask for specific slots.
bool InvCollection::CanReorder() const {
    return canBeReordered() || KickStarter::runtimeInventory().CraftingInvCollection() == this;
}

bool InvCollection::IsPlayerInventory() const {
    return KickStarter::runtimeInventory().PlayerInvCollection() == this;
}

// Searches the registered containers. Asking one for its collection creates it if it doesn't exist
// yet.
Container* InvCollection::GetSourceContainer() const {
    for (Container* container : KickStarter::stateHandler().containers)
        if (container->InvCollection() == this) return container;
    return nullptr;
}

// An empty list means no restriction, not that everything is blocked.
bool InvCollection::ItemBlockedByCategory(const InvItem* item) const {
    return !limitToCategoryIDs.empty() && !std::ranges::count(limitToCategoryIDs, item->binID);
}

// ---- Lookup

template <class Matches>
std::vector<InvInstance*> InvCollection::AllThat(const Matches& matches) const {
    std::vector<InvInstance*> found;
    for (const Stack& stack : invInstances)
        if (IsFilled(stack) && matches(*stack)) found.push_back(stack.get());
    return found;
}

std::vector<InvItem*> InvCollection::InvItems() const {
    std::vector<InvItem*> items;
    for (const Stack& stack : invInstances)
        if (IsFilled(stack)) items.push_back(stack->InvItem());
    return items;
}

// An invalid stack doesn't count, even if it still occupies a slot until the next Clean().
// IndexOf() does find it.
bool InvCollection::Contains(const InvInstance* stack) const {
    return IndexOf(stack) >= 0 && InvInstance::IsValid(stack);
}

int InvCollection::IndexOf(const InvInstance* stack) const {
    const auto found = std::ranges::find(invInstances, stack, &Stack::get);
    // Without the null test, a null pointer would match the first empty slot.
    return !stack || found == invInstances.end() ? -1 : int(found - invInstances.begin());
}

// Any index outside the row gives null, so callers can pass -1 or an unchecked index.
InvInstance* InvCollection::GetInstanceAtIndex(int index) const {
    const bool isSlot = index >= 0 && size_t(index) < invInstances.size();
    return isSlot && IsFilled(invInstances[size_t(index)]) ? invInstances[size_t(index)].get() : nullptr;
}

InvInstance* InvCollection::GetFirstInstance(int invID) const {
    for (const Stack& stack : invInstances)
        if (IsFilled(stack) && stack->ItemID() == invID) return stack.get();
    return nullptr;
}

InvInstance* InvCollection::GetFirstInstance(const std::string& invName) const {
    for (const Stack& stack : invInstances)
        if (IsFilled(stack) && stack->InvItem()->label == invName) return stack.get();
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

// A stack whose item can't be carried in multiples counts as 1, whatever its own count says.
int countOf(const std::vector<InvInstance*>& stacks, bool includeMultipleInSameSlot) {
    int count = 0;
    for (const InvInstance* stack : stacks)
        count += includeMultipleInSameSlot && stack->InvItem()->canCarryMultiple ? stack->Count() : 1;
    return count;
}

// Adds the chosen member of each stack's property and skips properties of another type. Stacks of
// 5 and 2 items with the value 3 give 6, not 21.
template <class T, class Key>
T sumOf(const InvCollection::Stacks& stacks, const Key& key, VariableType type, T InvVar::*value) {
    T sum = 0;
    for (const Stack& stack : stacks)
        if (const InvVar* property = InvCollection::IsFilled(stack) ? stack->GetProperty(key) : nullptr;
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
    // An unknown property gives no result, while a known one that no stack has gives a fresh
    // variable of its type.
    if (!definition) return std::nullopt;
    InvVar total(propertyID, definition->type);
    for (const Stack& stack : invInstances)
        if (const InvVar* own = IsFilled(stack) ? stack->GetProperty(propertyID) : nullptr)
            total.TransferValues(*own, false);
    return total;
}

// ---- Removing

void InvCollection::Delete(InvInstance* stack) {
    if (stack) Delete(stack, stack->Count());
}

void InvCollection::Delete(InvInstance* stack, int amount) {
    if (!Contains(stack)) return;
    // Keeps the collection alive until Tidy() is done, in case a listener replaces it while the
    // stack is being cleared.
    const auto alive = weak_from_this().lock();
    stack->Clear(amount);
    Tidy(nullptr);
}

void InvCollection::Delete(int itemID, int amount) {
    const auto alive = weak_from_this().lock();
    // Walks through a copy, because clearing a stack may raise events whose listeners change the
    // slots. The copy also keeps the stacks alive.
    for (const Stack& stack : Stacks(invInstances)) {
        if (amount <= 0) break;
        if (!IsFilled(stack) || stack->ItemID() != itemID) continue;
        // CanAccept() admits just one stack of such an item, so the first one found settles it,
        // whatever the amount.
        if (!stack->InvItem()->canCarryMultiple) {
            stack->Clear();
            break;
        }
        // Takes from the front until the amount is used up: 5 from stacks of 3 and 4 takes 3, then
        // 2, and leaves 2 in the second stack.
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
        if (IsFilled(stack) && stack->ItemID() == itemID) stack->Clear();
    Tidy(nullptr);
}

// These tell nobody. Without a count, a stack isn't in hand any more either.

void InvCollection::DeleteAll() {
    for (const Stack& stack : invInstances)
        if (stack) stack->setCount(0);
    Tidy(nullptr);
}

void InvCollection::DeleteAllInCategory(int categoryID) {
    for (const Stack& stack : invInstances)
        if (IsFilled(stack) && stack->InvItem()->binID == categoryID) stack->setCount(0);
    Clean();
}

void InvCollection::DeleteRecipeIngredients(const Recipe& recipe) {
    for (const Ingredient& ingredient : recipe.ingredients) {
        // With specific slots, counts are lowered in place and the cleaning waits until after the
        // loop, so the crafting indexes of later ingredients still point to the same slots.
        if (!recipe.useSpecificSlots)
            Delete(ingredient.ItemID(), ingredient.Amount());
        else if (InvInstance* stack = GetInstanceAtIndex(ingredient.CraftingIndex()))
            stack->setCount(stack->Count() - ingredient.Amount());
    }
    Tidy(nullptr);
}

// Turns A, used up, B, used up into A _ B if the collection can be reordered, otherwise into A B.
// Empty slots at the end go in both cases, so the row's size is the index of its last stack plus
// 1.
void InvCollection::Clean() {
    for (Stack& stack : invInstances)
        if (!IsFilled(stack)) stack = nullptr;
    if (!CanReorder()) std::erase(invInstances, nullptr);
    while (!invInstances.empty() && !invInstances.back()) invInstances.pop_back();
}

// ---- Saving

std::string InvCollection::GetSaveData() const {
    std::string text;
    for (const Stack& stack : invInstances) text += InvInstance::GetSaveData(stack.get());
    // Each entry ends with its own separator, and the last one isn't needed.
    if (!text.empty()) text.pop_back();
    return text;
}

// Restores the stacks at their saved positions. Slot and category limits aren't part of the data,
// so the result has none until Container::setInvCollection() applies them.
std::shared_ptr<InvCollection> InvCollection::LoadData(const std::string& dataString) {
    Stacks stacks;
    for (const std::string_view entry : Engine::split(dataString, '|')) {
        auto fields = Engine::split(entry, ':');
        const auto itemID = Engine::numberOfText<int>(fields[0]);
        if (itemID == -1) stacks.emplace_back();
        // Also ends the turn of an empty slot, which was added above. Entries with an unreadable
        // or other negative id, or without a count, are skipped and leave no gap.
        if (!itemID || *itemID < 0 || fields.size() < 2) continue;
        fields.resize(6);  // older saves have fewer fields
        // An unreadable count becomes 0 instead of failing the whole load.
        const int count = Engine::numberOfText<int>(fields[1]).value_or(0);
        stacks.push_back(
            std::make_shared<InvInstance>(*itemID, count, fields[2], fields[3], fields[4],
                                          Engine::Utf::lowerCase(Engine::trimmed(fields[5])) == "true"));
    }
    return std::make_shared<InvCollection>(stacks, true);
}

}
