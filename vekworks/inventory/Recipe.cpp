#include "vekworks/inventory/Recipe.h"

#include <algorithm>

#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/managers/InventoryManager.h"

namespace Vek {

InvItem* Ingredient::InvItem() const {
    InventoryManager* manager = KickStarter::inventoryManager();
    return manager ? manager->GetItem(itemID) : nullptr;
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

    int slots = int(collection.InvInstances().size());
    for (const Ingredient& one : ingredients) slots = std::max(slots, one.CraftingIndex() + 1);
    for (int slot = 0; slot < slots; ++slot) {
        const InvInstance* stack = collection.GetInstanceAtIndex(slot);
        const Ingredient* wanted = GetIngredientForIndex(slot);
        if (!stack && !wanted) continue;
        if (!stack || !wanted || stack->ItemID() != wanted->ItemID() || stack->Count() < wanted->Amount())
            return false;
    }
    return slots > 0;
}

bool Recipe::HasInvalidItems(const InvCollection& collection) const {
    return ingredients.empty() ||
           !std::ranges::all_of(collection.InvItems(), [&](const InvItem* item) { return RequiresItem(item); });
}

const Ingredient* Recipe::GetIngredientForIndex(int index) const {
    const auto found = std::ranges::find(ingredients, index, &Ingredient::CraftingIndex);
    return found == ingredients.end() ? nullptr : &*found;
}

bool Recipe::RequiresItem(const InvItem* item) const {
    return item && std::ranges::count(ingredients, item->id, &Ingredient::ItemID);
}

}
