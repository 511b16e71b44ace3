/*
 * Starts and ends conversations, and switches or renames their options. With overrideOptions,
 * ActionConversation is run twice: the first Run starts the conversation and GetNextOutputIndex
 * gives -1. Once lastOption holds the choice, the second Run returns early and GetNextOutputIndex
 * turns that choice into the index of an ending.
 */
#include "vekworks/actions/ConversationActions.h"

#include <algorithm>

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

// ---- ActionConversation

void ActionConversation::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    if (overrideOptions) {
        // A conversation from a parameter can be another one each time, so its endings aren't
        // matched by ID but taken by position.
        if (parameterID < 0 && runtimeConversation) UpdateSocketIDs(*runtimeConversation);
    } else if (setElement) {
        AssignElement();
    }
}

void ActionConversation::AssignElement() {
    runtimeMenu = PlayerMenus::GetMenuWithName(runtimeMenuName);
    runtimeDialogList =
        dynamic_cast<MenuDialogList*>(PlayerMenus::GetElementWithName(runtimeMenuName, runtimeElementName));
    // Only a warning: Run still starts the conversation, but without assigning it to an element.
    if (!runtimeDialogList)
        LogWarning("Cannot find DialogList element " + runtimeElementName + " inside Menu " + runtimeMenuName);
}

void ActionConversation::UpdateSocketIDs(const Conversation& conversation) {
    std::vector<int> IDs;
    for (const ButtonDialog& option : conversation.options)
        if (std::ranges::find(IDs, option.ID) == IDs.end()) IDs.push_back(option.ID);
    // Without saved IDs there is nothing to match by, so the endings stay in their present order
    // and only the IDs are stored.
    if (!overrideOptionSocketIDs.empty()) {
        std::vector<ActionEnd> inOrder;
        // With saved IDs 1, 2, 3 for endings A, B, C and options now 3, 1, 4, the result is C, A
        // and an ending that stops the list. The ending of the removed option 2 is dropped.
        for (const int ID : IDs) {
            const size_t present =
                size_t(std::ranges::find(overrideOptionSocketIDs, ID) - overrideOptionSocketIDs.begin());
            // An ID that isn't found gives the size of the ID list, which fails this test. The
            // minimum also covers a list with fewer endings than IDs.
            const bool isThere = present < std::min(overrideOptionSocketIDs.size(), endings.size());
            inOrder.push_back(isThere ? endings[present] : ActionEnd(true));
        }
        endings = std::move(inOrder);
    }
    overrideOptionSocketIDs = std::move(IDs);
}

ActionEnd ActionConversation::EndingFor(const Conversation& conversation, int option) {
    if (parameterID < 0) UpdateSocketIDs(conversation);
    // A negative option becomes a huge size_t, so it gets the stopping ending just as an index
    // past the end does.
    return size_t(option) < endings.size() ? endings[size_t(option)] : ActionEnd(true);
}

float ActionConversation::Run() {
    if (!runtimeConversation) {
        LogWarning("Cannot start conversation - no Conversation assigned");
        return 0;
    }
    isRunning = false;
    if (overrideOptions) {
        if (runtimeConversation->lastOption >= 0) return 0;  // an option has just been chosen
    } else if (setElement && runtimeDialogList) {
        // Set before the menu is turned on, so that the element already has its conversation when
        // the menu appears.
        runtimeDialogList->overrideConversation = runtimeConversation;
        if (runtimeMenu) runtimeMenu->TurnOn();
    }
    runtimeConversation->Interact(parentList, this);
    return 0;
}

int ActionConversation::GetNextOutputIndex() {
    if (!runtimeConversation) return -1;
    // Reading the choice also resets it to -1. Otherwise the next Run would take it for a new
    // choice and not start the conversation.
    const int picked = std::exchange(runtimeConversation->lastOption, -1);
    // With two endings, the choices 0 and 1 are passed on, while 2 gives -1. Without
    // overrideOptions the result is -1 in any case.
    return overrideOptions && picked < int(endings.size()) ? picked : -1;
}

namespace {

/// The one that would follow this list or, without any, the one that would come next and leaves the player no control until
/// then. It no longer does.
Conversation* takeNext(const ActionListManager& lists, const ActionList* list) {
    // A conversation tied to this list goes first; the wider search runs only if there is none.
    auto leading =
        lists.LatestOf([&](const ActiveList& one) { return one.GetConversationOnEnd() && one.IsFor(list); });
    if (!leading)
        leading = lists.LatestOf([](const ActiveList& one) {
            return one.GetConversationOnEnd() && (one.PausesGameplay() || one.IsToGoOn());
        });
    return leading ? leading->TakeConversationOnEnd() : nullptr;
}

}

/// After an answer that time or a key has given, the conversation is no longer active, but would begin again behind this
/// list.
float ActionDialogueEndConversation::Run() {
    PlayerInput* input = KickStarter::playerInput();
    if (!input) return 0;
    // Raised before the conversation is ended, so that IsOnlyWaiting is already true during those
    // calls.
    isRunning = true;
    if (input->activeConversation) {
        input->EndConversation();
        return Done();
    }
    if (Conversation* next = takeNext(*KickStarter::actionListManager(), parentList)) next->End();
    return Done();
}

// ---- Options

std::shared_ptr<ActionDialogOption> ActionDialogOption::CreateNew(Conversation* conversation, int dialogueOptionID,
                                                                  SwitchType switchType) {
    auto made = std::make_shared<ActionDialogOption>();
    made->linkedConversation = conversation;
    // Stored one lower than the ID, and Run adds the 1 again: ID 3 is kept as 2.
    made->optionNumber = dialogueOptionID - 1;
    made->switchType = switchType;
    return made;
}

void ActionDialogOption::AssignValues() {
    runtimeLinkedConversation = AssignFile(constantID, linkedConversation.get());
}

float ActionDialogOption::Run() {
    const bool on = switchType == SwitchType::On || switchType == SwitchType::OnForever;
    // OnForever gives on and locked, OffForever off and locked; On and Off leave the option
    // unlocked.
    const bool locked = switchType == SwitchType::OnForever || switchType == SwitchType::OffForever;
    if (runtimeLinkedConversation) runtimeLinkedConversation->SetOptionState(optionNumber + 1, on, locked);
    return 0;
}

void ActionDialogOptionRename::AssignValues() {
    runtimeLinkedConversation = AssignFile(constantID, linkedConversation.get());
}

float ActionDialogOptionRename::Run() {
    // This ID is passed as it is, unlike optionNumber in ActionDialogOption.
    if (runtimeLinkedConversation) runtimeLinkedConversation->RenameOption(optionID, newLabel, lineID);
    return 0;
}

}
