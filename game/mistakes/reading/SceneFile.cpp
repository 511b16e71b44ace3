/*
 * Reads a scene's JSON and finds an object's entry by going from the root down the names of its
 * parents.
 */
#include "game/mistakes/reading/SceneFile.h"

#include <nlohmann/json.hpp>

#include "engine/files/Files.h"
#include "engine/scene/SceneObject.h"
#include "game/mistakes/reading/SceneNames.h"

using Engine::Json;

Json ReadFileOf(const std::string& scene) {
    // Parses without exceptions and allows comments; bad text gives a discarded value, for which
    // EntryOf returns null.
    return Json::parse(Engine::Files::readPath(FileOf(scene)).value_or(""), nullptr, false, true);
}

const Json* EntryOf(const Engine::SceneObject& object, const Json& file) {
    const char* list = object.parent() ? "children" : "objects";
    const Json* above = object.parent() ? EntryOf(*object.parent(), file) : &file;
    if (!above || !above->is_object() || !above->contains(list)) return nullptr;
    // Among siblings of the same name the first wins. The pointer is into file, which must outlive
    // it.
    for (const Json& entry : (*above)[list])
        if (entry.is_object() && entry.contains("name") && entry["name"] == object.name()) return &entry;
    return nullptr;
}
