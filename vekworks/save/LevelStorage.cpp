#include "vekworks/save/LevelStorage.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Numbers.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/save/remember/RememberTransform.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

using Engine::Scene;
using Engine::SceneObject;

// ---- Records

SingleLevelData* LevelStorage::GetLevelData(const std::string& sceneName) {
    const auto found = std::ranges::find(allLevelData, sceneName,
                                         [](const auto& data) -> const std::string& { return data.sceneName; });
    return found == allLevelData.end() ? nullptr : &*found;
}
SingleLevelData* LevelStorage::GetLevelData(int sceneNumber) {
    return firstWith(allLevelData, sceneNumber, &SingleLevelData::sceneNumber);
}
SingleLevelData* LevelStorage::Find(const std::string& sceneName, int sceneNumber) {
    return SceneInfo::IsReferredToByName() ? GetLevelData(sceneName) : GetLevelData(sceneNumber);
}
SingleLevelData* LevelStorage::GetLevelData() {
    return Find(SceneChanger::CurrentSceneName(), SceneChanger::CurrentSceneIndex());
}

namespace {

void removeFrom(std::vector<SingleLevelData>& all, const SingleLevelData* one) {
    if (one) all.erase(all.begin() + (one - all.data()));
}

}

void LevelStorage::ClearLevelData(int sceneIndex) {
    removeFrom(allLevelData, GetLevelData(sceneIndex));
}
void LevelStorage::ClearLevelData(const std::string& sceneName) {
    removeFrom(allLevelData, GetLevelData(sceneName));
}
void LevelStorage::ClearCurrentLevelData() {
    removeFrom(allLevelData, GetLevelData());
}

void LevelStorage::RemoveDataFromCurrentLevelData(int constantID) {
    if (SingleLevelData* data = GetLevelData()) data->RemoveDataForID(constantID);
}

int LevelStorage::UnusedID(int from) {
    std::unordered_set<int> used{0};
    for (const ConstantID* one : Engine::Scenes::findAll<ConstantID>(true)) used.insert(one->constantID);
    for (const SingleLevelData& level : KickStarter::levelStorage().allLevelData) {
        for (const TransformData& one : level.allTransformData) used.insert(one.objectID);
        for (const ScriptData& one : level.allScriptData) used.insert(one.objectID);
    }
    while (used.contains(from)) ++from;
    return from;
}

// ---- Saving a scene

LevelStorage::Place LevelStorage::MainScene() {
    return {SceneChanger::CurrentScene(), nullptr, KickStarter::sceneSettings(), KickStarter::localVariables()};
}
LevelStorage::Place LevelStorage::PlaceOf(SubScene& subScene) {
    return {subScene.object().scene(), &subScene, subScene.sceneSettings(), subScene.localVariables()};
}

void LevelStorage::StoreCurrentLevelData() {
    SaveSceneData(MainScene());
}
void LevelStorage::StoreSubSceneData(SubScene* subScene) {
    if (subScene) SaveSceneData(PlaceOf(*subScene));
}
void LevelStorage::StoreAllOpenLevelData() {
    StoreCurrentLevelData();
    for (const auto& subScene : KickStarter::sceneChanger().SubScenes()) StoreSubSceneData(subScene);
}

namespace {

/// Includes inactive objects, which no manager knows. Otherwise they would count as removed.
std::vector<RememberTransform*> placesIn(const Scene& scene) {
    std::vector<RememberTransform*> found;
    for (const SceneObject* root : scene.roots())
        for (RememberTransform* one : root->getAllBelow<RememberTransform>(true)) found.push_back(one);
    return found;
}

/// Objects held by a persistent player. They don't belong to any scene.
std::vector<RememberTransform*> heldObjects() {
    std::vector<RememberTransform*> held;
    const Player* player = KickStarter::player();
    if (!player || !SceneObjectExtensions::IsPersistent(&player->object())) return held;
    for (const auto& hand : {player->leftHandBone, player->rightHandBone})
        for (const SceneObject* object : hand ? hand->object().children() : std::vector<SceneObject*>())
            if (auto* one = object->get<RememberTransform>(); one && one->saveParent) held.push_back(one);
    return held;
}

bool isNumbered(const ConstantID& component) {
    if (component.constantID) return true;
    VekDebug::LogWarning(
        "Scene object " + component.object().name() + " was not saved because its Constant ID has not been set!",
        &component.object());
    return false;
}

template <class T>
int numberOf(const Engine::Ref<T>& component) {
    return component ? Serializer::GetConstantID(&component->object(), false) : 0;
}

}

