#pragma once
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/core/Ids.h"
#include "vekworks/documents/Document.h"
#include "vekworks/inventory/InvBin.h"
#include "vekworks/inventory/InvItem.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/objectives/Objective.h"

namespace Vek {

/// All items, documents and objectives of the game, in authored order.
///
/// Each item has a value for every property in `invVars`. Authors only write those that differ from the default,
/// using the property's label:
///
///     {"id": 3, "label": "Old ticket", "vars": {"title": "A ticket from 1925", "order": 2}}
class InventoryManager : public Engine::Asset {
public:
    OBJECT_CLASS(InventoryManager)

    FIELD(std::vector<InvItem>, items);
    FIELD(std::vector<InvBin>, bins);
    FIELD(std::vector<InvVar>, invVars);
    // Lists that run if an item has no interaction for what it is combined with, used on or given to.
    FIELD(Engine::Ref<ActionListAsset>, unhandledCombine);
    FIELD(Engine::Ref<ActionListAsset>, unhandledHotspot);
    FIELD(bool, passUnhandledHotspotAsParameter);
    FIELD(Engine::Ref<ActionListAsset>, unhandledGive);
    FIELD(std::vector<Recipe>, recipes);
    FIELD(std::vector<Document>, documents);
    FIELD(std::vector<Objective>, objectives);

    // If several have the same id or name, the first one is returned; null if there is none.
    InvItem* GetItem(int id) { return index.Find(items, id); }
    InvItem* GetItem(const std::string& name);
    /// These use the game's inventory manager, if there is one.
    static InvItem* FindItem(int id);
    static InvItem* FindItem(const std::string& name);
    static Document* FindDocument(int ID);
    static Objective* FindObjective(int ID);
    std::string GetLabel(int id);
    InvVar* GetProperty(int ID);
    InvBin* GetCategory(int categoryID);
    Recipe* GetRecipe(int id);
    Document* GetDocument(int ID);
    Objective* GetObjective(int ID);
    std::vector<InvItem*> GetItemsInCategory(int categoryID);
    std::vector<Document*> GetDocumentsInCategory(int categoryID);
    /// True if each player has their own state of this objective.
    bool ObjectiveIsPerPlayer(int objectiveID);

    void read(Engine::Reader& reader, const Engine::Json& from) override;
    void finish() override;

private:
    void TellMistakes(Engine::Reader& reader);

    IdIndex<InvItem> index;
};

}
