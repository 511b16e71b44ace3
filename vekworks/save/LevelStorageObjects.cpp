// Puts the objects of a scene back into their places. Objects that are missing are created from their templates.
#include <unordered_set>

#include "engine/core/Numbers.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::Scene;
using Engine::SceneObject;
using Engine::Template;

/// The first object with each constant ID.
std::unordered_map<int, RememberTransform*> LevelStorage::ByNumber(const Scene& scene) {
    std::unordered_map<int, RememberTransform*> found;
    for (RememberTransform* one : ObjectsIn(scene)) found.emplace(one->constantID, one);
    for (RememberTransform* one : HeldObjects()) found.emplace(one->constantID, one);
    return found;
}

namespace {

void put(SceneObject& object, Scene& scene) {
    if (&object.scene() != &scene) Engine::Scenes::move(object, scene);
}

void restore(RememberTransform& one, const TransformData& record, Scene& scene) {
    // It was taken out of something that has been removed since.
    if (KickStarter::sceneChanger().IsScheduledForDeletion(one.object())) one.object().setParent(nullptr);
    one.LoadTransformData(record);
    if (!one.object().parent()) put(one.object(), scene);  // it is no longer held
}

}

void LevelStorage::UnloadTransformData(const Room& room, Scene& scene) {
    std::unordered_map<int, bool> isHere;  // according to the last record with this ID
    for (const TransformData& record : room->allTransformData) isHere[record.objectID] = !record.savePrevented;
    auto present = ByNumber(scene);
    const Objects held = HeldObjects();
    for (RememberTransform* one : ObjectsIn(scene)) {
        const int id = one->constantID;
        const auto said = isHere.find(id);
        const bool wasTaken = id && said == isHere.end() && firstWith(held, id, &RememberTransform::constantID);
        const bool isMissing = one->saveScenePresence && (said == isHere.end() || !said->second);
        if (wasTaken || isMissing) KickStarter::sceneChanger().ScheduleForDeletion(&one->object());
    }
    for (const TransformData& record : room->allTransformData) {
        RememberTransform*& one = present[record.objectID];
        if (!one && record.bringBack && !record.savePrevented) one = Bring(record, room, scene);
        if (one) restore(*one, record, scene);
    }
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
}

// ---- Objects that are missing

namespace {

/// The template with the object's constant ID, or with the ID that all copies of the template share.
const Template* templateOf(const TransformData& record) {
    const int wanted = record.linkedPrefabID ? record.linkedPrefabID : record.objectID;
    for (const char* folder : {"SaveableData", ""})
        for (const std::string& address : Engine::Assets::addressesBelow(folder)) {
            if (!Template::isIn(Engine::Assets::fileOf(address))) continue;
            const auto* original = Engine::Assets::load<Template>(address);
            const auto* own =
                original && !original->isBeingMade() ? original->object().get<RememberTransform>() : nullptr;
            if (own && own->constantID == wanted) return original;
        }
    VekDebug::LogWarning("Could not restore the object with ID = " + Engine::textOfNumber(record.objectID) +
                         ", as no template with that ID was found");
    return nullptr;
}

RememberTransform* copyOf(const Template* original, const TransformData& record, Scene& scene) {
    if (!original) return nullptr;
    SceneObject& copy = original->make();
    put(copy, scene);
    auto* own = copy.get<RememberTransform>();
    if (own && own->constantID != record.objectID)
        for (ConstantID* one : copy.getAll<ConstantID>()) one->constantID = record.objectID;
    return own;
}

Scene* sceneWith(int handle) {
    for (const auto& one : Engine::Scenes::loaded())
        if (one->handle() == handle) return one.get();
    return nullptr;
}

}

/// Null if there is no template, or if it has to be loaded first: then the object comes later.
RememberTransform* LevelStorage::Bring(const TransformData& record, const Room& room, Scene& scene) {
    if (!AssetLoader::isByAddress() || record.assetAddress.empty())
        return copyOf(templateOf(record), record, scene);
    const Engine::AssetLoad load = Engine::Assets::loadAsync(record.assetAddress);
    if (load.isDone()) return copyOf(load.result<Template>(), record, scene);
    arrivals.Await(record.assetAddress, [this, &record, room, handle = scene.handle()](Engine::Asset* found) {
        Scene* there = sceneWith(handle);  // null if it has been closed
        if (there) UnloadTransformDataByAddress(dynamic_cast<Template*>(found), record, *room, *there);
    });
    return nullptr;
}

/// Places an object that comes later than the others, and what stands on it. Then it and its parts are told what they were
/// like.
void LevelStorage::UnloadTransformDataByAddress(const Template* original, const TransformData& record,
                                                const SingleLevelData& room, Scene& scene) {
    RememberTransform* late = copyOf(original, record, scene);
    if (!late) return;
    restore(*late, record, scene);
    std::unordered_set<int> parts;
    for (const ConstantID* part : late->object().getAllBelow<ConstantID>(true)) parts.insert(part->constantID);
    const auto present = ByNumber(scene);
    for (const TransformData& other : room.allTransformData)
        if (const auto found = present.find(other.objectID);
            other.parentID && parts.contains(other.parentID) && found != present.end())
            restore(*found->second, other, scene);
    Tell(late->object().getAllBelow<Remember>(), room.allScriptData, true);
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
}

}
