#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Vek {

class ActionListAsset;
class InvCollection;
class InvInstance;
class InvItem;

class Ingredient {
public:
    FIELD(int, itemID);
    FIELD(int, amount, 1);
    FIELD(int, slotNumber, 1);  // from 1

    int ItemID() const { return itemID; }
    int Amount() const;  // 1 if the item can't be stacked
    int CraftingIndex() const { return slotNumber - 1; }
    Vek::InvItem* InvItem() const;
};

ENUMERATION(OnCreateRecipe, JustMoveToInventory, SelectItem, RunActionList)

/// Items that create another item when combined in the crafting grid.
class Recipe {
public:
    FIELD(std::string, label);
    FIELD(int, id);
    FIELD(std::vector<Ingredient>, ingredients);
    FIELD(int, resultID);
    FIELD(bool, useSpecificSlots);
    FIELD(OnCreateRecipe, onCreateRecipe, OnCreateRecipe::JustMoveToInventory);
    FIELD(Engine::Ref<ActionListAsset>, invActionList);       // for RunActionList
    FIELD(Engine::Ref<ActionListAsset>, actionListOnCreate);  // always runs

    Recipe() = default;
    explicit Recipe(const std::vector<int>& idArray);

    bool CanBeCrafted(const InvCollection& invCollection) const;
    /// True if there is an item that isn't an ingredient, or if the recipe has no ingredients.
    bool HasInvalidItems(const InvCollection& invCollection) const;
    /// Whether all ingredients are there, whatever else is.
    bool HasIngredients(const InvCollection& invCollection) const;
    /// The stacks that the recipe has no use for where they lie.
    std::vector<InvInstance*> Surplus(const InvCollection& invCollection) const;
    /// Whether nothing would be left of this stack.
    bool UsesUp(const InvInstance& stack) const;
    const Ingredient* GetIngredientForIndex(int index) const;
    bool RequiresItem(const InvItem* invItem) const;

private:
    int AmountOf(int itemID) const;
};

}
