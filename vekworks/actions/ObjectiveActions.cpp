/*
 * Sets and checks objectives, and collects, opens and checks documents. The actions hold only IDs;
 * definitions are looked up through InventoryManager, while the present state lives in
 * RuntimeObjectives and RuntimeDocuments. An ID without a definition ends a document action
 * quietly.
 */
#include "vekworks/actions/ObjectiveActions.h"

#include <algorithm>

#include "vekworks/core/KickStarter.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/objectives/RuntimeObjectives.h"

namespace Vek {

namespace {

// Passes -1 when no particular player is meant. The result can be null, which callers have to
// handle.
const ObjectiveState* stateOf(int objectiveID, bool setPlayer, int playerID) {
    return KickStarter::runtimeObjectives().GetObjectiveState(objectiveID, setPlayer ? playerID : -1);
}

}

// ---- Objectives

float ActionObjectiveSet::Run() {
    RuntimeObjectives& objectives = KickStarter::runtimeObjectives();
    // A player's own state is set only if the objective is kept per player as well; otherwise the
    // shared one changes and playerID is ignored. Only the shared case uses selectAfter.
    if (setPlayer && KickStarter::inventoryManager().ObjectiveIsPerPlayer(objectiveID))
        objectives.SetObjectiveState(objectiveID, newStateID, playerID);
    else
        objectives.SetObjectiveState(objectiveID, newStateID, selectAfter);
    // Comes after the state is set, so the menus are worked out from the new one.
    for (Menu* menu : PlayerMenus::GetMenus(true)) menu->Recalculate();
    return 0;
}

int ActionObjectiveCheck::GetNextOutputIndex() {
    const Objective* objective = InventoryManager::FindObjective(objectiveID);
    if (!objective || numSockets <= 0) return -1;
    const ObjectiveState* state = stateOf(objectiveID, setPlayer, playerID);
    // Output 0 stands for an objective that has no state yet, which is why the states below start
    // at 1. With state IDs 4, 7 and 9, state 7 is at index 1 and gives output 2.
    if (!state) return 0;
    return int(std::ranges::find(objective->states, state->ID, &ObjectiveState::ID) - objective->states.begin()) +
           1;
}

int ActionObjectiveCheckType::GetNextOutputIndex() {
    const ObjectiveState* state = stateOf(objectiveID, setPlayer, playerID);
    // The number of the state type is the output, so the order of that enumeration decides which
    // one follows. Without a state or a definition it is 0.
    return state && InventoryManager::FindObjective(objectiveID) ? int(state->stateType) : 0;
}

// ---- Documents

bool ActionDocumentCheck::CheckCondition() {
    return KickStarter::runtimeDocuments().DocumentIsInCollection(documentID);
}

float ActionDocumentCollection::Run() {
    const Document* document = InventoryManager::FindDocument(documentID);
    if (!document) return 0;
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    switch (documentCollectionMethod) {
        case DocumentCollectionMethod::Add:
            documents.AddToCollection(*document);
            break;
        case DocumentCollectionMethod::Remove:
            documents.RemoveFromCollection(*document);
            break;
        case DocumentCollectionMethod::Clear:
            documents.ClearCollection();
            break;
    }
    return 0;
}

float ActionDocumentOpen::Run() {
    Document* document = InventoryManager::FindDocument(documentID);
    if (!document) return 0;
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    // When waiting, the list calls again and again until this document is no longer the active
    // one, whether it was closed or replaced by another.
    if (isRunning) return documents.ActiveDocument() == document ? Again() : Done();
    if (addToCollection) documents.AddToCollection(*document);
    documents.OpenDocument(document);
    return willWait ? Again() : 0;
}

/// If the list would have waited until the document is closed, doesn't open it at all.
void ActionDocumentOpen::Skip() {
    Document* document = InventoryManager::FindDocument(documentID);
    if (!document) return;
    RuntimeDocuments& documents = KickStarter::runtimeDocuments();
    // If the action is already running, Run() has added the document before.
    if (addToCollection && !isRunning) documents.AddToCollection(*document);
    // With willWait the document is closed if it is the one now open; any other open document is
    // left alone.
    if (!willWait)
        documents.OpenDocument(document);
    else if (documents.ActiveDocument() == document)
        documents.CloseDocument();
}

}
