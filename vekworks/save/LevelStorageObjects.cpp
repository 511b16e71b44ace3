// Puts the objects of a scene back into their places. Objects that are missing are created from their templates.
#include "engine/core/Numbers.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::Scene;
using Engine::SceneObject;

namespace {

bool bringsBack(const TransformData& record) {
    return record.bringBack && !record.savePrevented;
}

void put(SceneObject& object, Scene& scene) {
    if (&object.scene() != &scene) Engine::Scenes::move(object, scene);
}

void restore(RememberTransform& one, const TransformData& record, Scene& scene) {
    one.LoadTransformData(record);
    if (!one.object().parent()) put(one.object(), scene);  // it is no longer held
}

void renumber(const SceneObject& object, int id) {
    for (ConstantID* one : object.getAll<ConstantID>()) one->constantID = id;
}

}

/// The first object with each constant ID.
std::unordered_map<int, RememberTransform*> LevelStorage::ByNumber(const Scene& scene) {
    std::unordered_map<int, RememberTransform*> found;
    for (RememberTransform* one : ObjectsIn(scene)) found.emplace(one->constantID, one);
    for (RememberTransform* one : HeldObjects()) found.emplace(one->constantID, one);
    return found;
}

void LevelStorage::UnloadTransformData(const SingleLevelData& data, const Place& place) {
    std::unordered_map<int, bool> isHere;  // according to the last record with this ID
    for (const TransformData& record : data.allTransformData) isHere[record.objectID] = !record.savePrevented;
    auto present = ByNumber(place.scene);
    for (RememberTransform* one : ObjectsIn(place.scene)) {
        const auto said = isHere.find(one->constantID);
        if (!one->saveScenePresence || (said != isHere.end() && said->second)) continue;
        KickStarter::sceneChanger().ScheduleForDeletion(&one->object());
    }

    if (AssetLoader::isByAddress()) {
        const int handle = place.scene.handle();
        std::erase_if(arriving, [&](auto& one) {
            if (one.first == handle) one.second.stop();
            return !one.second.isRunning();
        });
        arriving.emplace_back(handle, startRoutine(UnloadTransformDataByAddress(data, handle)));
        return;
    }
    for (const TransformData& record : data.allTransformData) {
        const auto found = present.find(record.objectID);
        RememberTransform* one = found != present.end() ? found->second : nullptr;
        if (!one && bringsBack(record)) present[record.objectID] = one = Bring(record, place.scene);
        if (one) restore(*one, record, place.scene);
    }
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
}

/// Creates the object from the template with its constant ID, or with the ID that all copies of the template share.
RememberTransform* LevelStorage::Bring(const TransformData& record, Scene& scene) {
    const int wanted = record.linkedPrefabID ? record.linkedPrefabID : record.objectID;
    for (const char* folder : {"SaveableData", ""})
        for (const std::string& address : Engine::Assets::addressesBelow(folder)) {
            const auto* original = dynamic_cast<Engine::Template*>(Engine::Assets::load(address));
            const auto* own =
                original && original->isComplete() ? original->object().get<RememberTransform>() : nullptr;
            if (!own || own->constantID != wanted) continue;
            SceneObject& copy = original->make();
            put(copy, scene);
            if (record.linkedPrefabID) renumber(copy, record.objectID);
            return copy.get<RememberTransform>();
        }
    VekDebug::LogWarning("Could not restore the object with ID = " + Engine::textOfNumber(record.objectID) +
                         ", as no template with that ID was found");
    return nullptr;
}

Engine::Routine LevelStorage::UnloadTransformDataByAddress(SingleLevelData data, int sceneHandle) {
    const auto scene = [sceneHandle]() -> Scene* {  // null if it has been closed
        for (const auto& one : Engine::Scenes::loaded())
            if (one->handle() == sceneHandle) return one.get();
        return nullptr;
    };
    if (!scene()) co_return;
    std::vector<const TransformData*> missing;
    const auto present = ByNumber(*scene());
    for (const TransformData& record : data.allTransformData) {
        if (const auto found = present.find(record.objectID); found != present.end())
            restore(*found->second, record, *scene());
        else if (bringsBack(record))
            missing.push_back(&record);
    }
    for (const TransformData* record : missing) {
        Engine::AssetLoad load = Engine::Assets::loadAsync(record->assetAddress);
        co_await finished(load);
        if (!scene()) co_return;
        if (const auto* original = load.result<Engine::Template>()) {
            SceneObject& copy = original->make();
            put(copy, *scene());
            renumber(copy, record->objectID);
            if (auto* one = copy.get<RememberTransform>()) one->LoadTransformData(*record);
            Tell(copy.getAll<Remember>(), data.allScriptData, true);
        }
        load.release();
    }
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
}

}
