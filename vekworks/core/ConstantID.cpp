/*
 * Keeps track of enabled ConstantIDs and finds objects by number, class or scene. Components enter
 * the manager in onEnabled and onStart and leave it in onDisabled, except those of persistent
 * menus, which have a list of their own. The static lookups pass on to this one manager, which
 * belongs to the state handler; lookups by number and scene don't search the menu list. The rest
 * turns lists into text for save data and back.
 */
#include "vekworks/core/ConstantID.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/ui/Canvas.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::SceneObject;

// ---- Registering

ConstantIDManager& ConstantID::manager() {
    return KickStarter::stateHandler().constantIDManager;
}

void ConstantID::onEnabled() {
    manager().Register(this);
}
void ConstantID::onStart() {
    manager().Register(this);
}
void ConstantID::onDisabled() {
    manager().Unregister(this);
}

namespace {

/// Remember components on persistent menus. They are saved even while their menu is off.
bool belongsToMenu(const ConstantID& constantID) {
    SceneObject& root = constantID.object().root();
    return dynamic_cast<const Remember*>(&constantID) && SceneObjectExtensions::IsPersistent(&root) &&
           root.get<Engine::Canvas>();
}

}

void ConstantIDManager::Register(ConstantID* constantID) {
    (belongsToMenu(*constantID) ? menuConstantIDs : constantIDs).add(constantID);
}

void ConstantIDManager::Unregister(ConstantID* constantID) {
    if (!belongsToMenu(*constantID)) constantIDs.remove(constantID);
}

// ---- Lookup

namespace {

bool subScenesAreOpen() {
    return KickStarter::sceneChanger().SubScenesAreOpen();
}

}

// `fits` is part of the match: if two objects have number 7 and only the second has the wanted
// component, the second is found. With sub-scenes open and priority asked for, one in the active
// or persistent scene wins even if another was registered earlier; that other is the fallback.
ConstantID* ConstantIDManager::Find(int value, bool prioritisePersistentOrMainScene, const Fits& fits) const {
    if (!value) return nullptr;
    ConstantID* elsewhere = nullptr;
    const bool prioritise = prioritisePersistentOrMainScene && subScenesAreOpen();
    for (ConstantID* one : constantIDs) {
        if (one->constantID != value || !fits(*one)) continue;
        if (!prioritise || EngineVersionHandler::ObjectIsInActiveScene(&one->object(), true)) return one;
        if (!elsewhere) elsewhere = one;
    }
    return elsewhere;
}

ConstantID* ConstantIDManager::Find(int value, const Engine::Scene& scene, bool sceneOnlyPrioritises,
                                    const Fits& fits) const {
    // With no sub-scene open, the scene isn't compared, and the first match is returned even if
    // only that scene was asked for. Zero also ends here, as the other Find returns null for it.
    if (!value || !subScenesAreOpen()) return Find(value, false, fits);
    ConstantID* elsewhere = nullptr;
    for (ConstantID* one : constantIDs) {
        if (one->constantID != value || !fits(*one)) continue;
        if (&one->object().scene() == &scene) return one;
        if (!elsewhere) elsewhere = one;
    }
    return sceneOnlyPrioritises ? elsewhere : nullptr;
}

Engine::Object* ConstantIDManager::GetComponent(int value, const Engine::Class& type,
                                                bool prioritisePersistentOrMainScene) const {
    const ConstantID* found = Find(value, prioritisePersistentOrMainScene,
                                   [&](const ConstantID& one) { return one.object().get(type) != nullptr; });
    return found ? found->object().get(type) : nullptr;
}

namespace {

// Collects objects in the order they are found, each one once. An object can have several
// ConstantIDs, since Remember components are ConstantIDs too, and without this its components
// would be listed once for each.
class EachOnce {
public:
    void add(SceneObject& object) {
        if (seen.insert(&object).second) objects.push_back(&object);
    }
    std::vector<SceneObject*> objects;

private:
    std::unordered_set<const SceneObject*> seen;
};

}

