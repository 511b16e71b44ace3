#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/inventory/Container.h"

// Actions on containers: one in the scene, or the one that is open. For `invNumber` see InventoryActions.h.
namespace Vek {

class MenuInventoryBox;

class ActionContainerSet final : public Action {
public:
    ACTION(ActionContainerSet, Container, "Add or remove", "Adds or removes Inventory items from a Container.")
    INNER_ENUMERATION(ContainerAction, Add, Remove, RemoveAll)
    INNER_ENUMERATION(ContainerTransfer, DoNotTransfer, TransferToPlayer, TransferToOtherContainer)

    FIELD(ContainerAction, containerAction, ContainerAction::Add);
    FIELD(ContainerTransfer, containerTransfer, ContainerTransfer::DoNotTransfer);  // of what is removed
    OBJECT(Container, transferContainer, transferContainerConstantID, transferContainerParameterID,
           runtimeTransferContainer);
    ITEM(invID, invParameterID);
    FIELD(int, invNumber);
    FIELD(bool, useActive);  // the open container instead of `container`
    OBJECT(Container, container, constantID, parameterID, runtimeContainer);
    FIELD(bool, setAmount);  // otherwise a single item
    INPUT(int, amount, amountParameterID, 1);
    FIELD(bool, transferToPlayer);    // older data: TransferToPlayer
    FIELD(bool, removeAllInstances);  // when removing: all items of the type, whatever the amount

    // Without a container, the open one is used.
    static std::shared_ptr<ActionContainerSet> CreateNew_Add(Container* containerToModify, int itemIDToAdd,
                                                             int instancesToAdd = 1);
    static std::shared_ptr<ActionContainerSet> CreateNew_Remove(Container* containerToModify, int itemIDToRemove,
                                                                int instancesToRemove = 1,
                                                                bool transferToPlayer = false);
    static std::shared_ptr<ActionContainerSet> CreateNew_RemoveAll(Container* containerToModify,
                                                                   bool transferToPlayer = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    InvCollection* Destination() const;
};

class ActionContainerCheck final : public ActionCheck {
public:
    ACTION(ActionContainerCheck, Container, "Check",
           "Queries the contents of a Container for a stored Item, and reacts accordingly.")
    ITEM(invID, invParameterID);
    FIELD(int, invNumber);
    FIELD(bool, useActive);
    OBJECT(Container, container, constantID, parameterID, runtimeContainer);
    FIELD(bool, doCount);  // compare the number of items instead of checking for one
    FIELD(int, intValue, 1);
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FACTORY(CreateNew, container, invID)

    void AssignValues(ActionParameters* parameters) override;
    bool CheckCondition() override;
};

class ActionContainerOpen final : public Action {
public:
    ACTION(
        ActionContainerOpen, Container, "Open",
        "Opens a chosen Container, causing any Menu of Appear type: On Container to open. To close the Container, "
        "simply close the Menu.")
    FIELD(bool, useActive);
    OBJECT(Container, container, constantID, parameterID, runtimeContainer);
    FIELD(bool, setElement);  // shows it in this menu element instead, and the list continues; not with useActive
    TEXT(menuName, menuParameterID, runtimeMenuName);
    TEXT(containerElementName, elementParameterID, runtimeElementName);
    FACTORY(CreateNew, container)

    int NumSockets() const override { return Opens() ? 0 : 1; }
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    bool Opens() const { return useActive || !setElement; }

    Engine::Ref<MenuInventoryBox> runtimeInventoryBox;
};

}
