#pragma once
#include "vekworks/actionlist/ActionCheck.h"

// Actions on objectives and documents.
namespace Vek {

class Document;
class Objective;
class ObjectiveState;

class ActionObjectiveSet final : public Action {
public:
    ACTION(ActionObjectiveSet, Objective, "Set state", "Updates an objective's current state.")
    FIELD(int, objectiveID);
    FIELD(int, newStateID);
    FIELD(bool, selectAfter);  // not for another player
    FIELD(bool, setPlayer);    // changes playerID's objective, if each player has their own
    FIELD(int, playerID);

    float Run() override;
};

/// Has one ending for each state of the objective. The first one is for an objective that isn't active yet.
class ActionObjectiveCheck final : public ActionCheckMultiple {
public:
    ACTION(ActionObjectiveCheck, Objective, "Check state", "Queries the current state of an objective.")
    FIELD(int, objectiveID);
    FIELD(bool, setPlayer);
    FIELD(int, playerID);

    int GetNextOutputIndex() override;
    bool OnlyReads() const override { return true; }
};

/// Has four endings: for an objective that isn't active yet, and for a state that is active, complete or failed.
class ActionObjectiveCheckType final : public ActionCheckMultiple {
public:
    ACTION(ActionObjectiveCheckType, Objective, "Check state type",
           "Queries the current state type of an objective.")
    FIELD(int, objectiveID);
    FIELD(bool, setPlayer);
    FIELD(int, playerID);
    ActionObjectiveCheckType() { numSockets = 4; }

    int GetNextOutputIndex() override;
    bool OnlyReads() const override { return true; }
};

class ActionDocumentCheck final : public ActionCheck {
public:
    ACTION(ActionDocumentCheck, Document, "Check",
           "Checks to see if a particular Document is in the Player's possession.")
    DOCUMENT(documentID, parameterID);
    FACTORY(CreateNew, documentID)

    bool CheckCondition() override;
};

class ActionDocumentCollection final : public Action {
public:
    ACTION(ActionDocumentCollection, Document, "Add or remove",
           "Adds or removes a document from the player's collection, or removes all of them.")
    INNER_ENUMERATION(DocumentCollectionMethod, Add, Remove, Clear)

    DOCUMENT(documentID, parameterID);  // Clear also does nothing if there is no such document
    FIELD(DocumentCollectionMethod, documentCollectionMethod, DocumentCollectionMethod::Add);
    FACTORY(CreateNew, documentID, documentCollectionMethod)

    float Run() override;
};

class ActionDocumentOpen final : public Action {
public:
    ACTION(ActionDocumentOpen, Document, "Open",
           "Opens a document, causing any Menu of 'Appear type: On View Document' to open.")
    DOCUMENT(documentID, parameterID);
    FIELD(bool, addToCollection);
    FACTORY(CreateNew, documentID, addToCollection)

    float Run() override;
    void Skip() override;
};

}
