#pragma once
#include "vekworks/actionlist/Action.h"

// Actions on the items found during an investigation.
namespace Vek {

class InvItem;

/// Does nothing if the player already has the item.
class ActionInventoryCheckAdd final : public Action {
public:
    ACTION(ActionInventoryCheckAdd, Inventory, "CheckAndAdd",
           "Gives the player an item that they don't have yet, starts its quest, and shows the item as its "
           "properties say.")
    ITEM(invID, parameterID);
    FIELD(int, invNumber);  // has no effect, like the next one
    FIELD(std::string, search);

    /// It always adds one item, to the current player; the last two arguments have no effect.
    static std::shared_ptr<ActionInventoryCheckAdd> CreateNew_Add(int itemID, int amountToAdd = 1,
                                                                  int playerID = -1);

    float Run() override;
    bool IsOnlyWaiting() const override { return isRunning; }

private:
    static void BeginQuest(int objectiveID);
    static void Show(InvItem& item);
};

class ActionInventoryMenuWait final : public Action {
public:
    ACTION(ActionInventoryMenuWait, Inventory, "MenuWait",
           "Waits while a menu is on, such as the one that shows a found item.")
    FIELD(int, parameterID, -1);  // has no effect, like the next two
    FIELD(int, invID);
    FIELD(int, invNumber);
    FIELD(std::string, stringValue);  // the menu's title

    float Run() override;
    bool IsOnlyWaiting() const override { return isRunning; }
};

class ActionInventoryDebug final : public Action {
public:
    ACTION(ActionInventoryDebug, Custom, "Inventory Debug",
           "For testers: gives the player all items that belong to no quest or to one up to this number, and makes "
           "the next quest the current one.")
    FIELD(int, objectiveID);

    float Run() override;
};

}
