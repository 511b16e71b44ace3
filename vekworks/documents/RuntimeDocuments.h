#pragma once
#include <map>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/documents/Document.h"

namespace Vek {

class PlayerData;

/// The documents that the player has collected and the one that is open.
class RuntimeDocuments : public Engine::Component {
public:
    COMPONENT(RuntimeDocuments)

    void OnInitPersistentEngine();

    Document* ActiveDocument() const;  // null if none is open
    void OpenDocument(Document* document);
    void OpenDocument(int documentID);
    void CloseDocument();

    bool DocumentIsInCollection(int ID) const;
    void AddToCollection(const Document& document);
    void RemoveFromCollection(const Document& document);
    void ClearCollection();
    /// In the order they were collected, optionally only from some categories.
    std::vector<int> GetCollectedDocumentIDs(const std::vector<int>* limitToCategoryIDs = nullptr) const;

    /// Counted from 1. It is always 1 for documents that don't remember their page.
    int GetLastOpenPage(const Document& document) const;
    void SetLastOpenPage(const Document& document, int page);

    PlayerData& SavePlayerDocuments(PlayerData& playerData) const;
    /// If no document was open in the save, the present one stays open, on purpose.
    void AssignPlayerDocuments(const PlayerData& playerData);

private:
    void GetDocumentsOnStart();

    int activeDocumentID = -1;
    int closingDocumentID = -1;  // while its closing event is being raised
    std::vector<int> collectedDocuments;
    std::map<int, int> lastOpenPages;
};

}
