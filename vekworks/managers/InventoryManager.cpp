/*
 * Loads the inventory data and finds things in it by ID, name or category. Loading has two steps.
 * First, read rewrites a copy of the JSON, turning each item's properties from labels into records
 * with ids, lets the base class fill the fields from that copy and then warns of mistakes in the
 * result. After that, finish works on the filled fields and gives every item the properties that
 * it still lacks. Mistakes in properties are warned about and left out, so the rest of an item
 * still loads.
 */
#include "vekworks/managers/InventoryManager.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/ClassOf.h"
#include "engine/core/Labels.h"
#include "engine/core/Reader.h"
#include "engine/core/Similar.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SharedNumbers.h"

namespace Vek {

// ---- Lookup

namespace {

// The pointers lead into the list itself, in its order. They become invalid when entries are added
// to or removed from the vector, so don't keep them across such changes.
template <class T>
std::vector<T*> allIn(std::vector<T>& list, int categoryID) {
    std::vector<T*> found;
    for (T& one : list)
        if (one.binID == categoryID) found.push_back(&one);
    return found;
}

}

InvItem* InventoryManager::GetItem(const std::string& name) {
    return firstWith(items, name, &InvItem::label);
}
InvItem* InventoryManager::FindItem(int id) {
    return KickStarter::inventoryManager().GetItem(id);
}
InvItem* InventoryManager::FindItem(const std::string& name) {
    return KickStarter::inventoryManager().GetItem(name);
}

Document* InventoryManager::FindDocument(int ID) {
    return KickStarter::inventoryManager().GetDocument(ID);
}

Objective* InventoryManager::FindObjective(int ID) {
    return KickStarter::inventoryManager().GetObjective(ID);
}

std::string InventoryManager::GetLabel(int id) {
    const InvItem* item = GetItem(id);
    return item ? item->label : "";
}
InvVar* InventoryManager::GetProperty(int ID) {
    // A negative ID stands for no property, so it isn't looked up.
    return ID < 0 ? nullptr : firstWith(invVars, ID, &InvVar::id);
}
InvBin* InventoryManager::GetCategory(int categoryID) {
    return firstWith(bins, categoryID, &InvBin::id);
}
Recipe* InventoryManager::GetRecipe(int id) {
    return firstWith(recipes, id, &Recipe::id);
}
Document* InventoryManager::GetDocument(int ID) {
    return firstWith(documents, ID, &Document::ID);
}
Objective* InventoryManager::GetObjective(int ID) {
    return firstWith(objectives, ID, &Objective::ID);
}
std::vector<InvItem*> InventoryManager::GetItemsInCategory(int categoryID) {
    return allIn(items, categoryID);
}
std::vector<Document*> InventoryManager::GetDocumentsInCategory(int categoryID) {
    return allIn(documents, categoryID);
}

bool InventoryManager::ObjectiveIsPerPlayer(int objectiveID) {
    // Comes first so that a game without player switching gets false without a lookup or a
    // warning. An unknown objective also counts as not per player.
    if (!SettingsManager::CanSwitchPlayers()) return false;
    const Objective* objective = GetObjective(objectiveID);
    if (!objective)
        VekDebug::LogWarning("An Objective with ID=" + std::to_string(objectiveID) + " could not be found.", this);
    return objective && objective->perPlayer;
}

// ---- Loading

namespace {

using Engine::Json;

// Gives 0 if the field is missing or isn't a whole number, such as "2" or 2.0. A definition
// without an id is therefore treated as having id 0.
int numberOf(const Json& record, const char* name) {
    const auto number = record.find(name);
    return number != record.end() && number->is_number_integer() ? number->get<int>() : 0;
}

std::string textOf(const Json& record, const char* name) {
    const auto text = record.find(name);
    return text != record.end() && text->is_string() ? text->get<std::string>() : "";
}

VariableType typeOf(const Json& definition) {
    // The type can be written as a label or as a number. A text that is no known label isn't a
    // number either, so it ends up as the type with value 0.
    return VariableType(Engine::valueOfLabel(labelsOf(VariableType{}), textOf(definition, "type"))
                            .value_or(numberOf(definition, "type")));
}

/// The name of the field that holds a value of this type.
const char* valueField(VariableType type) {
    switch (type) {
        case VariableType::String:
            return "textVal";
        case VariableType::Float:
            return "floatVal";
        case VariableType::Vector3:
            return "vector3Val";
        case VariableType::SceneObject:
            return "sceneObjectVal";
        case VariableType::AssetObject:
            return "objectVal";
        default:
            return "val";
    }
}

/// What a plain value should have been, for one that its property can't hold.
const char* expectedFor(VariableType type, const Json& value) {
    // As a string_view, the name is compared by its characters. Comparing the plain pointers with
    // == would compare addresses.
    const std::string_view field = valueField(type);
    // Numbers and booleans both pass for "val". Values for the float, vector and object fields
    // aren't checked here at all.
    if (field == "val" && !value.is_number() && !value.is_boolean())
        return type == VariableType::Boolean ? "true or false is expected, without quotation marks"
                                             : "a whole number is expected";
    if (field == "textVal" && !value.is_string()) return "a text is expected";
    return nullptr;
}

/// Converts {"title": "A ticket", "order": 2} to a list of records with ids. The value of a property can also be a
/// record.
Json recordsOf(const Json& valuesByLabel, const Json& definitions, Engine::Reader& reader) {
    // If "title" is a String with id 0 and "order" an Integer with id 1, the example becomes
    // [{"textVal": "A ticket", "id": 0}, {"val": 2, "id": 1}], in the order in which the JSON
    // object yields its entries.
    Json records = Json::array();
    for (const auto& [label, value] : valuesByLabel.items()) {
        const auto definition = std::ranges::find_if(
            definitions, [&, &label = label](const Json& one) { return textOf(one, "label") == label; });
        if (definition == definitions.end()) {
            Engine::Similar similar(label);
            for (const Json& one : definitions) similar.add(textOf(one, "label"));
            reader.warn("there is no property \"" + label + "\"" + similar.suggestion());
            continue;
        }
        const VariableType type = typeOf(*definition);
        // An object is taken for a finished record and not checked. A refused value gets no
        // record, so the item later receives the default from finish.
        if (const char* expected = value.is_object() ? nullptr : expectedFor(type, value)) {
            const Engine::Reader::Place here(reader, label);
            reader.warn(expected);
            continue;
        }
        Json record = value.is_object() ? value : Json{{valueField(type), value}};
        // Booleans are stored as whole numbers: true becomes 1 and false 0.
        if (value.is_boolean()) record["val"] = int(value.get<bool>());
        // Set last, so that the label decides which property this is, even if an authored record
        // brings an id of its own.
        record["id"] = numberOf(*definition, "id");
        records.push_back(std::move(record));
    }
    return records;
}

/// Warns of properties that stand beside an item's "vars", and leaves them out.
void findStrayProperties(Json& item, const Json& definitions, Engine::Reader& reader, size_t number) {
    const Engine::Reader::Place here(reader, "items [" + std::to_string(number) + "]");
    for (const Json& definition : definitions) {
        const std::string label = textOf(definition, "label");
        // A property may have the same label as a field of InvItem. Beside "vars", that name means
        // the field, so it must stay.
        if (!item.contains(label) || Engine::fieldsOf<InvItem>().find(label)) continue;
        reader.warn("\"" + label + "\" belongs in its \"vars\"");
        item.erase(label);
    }
}

/// Fills in the fields that the author didn't set from the properties' definitions.
void complete(Json& records, const Json& definitions) {
    for (Json& own : records) {
        const auto definition = std::ranges::find_if(definitions, [&](const Json& one) {
            return one.is_object() && own.is_object() && numberOf(one, "id") == numberOf(own, "id");
        });
        // A record whose id has no definition stays as the author wrote it.
        if (definition == definitions.end()) continue;
        // Starts from the definition and lays the item's own fields over it. With {"id": 1,
        // "label": "order", "val": 5} and {"id": 1, "val": 2}, the label comes from the definition
        // and val is 2.
        Json entry = *definition;
        // These two say which categories a property applies to, which concerns the definition and
        // not an item's value. finish clears them in its defaults for the same reason.
        entry.erase("limitToCategories");
        entry.erase("categoryIDs");
        // The definition's translations don't apply to an item's own text.
        if (own.contains("textVal")) entry.erase("textValLineID");
        if (own.contains("popUps")) entry.erase("popUpsLineID");
        // Replaces whole fields: a nested object of the item takes the place of the definition's
        // and isn't merged with it.
        entry.update(own);
        own = std::move(entry);
    }
}

/// One property per definition, in that order, followed by any without a definition.
std::vector<InvVar> withDefaults(std::vector<InvVar> own, const std::vector<InvVar>& defaults) {
    std::vector<InvVar> all;
    all.reserve(defaults.size());
    for (const InvVar& one : defaults) {
        // If the definitions have ids 1, 2, 3 and the item has 3, 1, 9, the result is 1, 2, 3, 9,
        // where only 2 is a copy of the default.
        const auto found = std::ranges::find(own, one.id, &InvVar::id);
        all.push_back(found == own.end() ? one : std::move(*found));
        // Removes the entry that was just moved from, so that what remains in own at the end are
        // the entries that no definition took.
        if (found != own.end()) own.erase(found);
    }
    std::ranges::move(own, std::back_inserter(all));
    return all;
}

}

void InventoryManager::read(Engine::Reader& reader, const Json& from) {
    // The input is const, so the changes go into a copy. The definitions are read from the
    // original and stay untouched by them.
    Json whole = from;
    const auto definitions = from.find("invVars");
    const auto authored = whole.find("items");
    if (definitions != from.end() && definitions->is_array() && authored != whole.end() && authored->is_array()) {
        for (size_t i = 0; i < authored->size(); ++i) {
            Json& item = (*authored)[i];
            // Runs before "vars" is looked up, so the iterator is taken from the item in its final
            // form.
            if (item.is_object()) findStrayProperties(item, *definitions, reader, i);
            const auto vars = item.is_object() ? item.find("vars") : item.end();
            if (vars == item.end()) continue;
            const Engine::Reader::Place here(reader, "items [" + std::to_string(i) + "].vars");
            if (vars->is_object()) *vars = recordsOf(*vars, *definitions, reader);
            // Not an else: recordsOf has just turned an object into an array, which needs
            // completing too. Vars that were authored as an array come here directly.
            if (vars->is_array()) complete(*vars, *definitions);
        }
    }
    Asset::read(reader, whole);
    // Has to follow Asset::read, because it checks the filled lists and not the JSON.
    TellMistakes(reader);
}

void InventoryManager::TellMistakes(Engine::Reader& reader) {
    tellOfSharedNumbers(reader, "items", items, &InvItem::id, &InvItem::label);
    tellOfSharedNumbers(reader, "documents", documents, &Document::ID, &Document::title);
    tellOfSharedNumbers(reader, "objectives", objectives, &Objective::ID, &Objective::title);
    for (size_t i = 0; i < items.size(); ++i) {
        const InvItem& item = items[i];
        const Engine::Reader::Place here(reader, "items [" + std::to_string(i) + "]");
        if (item.label.empty()) reader.warn("it has no name, which is its \"label\"");
        // A negative binID means no category. A game that defines no categories gets no warnings
        // about them.
        if (item.binID >= 0 && !bins.empty() && !GetCategory(item.binID))
            reader.warn("there is no category " + std::to_string(item.binID) + " for its binID");
    }
}

void InventoryManager::finish() {
    // A copy, because invVars must keep its category limits while the values given to items carry
    // none.
    std::vector<InvVar> defaults = invVars;
    for (InvVar& one : defaults) {
        one.limitToCategories = false;
        one.categoryIDs.clear();
    }
    for (InvItem& item : items) {
        item.Upgrade();
        item.vars = withDefaults(std::move(item.vars), defaults);
        // The loop runs over the same list that Upgrade receives, so Upgrade must not add or
        // remove entries in it.
        for (InvInteraction& interaction : item.interactions) interaction.Upgrade(item.interactions);
        for (InvCombineInteraction& interaction : item.combineInteractions)
            interaction.Upgrade(item.combineInteractions);
    }
}

}
