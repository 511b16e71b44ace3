/*
 * Decides whether the stacks in a collection make up a recipe. CanBeCrafted needs both that
 * HasIngredients finds enough of the ingredients and that Surplus finds nothing else. With
 * useSpecificSlots the ingredients are matched slot by slot; otherwise only the totals per item
 * count.
 */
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
    return HasIngredients(collection) && Surplus(collection).empty();
}

bool Recipe::HasIngredients(const InvCollection& collection) const {
    // Without the check for an empty collection, a recipe whose ingredients have no valid slot
    // would pass, as those are skipped below.
    if (ingredients.empty() || (useSpecificSlots && collection.InvInstances().empty())) return false;
    return std::ranges::all_of(ingredients, [&](const Ingredient& one) {
        // Ingredients of 2 and 3 of one stackable item need 5 in total, however they are spread
        // over stacks.
        if (!useSpecificSlots) return collection.GetCount(one.ItemID(), true) >= AmountOf(one.ItemID());
        const int slot = one.CraftingIndex();
        // A slot number below 1, or one already claimed by an earlier ingredient, sets no
        // condition.
        if (slot < 0 || GetIngredientForIndex(slot) != &one) return true;
        const InvInstance* stack = collection.GetInstanceAtIndex(slot);
        return stack && stack->ItemID() == one.ItemID() && stack->Count() >= one.Amount();
    });
}

/// An item can be written as several ingredients. Nobody can hold two of one that can't be stacked.
int Recipe::AmountOf(int itemID) const {
    const InvItem* item = InventoryManager::FindItem(itemID);
    int amount = 0;
    for (const Ingredient& one : ingredients)
        if (one.ItemID() == itemID) amount += one.Amount();
    return item && item->canCarryMultiple ? amount : std::min(amount, 1);
}

std::vector<InvInstance*> Recipe::Surplus(const InvCollection& collection) const {
    std::vector<InvInstance*> surplus;
    for (int slot = 0; slot < int(collection.InvInstances().size()); ++slot) {
        InvInstance* stack = collection.GetInstanceAtIndex(slot);
        // With specific slots, a stack in an ingredient's slot counts as needed; whether it is the
        // right item is for HasIngredients to tell.
        const bool isNeeded =
            useSpecificSlots ? GetIngredientForIndex(slot) != nullptr : stack && RequiresItem(stack->InvItem());
        if (stack && !isNeeded) surplus.push_back(stack);
    }
    return surplus;
}

bool Recipe::HasInvalidItems(const InvCollection& collection) const {
    return ingredients.empty() ||
           !std::ranges::all_of(collection.InvItems(), [&](const InvItem* item) { return RequiresItem(item); });
}

bool Recipe::UsesUp(const InvInstance& stack) const {
    const Ingredient* ingredient = firstWith(ingredients, stack.ItemID(), &Ingredient::ItemID);
    // Without specific slots, ingredients of 2 and 3 of a stackable item use up a stack of 5 but
    // not one of 6.
    return ingredient && stack.Count() <= (useSpecificSlots ? ingredient->Amount() : AmountOf(stack.ItemID()));
}

const Ingredient* Recipe::GetIngredientForIndex(int index) const {
    // The first match wins. It points into ingredients, so HasIngredients can compare addresses.
    return firstWith(ingredients, index, &Ingredient::CraftingIndex);
}

bool Recipe::RequiresItem(const InvItem* item) const {
    return item && std::ranges::count(ingredients, item->id, &Ingredient::ItemID);
}

}