void LevelStorage::SaveSceneData(const Place& place) {
    SingleLevelData data;
    for (const RememberTransform* one : placesIn(place.scene))
        if (isNumbered(*one)) data.allTransformData.push_back(one->SaveTransformData());
    for (Remember* one : ConstantID::GetComponents<Remember>(place.scene))
        if (one->isActive() && isNumbered(*one)) data.allScriptData.push_back({one->constantID, one->SaveData()});
    data.sceneNumber = place.subScene ? place.subScene->SceneIndex() : SceneChanger::CurrentSceneIndex();
    data.sceneName = place.subScene ? place.subScene->SceneName() : SceneChanger::CurrentSceneName();
    if (ActionListManager* lists = KickStarter::actionListManager())
        data.activeLists = lists->GetSaveData(place.subScene);
    if (const SceneSettings* settings = place.settings) {
        data.navMesh = numberOf(settings->navMesh);
        data.playerStart = numberOf(settings->defaultPlayerStart);
        data.sortingMap = numberOf(settings->sortingMap);
        data.onLoadCutscene = numberOf(settings->cutsceneOnLoad);
        data.onStartCutscene = numberOf(settings->cutsceneOnStart);
        data.tintMap = numberOf(settings->tintMap);
    }
    if (place.variables)
        data.localVariablesData =
            SaveSystem::CreateVariablesData(place.variables->localVars, false, VariableLocation::Local);
    if (SingleLevelData* before = Find(data.sceneName, data.sceneNumber))
        *before = std::move(data);
    else
        allLevelData.push_back(std::move(data));
}

void LevelStorage::StoreHeldObjects() {
    SingleLevelData* data = GetLevelData();
    for (const RememberTransform* one : data ? heldObjects() : std::vector<RememberTransform*>()) {
        if (!isNumbered(*one)) continue;
        data->allTransformData.push_back(one->SaveTransformData());
        for (Remember* part : one->object().getAll<Remember>())
            data->allScriptData.push_back({part->constantID, part->SaveData()});
    }
}

// ---- Restoring a scene

void LevelStorage::ReturnCurrentLevelData() {
    const SingleLevelData* data = GetLevelData();
    if (!data) return;
    LoadSceneData(*data, MainScene());
    AssetLoader::UnloadAssets();
}

void LevelStorage::RemoveOtherHeldObjects() {
    const SingleLevelData* data = GetLevelData();
    for (RememberTransform* one : data ? heldObjects() : std::vector<RememberTransform*>())
        if (one->saveScenePresence && std::ranges::find(data->allTransformData, one->constantID,
                                                        &TransformData::objectID) == data->allTransformData.end())
            Engine::destroy(&one->object());
}

void LevelStorage::ReturnSubSceneData(SubScene* subScene) {
    const SingleLevelData* data = subScene ? Find(subScene->SceneName(), subScene->SceneIndex()) : nullptr;
    if (!data) return;
    LoadSceneData(*data, PlaceOf(*subScene));
    AssetLoader::UnloadAssets();
}

namespace {

/// Passes each component the data with its constant ID.
void tell(const std::vector<Remember*>& components, const std::vector<ScriptData>& records, bool toActiveOnly) {
    std::unordered_multimap<int, Engine::Ref<Remember>> byNumber;
    for (Remember* one : components) byNumber.emplace(one->constantID, one);
    for (const ScriptData& record : records) {
        if (record.data.empty()) continue;
        for (auto [at, end] = byNumber.equal_range(record.objectID); at != end; ++at)
            if (Remember* one = at->second; one && (!toActiveOnly || one->isActive())) one->LoadData(record.data);
    }
}

}

/// `data` is a copy, because restoring it can store scenes.
void LevelStorage::LoadSceneData(SingleLevelData data, const Place& place) {
    if (ActionListManager* lists = KickStarter::actionListManager())
        lists->LoadData(data.activeLists, place.subScene);
    if (place.settings) UnloadSettings(data, *place.settings);
    UnloadTransformData(data, place);
    std::vector<Remember*> components = ConstantID::GetComponents<Remember>(place.scene);
    for (const RememberTransform* one : heldObjects())
        for (Remember* part : one->object().getAll<Remember>()) components.push_back(part);
    tell(components, data.allScriptData, true);
    if (place.variables && !data.localVariablesData.isMissing())
        SaveSystem::UnloadVariablesData(data.localVariablesData, place.variables->localVars, false,
                                        VariableLocation::Local);
}

