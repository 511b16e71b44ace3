#include "vekworks/inventory/Recipe.h"

#include <algorithm>

#include "vekworks/core/Ids.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/InventoryManager.h"

namespace Vek {

InvItem* Ingredient::InvItem() const {
    return InventoryManager::FindItem(itemID);
}

int Ingredient::Amount() const {
    const Vek::InvItem* item = InvItem();
    return item && item->canCarryMultiple ? amount : 1;
}

Recipe::Recipe(const std::vector<int>& idArray) {
    id = newID(idArray);
    label = "Recipe " + std::to_string(id + 1);
}

bool Recipe::CanBeCrafted(const InvCollection& collection) const {
    if (HasInvalidItems(collection)) return false;
    if (!useSpecificSlots)
        return std::ranges::all_of(ingredients, [&](const Ingredient& one) {
            return collection.GetCount(one.ItemID(), true) >= one.Amount();
        });

    const InvCollection::Stacks& stacks = collection.InvInstances();
    for (int slot = 0; slot < int(stacks.size()); ++slot)
        if (collection.GetInstanceAtIndex(slot) && !GetIngredientForIndex(slot)) return false;
    for (const Ingredient& one : ingredients) {
        const int slot = one.CraftingIndex();
        if (slot < 0 || GetIngredientForIndex(slot) != &one) continue;
        const InvInstance* stack = collection.GetInstanceAtIndex(slot);
        if (!stack || stack->ItemID() != one.ItemID() || stack->Count() < one.Amount()) return false;
    }
    return !stacks.empty();
}

bool Recipe::HasInvalidItems(const InvCollection& collection) const {
    return ingredients.empty() ||
           !std::ranges::all_of(collection.InvItems(), [&](const InvItem* item) { return RequiresItem(item); });
}

bool Recipe::UsesUp(const InvInstance& stack) const {
    const Ingredient* ingredient = firstWith(ingredients, stack.ItemID(), &Ingredient::ItemID);
    return ingredient && stack.Count() <= ingredient->Amount();
}

const Ingredient* Recipe::GetIngredientForIndex(int index) const {
    return firstWith(ingredients, index, &Ingredient::CraftingIndex);
}

bool Recipe::RequiresItem(const InvItem* item) const {
    return item && std::ranges::count(ingredients, item->id, &Ingredient::ItemID);
}

}
