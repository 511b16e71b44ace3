#pragma once
#include <map>
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/documents/Document.h"

namespace Vek {

class PlayerData;

/// The documents that the player has collected, and the one that is open.
class RuntimeDocuments : public Engine::Component {
public:
    COMPONENT(RuntimeDocuments)

    void OnInitPersistentEngine();

    Document* ActiveDocument() const;  // none when all are closed
    void OpenDocument(Document* document);
    void OpenDocument(int documentID);
    void CloseDocument();

    bool DocumentIsInCollection(int ID) const;
    void AddToCollection(const Document& document);
    void RemoveFromCollection(const Document& document);
    void ClearCollection();
    /// In the order they came; with categories, only those of them.
    std::vector<int> GetCollectedDocumentIDs(const std::vector<int>* limitToCategoryIDs = nullptr) const;

    /// The first is 1. Only documents that remember theirs have another.
    int GetLastOpenPage(const Document& document) const;
    void SetLastOpenPage(const Document& document, int page);

    PlayerData& SavePlayerDocuments(PlayerData& playerData) const;
    void AssignPlayerDocuments(const PlayerData& playerData);

private:
    void GetDocumentsOnStart();

    int activeDocumentID = -1;
    int closingDocumentID = -1;  // while its end is told
    std::vector<int> collectedDocuments;
    std::map<int, int> lastOpenPages;
};

}