ConstantIDManager::Objects ConstantIDManager::objects(std::optional<int> value, const Engine::Scene* scene) const {
    // Zero means no number and finds nothing, while nullopt means that the number doesn't matter.
    if (value == 0) return {};
    // A search by number ignores the scene while no sub-scene is open, as Find does. A search by
    // scene alone keeps its filter, or it would return the objects of every scene.
    if (value && !subScenesAreOpen()) scene = nullptr;
    EachOnce found;
    for (const ConstantID* one : constantIDs) {
        SceneObject& object = one->object();
        if ((!value || one->constantID == *value) && (!scene || &object.scene() == scene)) found.add(object);
    }
    return found.objects;
}

ConstantIDManager::Objects ConstantIDManager::PersistentObjects() const {
    EachOnce found;
    for (const ConstantID* one : constantIDs) {
        SceneObject& object = one->object();
        if (SceneObjectExtensions::IsPersistent(&object) && !object.getAbove<Player>()) found.add(object);
    }
    // These need no test, because Register only puts persistent ones in this list. An object that
    // was already found above isn't added again.
    for (const ConstantID* one : menuConstantIDs) found.add(one->object());
    return found.objects;
}

// Passes true for priority, so with sub-scenes open the active scene and persistent objects come
// first. The overload for a class does the same.
ConstantID* ConstantID::GetComponent(int constantIDValue) {
    return manager().GetConstantID(constantIDValue, true);
}

Engine::Object* ConstantID::GetComponent(int constantIDValue, const Engine::Class& type) {
    return manager().GetComponent(constantIDValue, type, true);
}

ConstantID* ConstantID::GetComponent(int constantIDValue, const Engine::Scene& scene, bool sceneOnlyPrioritises) {
    return manager().GetConstantID(constantIDValue, scene, sceneOnlyPrioritises);
}

// ---- Lists in save data

namespace {

/// Empty if any part can't be parsed.
template <class T, class Read>
std::optional<std::vector<T>> listIn(const std::string& text, Read read) {
    if (text.empty()) return std::nullopt;
    std::vector<T> list;
    for (const std::string_view piece : Engine::split(text, '|')) {
        const std::optional<T> one = read(piece);
        // One bad piece rejects the whole list. If it were skipped, "1|x|3" would give two
        // numbers, and the 3 would stand in the wrong place.
        if (!one) return std::nullopt;
        list.push_back(*one);
    }
    return list;
}

}

std::optional<std::vector<bool>> ConstantID::StringToBoolArray(const std::string& text) {
    // Everything but the exact text "False" counts as true, so "False|True|false" gives false,
    // true, true, and no piece is ever invalid.
    return listIn<bool>(text, [](std::string_view piece) { return std::optional(piece != "False"); });
}
std::optional<std::vector<int>> ConstantID::StringToIntArray(const std::string& text) {
    return listIn<int>(text, Engine::numberOfText<int>);
}
std::optional<std::vector<float>> ConstantID::StringToFloatArray(const std::string& text) {
    return listIn<float>(text, Engine::numberOfText<float>);
}
std::optional<std::vector<std::string>> ConstantID::StringToStringArray(const std::string& text) {
    // The text is split before PrepareStringForLoading is applied to the pieces, so a "|" that
    // this call might put into one isn't taken for a separator.
    return listIn<std::string>(text, [](std::string_view piece) {
        return std::optional(AdvGame::PrepareStringForLoading(std::string(piece)));
    });
}

std::string ConstantID::ArrayToString(const std::vector<std::string>& list) {
    return Engine::joined(list, "|", AdvGame::PrepareStringForSaving);
}
std::string ConstantID::ArrayToString(const std::vector<bool>& list) {
    return Engine::joined(list, "|", [](bool one) { return one ? "True" : "False"; });
}
std::string ConstantID::ArrayToString(const std::vector<int>& list) {
    return Engine::joined(list, "|", Engine::textOfNumber<int>);
}
std::string ConstantID::ArrayToString(const std::vector<float>& list) {
    return Engine::joined(list, "|", Engine::textOfNumber<float>);
}

}