void LevelStorage::UnloadSettings(const SingleLevelData& data, SceneSettings& settings) {
    const Scene& scene = settings.object().scene();
    if (auto* list = ConstantID::GetComponent<Cutscene>(data.onLoadCutscene, scene, false))
        settings.cutsceneOnLoad = list;
    if (auto* list = ConstantID::GetComponent<Cutscene>(data.onStartCutscene, scene, false))
        settings.cutsceneOnStart = list;
    auto* ground = ConstantID::GetComponent<NavigationMesh>(data.navMesh, scene, false);
    if (ground && settings.navigationMethod != Vek_NavigationMethod::EngineNavigation) settings.SetNavMesh(*ground);
    if (auto* start = ConstantID::GetComponent<PlayerStart>(data.playerStart, scene, false))
        settings.defaultPlayerStart = start;
    SceneSettings* main = KickStarter::sceneSettings();
    auto* sortingMap = ConstantID::GetComponent<SortingMap>(data.sortingMap, scene, false);
    if (sortingMap && main) main->SetSortingMap(sortingMap);
    if (auto* tintMap = ConstantID::GetComponent<TintMap>(data.tintMap, scene, false)) settings.SetTintMap(tintMap);
}

namespace {

bool bringsBack(const TransformData& record) {
    return record.bringBack && !record.savePrevented;
}

/// The first object with each constant ID.
std::unordered_map<int, RememberTransform*> byNumber(const Scene& scene) {
    std::unordered_map<int, RememberTransform*> found;
    for (RememberTransform* one : placesIn(scene)) found.emplace(one->constantID, one);
    for (RememberTransform* one : heldObjects()) found.emplace(one->constantID, one);
    return found;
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

void LevelStorage::UnloadTransformData(const SingleLevelData& data, const Place& place) {
    std::unordered_map<int, bool> isHere;  // according to the last record with this ID
    for (const TransformData& record : data.allTransformData) isHere[record.objectID] = !record.savePrevented;
    auto present = byNumber(place.scene);
    for (RememberTransform* one : placesIn(place.scene)) {
        const auto said = isHere.find(one->constantID);
        if (!one->saveScenePresence || (said != isHere.end() && said->second)) continue;
        KickStarter::sceneChanger().ScheduleForDeletion(&one->object());
    }

    if (KickStarter::settingsManager().saveAssetReferencesByAddress) {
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
    const auto present = byNumber(*scene());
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
            tell(copy.getAll<Remember>(), data.allScriptData, true);
        }
        load.release();
    }
    KickStarter::stateHandler().IgnoreNavMeshCollisions();
}

// ---- Persistent objects and players' own objects

namespace {

std::vector<ScriptData> save(const std::vector<Remember*>& components) {
    std::vector<ScriptData> records;
    for (Remember* one : components) {
        if (!isNumbered(*one)) continue;
        if (one->retainInPrefab)
            records.push_back({one->constantID, one->SaveData()});
        else
            VekDebug::LogWarning("Scene object " + one->object().name() +
                                     " was not saved because its Constant ID is not retained in its template!",
                                 one);
    }
    return records;
}

std::vector<Remember*> persistent() {
    return KickStarter::stateHandler().constantIDManager.GetPersistentButNotPlayerComponents<Remember>();
}

}

MainData& LevelStorage::SavePersistentData(MainData& mainData) {
    mainData.persistentScriptData = save(persistent());
    return mainData;
}
void LevelStorage::LoadPersistentData(const MainData& mainData) {
    tell(persistent(), mainData.persistentScriptData, false);
    AssetLoader::UnloadAssets();
}
PlayerData& LevelStorage::SavePlayerData(Player* player, PlayerData& playerData) {
    if (player) playerData.playerScriptData = save(player->object().getAllBelow<Remember>());
    return playerData;
}
void LevelStorage::LoadPlayerData(Player* player, const PlayerData& playerData) {
    if (!player) return;
    tell(player->object().getAllBelow<Remember>(), playerData.playerScriptData, false);
    AssetLoader::UnloadAssets();
}

}
