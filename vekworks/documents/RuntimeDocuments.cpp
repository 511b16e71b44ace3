#include "vekworks/documents/RuntimeDocuments.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/SaveSystem.h"

namespace Vek {

namespace {

void tell(Document* document, bool isOpening) {
    EventManager::Call_OnHandleDocument(document, isOpening);
}

}

void RuntimeDocuments::OnInitPersistentEngine() {
    activeDocumentID = -1;
    collectedDocuments.clear();
    lastOpenPages.clear();
    GetDocumentsOnStart();
    if (!SettingsManager::InventoryIsPerPlayer()) return;
    for (const PlayerPrefab& player : KickStarter::settingsManager().players)
        if (PlayerData* record = KickStarter::saveSystem().GetPlayerData(player.ID)) SavePlayerDocuments(*record);
}

void RuntimeDocuments::GetDocumentsOnStart() {
    if (!KickStarter::hasInventoryManager()) {
        VekDebug::LogError("No Inventory Manager found - please use the Vek Works window to create one.");
        return;
    }
    for (const Document& document : KickStarter::inventoryManager().documents)
        if (document.carryOnStart) collectedDocuments.push_back(document.ID);
}

// ---- Open document

Document* RuntimeDocuments::ActiveDocument() const {
    return InventoryManager::FindDocument(activeDocumentID);
}

void RuntimeDocuments::OpenDocument(Document* document) {
    if (!document || document->ID == activeDocumentID) return;
    CloseDocument();
    CloseDocument();  // an event listener may have opened another one
    activeDocumentID = document->ID;
    tell(document, true);
}

void RuntimeDocuments::OpenDocument(int documentID) {
    OpenDocument(InventoryManager::FindDocument(documentID));
}

/// During the event the document is still open. A listener may open another one.
void RuntimeDocuments::CloseDocument() {
    const int ID = activeDocumentID;
    Document* document = ActiveDocument();
    if (document && ID != closingDocumentID) {
        closingDocumentID = ID;
        tell(document, false);
        closingDocumentID = -1;
    }
    if (activeDocumentID == ID) activeDocumentID = -1;
}

int RuntimeDocuments::GetLastOpenPage(const Document& document) const {
    const auto page = lastOpenPages.find(document.ID);
    if (!document.rememberLastOpenPage || page == lastOpenPages.end()) return 1;
    return std::clamp(page->second, 1, std::max(int(document.pages.size()), 1));  // it may have got shorter
}

void RuntimeDocuments::SetLastOpenPage(const Document& document, int page) {
    if (document.rememberLastOpenPage) lastOpenPages[document.ID] = page;
}

// ---- The collection

bool RuntimeDocuments::DocumentIsInCollection(int ID) const {
    return std::ranges::find(collectedDocuments, ID) != collectedDocuments.end();
}

void RuntimeDocuments::AddToCollection(const Document& document) {
    if (DocumentIsInCollection(document.ID)) return;
    collectedDocuments.push_back(document.ID);
    PlayerMenus::ResetInventoryBoxes();
}

void RuntimeDocuments::RemoveFromCollection(const Document& document) {
    if (std::erase(collectedDocuments, document.ID)) PlayerMenus::ResetInventoryBoxes();
}

void RuntimeDocuments::ClearCollection() {
    collectedDocuments.clear();
    PlayerMenus::ResetInventoryBoxes();
}

std::vector<int> RuntimeDocuments::GetCollectedDocumentIDs(const std::vector<int>* limitToCategoryIDs) const {
    if (!limitToCategoryIDs) return collectedDocuments;
    std::vector<int> found;
    for (const int ID : collectedDocuments) {
        const Document* document = InventoryManager::FindDocument(ID);
        if (document && std::ranges::count(*limitToCategoryIDs, document->binID)) found.push_back(ID);
    }
    return found;
}

// ---- Saves

PlayerData& RuntimeDocuments::SavePlayerDocuments(PlayerData& playerData) const {
    playerData.activeDocumentID = activeDocumentID;
    playerData.collectedDocumentData = Engine::joined(collectedDocuments, "|", Engine::textOfNumber<int>);
    playerData.lastOpenDocumentPagesData = Engine::joined(lastOpenPages, "|", [](const auto& page) {
        return std::to_string(page.first) + ":" + std::to_string(page.second);
    });
    return playerData;
}

void RuntimeDocuments::AssignPlayerDocuments(const PlayerData& playerData) {
    collectedDocuments.clear();
    for (const std::string_view part : Engine::split(playerData.collectedDocumentData, '|'))
        if (const auto ID = Engine::numberOfText<int>(part); ID && *ID >= 0) collectedDocuments.push_back(*ID);
    lastOpenPages.clear();
    for (const std::string_view entry : Engine::split(playerData.lastOpenDocumentPagesData, '|')) {
        const auto parts = Engine::split(entry, ':');
        if (parts.size() < 2) continue;
        const auto ID = Engine::numberOfText<int>(parts[0]), page = Engine::numberOfText<int>(parts[1]);
        if (ID && page && *ID >= 0 && *page >= 2) lastOpenPages[*ID] = *page;  // others begin at page 1 anyway
    }
    PlayerMenus::ResetInventoryBoxes();
    OpenDocument(playerData.activeDocumentID);
}

}
