#pragma once
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/documents/Document.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/objectives/Objective.h"

namespace Vek {

class ActionListAsset;

/// Every item, document and objective of the game, in the order in which the author wrote them.
class InventoryManager : public Engine::Asset {
public:
    OBJECT_CLASS(InventoryManager)

    FIELD(std::vector<InvItem>, items);
    FIELD(std::vector<InvBin>, bins);
    FIELD(std::vector<InvVar>, invVars);
    FIELD(Engine::Ref<ActionListAsset>, unhandledCombine);
    FIELD(Engine::Ref<ActionListAsset>, unhandledHotspot);
    FIELD(bool, passUnhandledHotspotAsParameter);
    FIELD(Engine::Ref<ActionListAsset>, unhandledGive);
    FIELD(std::vector<Recipe>, recipes);
    FIELD(std::vector<Document>, documents);
    FIELD(std::vector<Objective>, objectives);

    InvItem* GetItem(int _id) {
        for (InvItem& item : items)
            if (item.id == _id) return &item;
        return nullptr;
    }
    Document* GetDocument(int ID) {
        for (Document& document : documents)
            if (document.ID == ID) return &document;
        return nullptr;
    }
};

}
