/*
 * Puts items into a container, removes or transfers them, tests what it holds, and opens it or
 * shows it in a menu element. AssignValues has to come before Run or CheckCondition, because with
 * useActive it is what looks up the open container. Without a container the actions do nothing and
 * the check fails.
 */
#include "vekworks/actions/ContainerActions.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

namespace Vek {

namespace {

// Null if there is no player input or no container is open.
Container* openContainer() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->activeContainer.get() : nullptr;
}

}

// ---- Add or remove

std::shared_ptr<ActionContainerSet> ActionContainerSet::CreateNew_Add(Container* containerToModify, int itemIDToAdd,
                                                                      int instancesToAdd) {
    auto made = std::make_shared<ActionContainerSet>();
    made->container = containerToModify;
    // Null selects the open container, which is looked up in AssignValues and not here.
    made->useActive = !containerToModify;
    made->invID = itemIDToAdd;
    // Without this flag, Run would use 1 whatever the amount.
    made->setAmount = true;
    made->amount = instancesToAdd;
    return made;
}

std::shared_ptr<ActionContainerSet> ActionContainerSet::CreateNew_Remove(Container* containerToModify,
                                                                         int itemIDToRemove, int instancesToRemove,
                                                                         bool transferToPlayer) {
    auto made = CreateNew_Add(containerToModify, itemIDToRemove, instancesToRemove);
    made->containerAction = ContainerAction::Remove;
    if (transferToPlayer) made->containerTransfer = ContainerTransfer::TransferToPlayer;
    return made;
}

std::shared_ptr<ActionContainerSet> ActionContainerSet::CreateNew_RemoveAll(Container* containerToModify,
                                                                            bool transferToPlayer) {
    // Item 0 and amount 1 only fill the parameters: for RemoveAll, Run uses neither.
    auto made = CreateNew_Remove(containerToModify, 0, 1, transferToPlayer);
    made->containerAction = ContainerAction::RemoveAll;
    return made;
}

void ActionContainerSet::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Comes after the base call, so that the open container, or null, has the last word.
    if (useActive) runtimeContainer = openContainer();
    // The exchange clears the old flag, so it is converted once and can't override a later change
    // of containerTransfer. When adding, the flag is left as it is.
    if (containerAction != ContainerAction::Add && std::exchange(transferToPlayer, false))
        containerTransfer = ContainerTransfer::TransferToPlayer;
}

/// Null if the target container is missing.
InvCollection* ActionContainerSet::Destination() const {
    // A missing target doesn't fall back to the player's inventory: Run gets null and leaves the
    // items where they are.
    if (containerTransfer == ContainerTransfer::TransferToOtherContainer)
        return runtimeTransferContainer ? runtimeTransferContainer->InvCollection() : nullptr;
    return KickStarter::runtimeInventory().PlayerInvCollection();
}

float ActionContainerSet::Run() {
    if (!runtimeContainer) return 0;
    const int count = setAmount ? amount : 1;
    if (containerAction == ContainerAction::Add) {
        runtimeContainer->Add(invID, count);
        return 0;
    }
    InvCollection* from = runtimeContainer->InvCollection();
    const bool removesAll = containerAction == ContainerAction::RemoveAll;
    // RemoveAll is tested first, then removeAllInstances, and the count matters only if neither
    // applies. With removeAllInstances and an amount of 2, all items of the type go.
    if (containerTransfer == ContainerTransfer::DoNotTransfer) {
        if (removesAll)
            from->DeleteAll();
        else if (removeAllInstances)
            from->DeleteAllOfType(invID);
        else
            from->Delete(invID, count);
    } else if (InvCollection* to = Destination()) {
        if (removesAll)
            to->TransferAll(from);
        else if (removeAllInstances)
            to->Transfer(invID, from);
        else
            to->Transfer(invID, from, count);
    }
    return 0;
}

// ---- Check

void ActionContainerCheck::AssignValues(ActionParameters* parameters) {
    ActionCheck::AssignValues(parameters);
    if (useActive) runtimeContainer = openContainer();
}

bool ActionContainerCheck::CheckCondition() {
    // False even where a count of zero would pass, such as LessThan 3.
    if (!runtimeContainer) return false;
    const int count = runtimeContainer->GetCount(invID);
    return doCount ? holds(count, intCondition, intValue) : count > 0;
}

// ---- Open

void ActionContainerOpen::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    if (useActive) runtimeContainer = openContainer();
    // The element is looked up only if Run will use it. An element of another type gives null, and
    // Run then changes nothing.
    runtimeInventoryBox =
        Opens()
            ? nullptr
            : dynamic_cast<MenuInventoryBox*>(PlayerMenus::GetElementWithName(runtimeMenuName, runtimeElementName));
}

float ActionContainerOpen::Run() {
    // An inactive container is neither opened nor shown in an element.
    if (!runtimeContainer || !runtimeContainer->isActive()) return 0;
    if (Opens())
        runtimeContainer->Interact();
    else if (runtimeInventoryBox)
        runtimeInventoryBox->OverrideContainer = runtimeContainer;
    return 0;
}

}
