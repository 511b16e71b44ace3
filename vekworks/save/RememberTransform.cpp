/*
 * Gives an object that was spawned from a template an ID of its own, by counting up from a fixed
 * start until neither a live component nor a record in the level storage has that number.
 */
#include "vekworks/save/RememberTransform.h"

#include "engine/core/Numbers.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/LevelStorage.h"

namespace Vek {

namespace {

bool isStored(int id) {
    const LevelStorage* storage = KickStarter::levelStorage();
    if (!storage) return false;
    for (const SingleLevelData& scene : storage->allLevelData) {
        for (const TransformData& one : scene.allTransformData)
            if (one.objectID == id) return true;
        for (const ScriptData& one : scene.allScriptData)
            if (one.objectID == id) return true;
    }
    return false;
}

}

void RememberTransform::OnSpawn() {
    if (!linkedPrefabID) return;
    // Stored records count too, because an object that isn't spawned now may still have saved data
    // under its ID.
    int id = 1'000'000;  // above those that authors give
    while (ConstantID::GetComponent(id) || isStored(id)) ++id;
    for (ConstantID* number : object().getAll<ConstantID>()) number->constantID = id;
    VekDebug::Log("Spawned new instance of " + object().name() + ", given new ID: " + Engine::textOfNumber(id),
                  &object());
}

}
