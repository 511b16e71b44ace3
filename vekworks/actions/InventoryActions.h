/*
 * Declares the actions that change, select, check and craft items, and one that copies an item's
 * property into a variable. Two kinds are mixed here: plain actions do their work in Run, while
 * the checks supply a CheckCondition on which the list branches. Several classes still carry a
 * flag from older data, which their Upgrade turns into the newer enumeration value. The logic
 * reads the newer field, so new code should set that one. Amounts count only together with a
 * setting that switches them on.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/variables/GVar.h"

// Actions on the items that players carry. In games with several players, each with their own inventory, some of
// these actions can refer to another player.
//
// `invNumber` is the item's old position in the editor's list. Only the id identifies an item.
namespace Vek {

class InvInstance;
class InvItem;
class RuntimeInventory;

// invAction decides how the fields are read: invID is the item to add or to remove, and for
// Replace the one that comes in. removeLast matters only for Remove, and addToFront only for Add.
class ActionInventorySet final : public Action {
public:
    ACTION(
        ActionInventorySet, Inventory, "Add or remove",
        "Adds or removes an item from the Player's inventory. Items are defined in the Inventory Manager. If the "
        "player can carry multiple amounts of the item, more options will show.")
    INNER_ENUMERATION(InvAction, Add, Remove, Replace)

    FIELD(InvAction, invAction, InvAction::Add);
    ITEM(invID, parameterID);
    FIELD(int, invNumber);
    // Not used when adding or removing.
    ITEM(invIDReplace, replaceParameterID);  // the item that the new one replaces
    FIELD(int, replaceInvNumber);
    FIELD(bool, setAmount);  // otherwise one is added, or all are removed
    // Read only if setAmount is set. Leaving it at a higher value has no effect otherwise.
    INPUT(int, amount, amountParameterID, 1);
    FIELD(bool, setPlayer);  // uses playerID instead of the active player, except when replacing
    FIELD(int, playerID);
    FIELD(bool, addToFront);
    // Overrides invID and the player settings. setAmount still decides between part of the stack
    // and the whole of it.
    FIELD(bool, removeLast);  // removes the item selected last

    // Setting an amount is implied, so amountToAdd counts at once. A playerID below 0 stands for
    // the active player.
    static std::shared_ptr<ActionInventorySet> CreateNew_Add(int itemID, bool addToFront = false,
                                                             int amountToAdd = 1, int playerID = -1);
    // Removes all by default. To remove just 2, pass false and 2, since the amount is ignored
    // while removeAllInstances is true.
    static std::shared_ptr<ActionInventorySet> CreateNew_Remove(int itemID, bool removeAllInstances = true,
                                                                int amountToRemove = 1, int playerID = -1);
    // Note the order: the new item comes first and the one it replaces second.
    static std::shared_ptr<ActionInventorySet> CreateNew_Replace(int itemIDToAdd, int itemIDToRemove,
                                                                 int amountToAdd = 1);

    float Run() override;

private:
    // Also -1 if the players share one inventory, even when setPlayer is set.
    int ChosenPlayer() const;  // -1 for the active player
    void Remove(RuntimeInventory& inventory);
    // Takes from the stack selected last, or removes it if it holds no more than amount.
    void RemoveLast(RuntimeInventory& inventory);
};

// Answers either whether an item is carried or how a number of items compares with intValue. A
// plain carrying check ignores intValue and intCondition unless doCount is set.
class ActionInventoryCheck final : public ActionCheck {
public:
    ACTION(ActionInventoryCheck, Inventory, "Check",
           "Queries whether or not the player is carrying an item. If the player can carry multiple amounts of the "
           "item, more options will show.")
    INNER_ENUMERATION(InvCheckType, CarryingSpecificItem, NumberOfItemsCarrying)
    INNER_ENUMERATION(PlayerToCheck, Active, Specific, Any)

    ITEM(invID, parameterID);
    FIELD(int, invNumber);
    FIELD(InvCheckType, invCheckType, InvCheckType::CarryingSpecificItem);
    // Narrows NumberOfItemsCarrying to categoryIDToCheck. It has no meaning for a specific item.
    FIELD(bool, checkNumberInCategory);
    FIELD(int, categoryIDToCheck);
    FIELD(bool, doCount);  // compare the number of items instead of checking for one
    INPUT(int, intValue, intValueParameterID, 1);
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    // Counts only if each player has an inventory of their own. Otherwise the shared one is
    // checked.
    FIELD(PlayerToCheck, playerToCheck, PlayerToCheck::Active);
    // Read only with PlayerToCheck::Specific.
    FIELD(int, playerID);
    FIELD(bool, setPlayer);  // older data: PlayerToCheck::Specific

    static std::shared_ptr<ActionInventoryCheck> CreateNew_CarryingSpecificItem(int itemID);
    static std::shared_ptr<ActionInventoryCheck> CreateNew_NumberOfItemsCarrying(int numItems,
                                                                                 IntCondition condition);

    void Upgrade() override;
    bool CheckCondition() override;

private:
    // The number that CheckCondition tests, for the item, category and player chosen by the
    // fields.
    int Count(const RuntimeInventory& inventory) const;
};

// carryCondition settles what happens if the item isn't carried: nothing, adding it, or selecting
// it without looking at the inventory. With an amount, a stack that is too small is treated as not
// enough, too.
class ActionInventorySelect final : public Action {
public:
    ACTION(ActionInventorySelect, Inventory, "Select",
           "Selects a chosen inventory item, as though the player clicked on it in the Inventory menu. Will "
           "optionally add the specified item to the inventory if it is not currently held.")
    INNER_ENUMERATION(InventorySelectType, SelectItem, DeselectActive)
    INNER_ENUMERATION(CarryCondition, OnlyIfCarrying, AddIfNotCarrying, IgnoreCurrentInventory)

    FIELD(InventorySelectType, selectType, InventorySelectType::SelectItem);
    FIELD(SelectItemMode, selectItemMode, SelectItemMode::Use);
    FIELD(CarryCondition, carryCondition, CarryCondition::OnlyIfCarrying);
    FIELD(bool, giveToPlayer);  // older data: AddIfNotCarrying
    // Has an effect only for items that can be carried in numbers.
    FIELD(bool, setAmount);
    INPUT(int, amount, amountParameterID, 1);
    ITEM(invID, parameterID);
    FIELD(int, invNumber);

    static std::shared_ptr<ActionInventorySelect> CreateNew_Select(
        int itemID, bool addIfNotCarrying = false, SelectItemMode selectItemMode = SelectItemMode::Use);
    // Needs no item, as it clears whatever is selected.
    static std::shared_ptr<ActionInventorySelect> CreateNew_DeselectActive();

    void Upgrade() override;
    float Run() override;

private:
    // count must already be capped at the item's maximum, as Run does, because a stack may be
    // raised to it.
    void SelectAmount(RuntimeInventory& inventory, int count);
    void SelectOne(RuntimeInventory& inventory);
};

// Tests the selection against an item or a category, or for being empty. invID and binID are each
// read by one method only.
class ActionInventoryCheckSelected final : public ActionCheck {
public:
    ACTION(ActionInventoryCheckSelected, Inventory, "Check selected",
           "Queries whether or not the chosen item, or no item, is currently selected.")
    INNER_ENUMERATION(SelectedCheckMethod, SpecificItem, InSpecificCategory, NoneSelected)

    ITEM(invID, parameterID);
    FIELD(int, binID);          // the category
    FIELD(bool, checkNothing);  // older data: NoneSelected
    // Without influence on NoneSelected, which looks at the current selection alone.
    FIELD(bool, includeLast);   // also matches the item selected last
    FIELD(SelectedCheckMethod, selectedCheckMethod, SelectedCheckMethod::SpecificItem);

    static std::shared_ptr<ActionInventoryCheckSelected> CreateNew_SpecificItem(int itemID,
                                                                                bool includeLast = false);
    static std::shared_ptr<ActionInventoryCheckSelected> CreateNew_InSpecificCategory(int categoryID,
                                                                                      bool includeLast = false);
    static std::shared_ptr<ActionInventoryCheckSelected> CreateNew_NoneSelected();

    // Must run before CheckCondition for older data, since checkNothing isn't read there.
    void Upgrade() override;
    bool CheckCondition() override;
};

// Works on the stacks carried at the moment it runs, so it has to run after the item was added.
// Without any it logs a warning and changes nothing.
class ActionInventoryInteraction final : public Action {
public:
    ACTION(ActionInventoryInteraction, Inventory, "Change interaction",
           "Enables or disables an Inventory interaction.  This will only affect items that are already present in "
           "the Player's inventory")
    INNER_ENUMERATION(InvInteractionType, Standard, Combine)

    ITEM(invID, parameterID);
    FIELD(int, invNumber);
    // Standard can be changed only if the game's inventory interactions aren't set to Single.
    FIELD(InvInteractionType, invInteractionType, InvInteractionType::Standard);
    FIELD(int, interactionID);
    FIELD(ChangeType, changeType, ChangeType::Enable);

    static std::shared_ptr<ActionInventoryInteraction> CreateNew_StandardInteraction(int itemID, int interactionID,
                                                                                     ChangeType changeType);
    static std::shared_ptr<ActionInventoryInteraction> CreateNew_CombineInteraction(int itemID, int interactionID,
                                                                                    ChangeType changeType);

    float Run() override;
};

// Either discards the ingredients laid out so far or asks the menus to create the recipe's result.
// The default is to clear.
class ActionInventoryCrafting final : public Action {
public:
    ACTION(
        ActionInventoryCrafting, Inventory, "Crafting",
        "Either clears the current arrangement of crafting ingredients, or evaluates them to create an appropriate "
        "result (if this is not done automatically by the recipe itself).")
    INNER_ENUMERATION(ActionCraftingMethod, ClearRecipe, CreateRecipe)

    FIELD(ActionCraftingMethod, craftingMethod, ActionCraftingMethod::ClearRecipe);
    FACTORY(CreateNew, craftingMethod)

    float Run() override;
};

// Source and target are set separately: the item and propertyID say what to read, and the VARIABLE
// fields say where it goes.
class ActionInvProperty final : public Action {
public:
    ACTION(ActionInvProperty, Inventory, "Property to Variable",
           "Sets the value of a Variable as an Inventory item property.")
    INNER_ENUMERATION(SetVarAsPropertyMethod, SpecificItem, SelectedItem)

    VARIABLE(varLocation, variableID, varParameterID, variables, variablesConstantID, runtimeVariable);
    // With SelectedItem, the item comes from the selection and not from invID.
    FIELD(SetVarAsPropertyMethod, setVarAsPropertyMethod, SetVarAsPropertyMethod::SpecificItem);
    FIELD(bool, useLiveValues);        // the carried item's current values, not the authored ones
    FIELD(bool, multiplyByItemCount);  // multiplies current numbers by how many are carried
    ITEM(invID, invParameterID);
    FIELD(int, propertyID);
    ActionInvProperty() { invParameterID = 0; }  // on purpose: a list's first parameter can supply the item

    // An item id below 0 stands for the selected item.
    static std::shared_ptr<ActionInvProperty> CreateNew_ToGlobalVariable(int variableID, int propertyID,
                                                                         int itemID = -1);
    static std::shared_ptr<ActionInvProperty> CreateNew_ToLocalVariable(int variableID, int propertyID,
                                                                        int itemID = -1);
    // A component variable needs the Variables object that holds it besides its ID, unlike the
    // global and local ones above.
    static std::shared_ptr<ActionInvProperty> CreateNew_ToComponentVariable(Variables* variables, int variableID,
                                                                            int propertyID, int itemID = -1);

    float Run() override;
};

}
