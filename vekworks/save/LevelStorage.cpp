/*
 * Keeps one record for each stored scene and moves state between these records and the open
 * scenes. Saving gathers objects, component data, action lists, settings and local variables into
 * a new record, which replaces the scene's earlier one. Restoring copies the record and hands its
 * parts back in a fixed order, with objects before the components' data. Records and components
 * find each other by number, where 0 means that none is set. What a persistent player holds
 * belongs to no scene and is handled separately, as is the data of persistent objects and players,
 * which goes into the main and player records.
 */
#include "vekworks/save/LevelStorage.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/Hash.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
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
    // Compares the name alone. The result points into the vector, so it is valid only until a
    // record is added or removed.
    const auto found = std::ranges::find(allLevelData, sceneName,
                                         [](const auto& data) -> const std::string& { return data.sceneName; });
    return found == allLevelData.end() ? nullptr : &*found;
}
SingleLevelData* LevelStorage::GetLevelData(int sceneNumber) {
    return firstWith(allLevelData, sceneNumber, &SingleLevelData::sceneNumber);
}
SingleLevelData* LevelStorage::Find(const SceneId& scene) {
    // Gives null if the scene has never been stored, which callers take as nothing to restore.
    for (SingleLevelData& data : allLevelData)
        if (scene == SceneId{data.sceneNumber, data.sceneName}) return &data;
    return nullptr;
}
SingleLevelData* LevelStorage::GetLevelData() {
    return Find(SceneChanger::CurrentSceneId());
}

namespace {

void removeFrom(std::vector<SingleLevelData>& all, const SingleLevelData* one) {
    // The distance from the start of the vector is the index, so the pointer must come from this
    // same vector: the third record lies 2 after data() and is erased at begin() + 2. Null, for a
    // scene without a record, changes nothing.
    if (one) all.erase(all.begin() + (one - all.data()));
}

}

void LevelStorage::ClearAllLevelData() {
    allLevelData.clear();
    // What is still loading was named by the old data, so it must not be put in place afterwards.
    arrivals.Forget();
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
    // 0 counts as used from the start because it stands for a missing number.
    std::unordered_set<int> used{0};
    for (const ConstantID* one : Engine::Scenes::findAll<ConstantID>(true)) used.insert(one->constantID);
    // Scenes that aren't open count too. Otherwise a new object could get the number of one stored
    // elsewhere and be mistaken for it.
    for (const SingleLevelData& level : KickStarter::levelStorage().allLevelData) {
        for (const TransformData& one : level.allTransformData) used.insert(one.objectID);
        for (const ScriptData& one : level.allScriptData) used.insert(one.objectID);
    }
    while (used.contains(from)) ++from;
    // With 5 and 6 in use, a search from 5 gives 7. The number isn't reserved: a second call gives
    // the same one until a component or record has it.
    return from;
}

// ---- Saving a scene

LevelStorage::Place LevelStorage::MainScene() {
    // The null marks the main scene; SaveSceneData then takes the id from the scene changer.
    return {SceneChanger::CurrentScene(), nullptr, KickStarter::sceneSettings(), KickStarter::localVariables()};
}
LevelStorage::Place LevelStorage::PlaceOf(SubScene& subScene) {
    return {subScene.object().scene(), &subScene, subScene.sceneSettings(), subScene.localVariables()};
}

void LevelStorage::StoreCurrentLevelData() {
    // Raised before anything is read, so what the listeners change still gets into the record.
    onStore.raise();
    SaveSceneData(MainScene());
}
void LevelStorage::StoreSubSceneData(SubScene* subScene) {
    if (subScene) SaveSceneData(PlaceOf(*subScene));
}
void LevelStorage::StoreAllOpenLevelData() {
    StoreCurrentLevelData();
    for (const auto& subScene : KickStarter::sceneChanger().SubScenes()) StoreSubSceneData(subScene);
    const bool staysBehind = KickStarter::saveSystem().loadingGame() == LoadingGame::JustSwitchingPlayer;
    // Has to come after the current scene is stored: it appends to that scene's record, and
    // storing the scene would replace the record and lose the additions.
    if (staysBehind) StoreHeldObjects();
}

namespace {

bool isNumbered(const ConstantID& component) {
    // A component without a number is skipped with a warning, since its data couldn't be matched
    // to it on loading. The rest of the scene is still saved.
    if (component.constantID) return true;
    VekDebug::LogWarning(
        "Scene object " + component.object().name() + " was not saved because its Constant ID has not been set!",
        &component.object());
    return false;
}

template <class T>
int numberOf(const Engine::Ref<T>& component) {
    // An empty reference is stored as 0.
    return component ? Serializer::GetConstantID(&component->object(), false) : 0;
}

/// The parts of a template's copies all have the same numbers. Their records don't, so that each copy gets its own.
int recordNumber(const Remember& component) {
    const auto* whole = component.object().getAbove<RememberTransform>();
    // The top object of a copy keeps its own number, which already differs from copy to copy. Only
    // the parts below it need a combined one.
    const bool isPartOfCopy = whole && whole->linkedPrefabID && &whole->object() != &component.object();
    if (!isPartOfCopy) return component.constantID;
    // Part 7 of copy 12 is hashed from "12:7" and the same part of copy 13 from "13:7". The colon
    // keeps copy 1 with part 23 apart from copy 12 with part 3. The result depends only on the two
    // numbers, so saving and loading arrive at the same one.
    return int(Engine::hash32(std::to_string(whole->constantID) + ":" + std::to_string(component.constantID)));
}

bool stays(const SceneObject& object) {
    // An object that is about to be deleted still exists, but must not be recorded as present.
    return !KickStarter::sceneChanger().IsScheduledForDeletion(object);
}

}

/// Includes inactive objects, which no manager knows. Otherwise they would count as removed.
LevelStorage::Objects LevelStorage::ObjectsIn(const Scene& scene) {
    Objects found;
    for (const SceneObject* root : scene.roots())
        for (RememberTransform* one : root->getAllBelow<RememberTransform>(true))
            if (stays(one->object())) found.push_back(one);
    return found;
}

LevelStorage::Objects LevelStorage::HeldBy(const Player& player) {
    Objects held;
    for (const auto& hand : {player.leftHandBone, player.rightHandBone})
        for (const SceneObject* object : hand ? hand->object().children() : std::vector<SceneObject*>())
            if (auto* one = object->get<RememberTransform>(); one && stays(*object)) held.push_back(one);
    return held;
}

/// Objects held by a persistent player. They don't belong to any scene.
LevelStorage::Objects LevelStorage::HeldObjects() {
    const Player* player = KickStarter::player();
    // If the player isn't persistent, the result is empty: what they hold is part of their scene,
    // and ObjectsIn finds it there.
    return player && SceneObjectExtensions::IsPersistent(&player->object()) ? HeldBy(*player) : Objects();
}

void LevelStorage::SaveSceneData(const Place& place) {
    // Puts everything that is still loading in place first, so that the record shows the finished
    // state and not one halfway through a restore.
    arrivals.TakeAll();
    SingleLevelData data;
    for (const RememberTransform* one : ObjectsIn(place.scene))
        if (isNumbered(*one)) data.allTransformData.push_back(one->SaveTransformData());
    // Unlike the transforms above, data is taken from active components only. Activity is tested
    // first, so an inactive component without a number causes no warning.
    for (Remember* one : ConstantID::GetComponents<Remember>(place.scene))
        if (one->isActive() && isNumbered(*one))
            data.allScriptData.push_back({recordNumber(*one), one->SaveData()});
    const SceneId id = place.subScene ? place.subScene->Id() : SceneChanger::CurrentSceneId();
    data.sceneNumber = id.number;
    data.sceneName = id.name;
    // Limited to the lists of this place, so a sub-scene's lists don't end up in the main scene's
    // record.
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
    // The new record is complete before it replaces the old one, and each scene id keeps a single
    // record. Replacing it leaves the other records where they are, while adding one may move them
    // all.
    if (SingleLevelData* before = Find(id))
        *before = std::move(data);
    else
        allLevelData.push_back(std::move(data));
}

void LevelStorage::StoreHeldObjects() {
    SingleLevelData* data = GetLevelData();
    // Without a record for the current scene there is nothing to append to, and the loop runs over
    // an empty list.
    for (const RememberTransform* one : data ? HeldObjects() : Objects()) {
        if (!isNumbered(*one)) continue;
        // Appended without a check for duplicates, so this may run only once after the scene has
        // been stored.
        data->allTransformData.push_back(one->SaveTransformData());
        for (Remember* part : one->object().getAllBelow<Remember>())
            if (isNumbered(*part)) data->allScriptData.push_back({recordNumber(*part), part->SaveData()});
    }
}

// ---- Restoring a scene

void LevelStorage::ReturnCurrentLevelData() {
    const SingleLevelData* data = GetLevelData();
    if (!data) return;
    // Works on a copy that is shared with what is still to arrive, so the record in the storage
    // can be replaced or cleared without changing the data being restored.
    LoadSceneData(std::make_shared<SingleLevelData>(*data), MainScene());
    AssetLoader::UnloadAssets();
}

// Finds held objects that the scene's record contradicts and destroys them, so that none exists
// twice. The scene's objects are split first: those below a player are candidates, the others show
// what is already back in its place.
void LevelStorage::RemoveOtherHeldObjects() {
    const SingleLevelData* data = GetLevelData();
    if (!data) return;
    Objects own, taken;  // of the scene, and by players who aren't played any more
    for (RememberTransform* one : ObjectsIn(SceneChanger::CurrentScene()))
        (one->object().getAbove<Player>() ? taken : own).push_back(one);
    const auto isBack = [&](const RememberTransform* one) {
        // True if the scene has its own object with the same number, which makes the held one a
        // duplicate. Number 0 is excluded, or all objects without a number would count as the
        // same.
        return one->constantID && firstWith(own, one->constantID, &RememberTransform::constantID);
    };
    const auto isElsewhere = [&](const RememberTransform* one) {
        const auto isIn = [one](const SingleLevelData& level) {
            return firstWith(level.allTransformData, one->constantID, &TransformData::objectID) != nullptr;
        };
        // If lamp 40 is in this scene's record, it stays in the hand. If it is missing here but
        // listed for another scene, it belongs there and has to go. With saveScenePresence,
        // missing here is enough.
        return !isIn(*data) && (one->saveScenePresence || std::ranges::any_of(allLevelData, isIn));
    };
    // Gathered before anything is destroyed, because the checks still read the objects in these
    // lists.
    std::vector<Engine::Ref<SceneObject>> others;
    for (const RememberTransform* one : taken)
        if (isBack(one)) others.emplace_back(&one->object());
    for (const RememberTransform* one : HeldObjects())
        if (isBack(one) || isElsewhere(one)) others.emplace_back(&one->object());
    for (const auto& one : others) Engine::destroyNow(one);  // the game may be saved in this frame
}

void LevelStorage::ReturnSubSceneData(SubScene* subScene) {
    // Both a null sub-scene and one that was never stored end here without a change.
    const SingleLevelData* data = subScene ? Find(subScene->Id()) : nullptr;
    if (!data) return;
    LoadSceneData(std::make_shared<SingleLevelData>(*data), PlaceOf(*subScene));
    AssetLoader::UnloadAssets();
}

/// Passes each component its data. Older saves don't tell the parts of copies apart.
void LevelStorage::Tell(const std::vector<Remember*>& components, const std::vector<ScriptData>& records,
                        bool toActiveOnly) {
    // Several components can share a number, and each of them then gets the record.
    std::unordered_multimap<int, Engine::Ref<Remember>> byNumber;
    for (Remember* one : components) {
        int number = recordNumber(*one);
        // Part 7 of copy 12 first looks for the record hashed from "12:7". If there is none, it
        // falls back to plain 7, so all copies of that part get the same data.
        if (number != one->constantID && !firstWith(records, number, &ScriptData::objectID))
            number = one->constantID;
        byNumber.emplace(number, one);
    }
    // Runs in the order of the records, so components are told in the order in which they were
    // saved.
    for (const ScriptData& record : records) {
        if (record.data.empty()) continue;
        // Checked right before each call, since loading an earlier record may have destroyed a
        // component or switched it on or off.
        for (auto [at, end] = byNumber.equal_range(record.objectID); at != end; ++at)
            if (Remember* one = at->second; one && (!toActiveOnly || one->isActive())) one->LoadData(record.data);
    }
}

void LevelStorage::LoadSceneData(const Room& room, const Place& place) {
    if (ActionListManager* lists = KickStarter::actionListManager())
        lists->LoadData(room->activeLists, place.subScene);
    if (place.settings) UnloadSettings(*room, *place.settings);
    UnloadTransformData(room, place.scene);
    // Collected only after the transforms are restored, so that the list matches the objects as
    // they are now.
    std::vector<Remember*> components = ConstantID::GetComponents<Remember>(place.scene);
    // The record may also hold data of objects in the player's hands, added by StoreHeldObjects.
    // They aren't found in the scene, so their components are added here.
    for (const RememberTransform* one : HeldObjects())
        for (Remember* part : one->object().getAllBelow<Remember>()) components.push_back(part);
    // Active components only, as in SaveSceneData.
    Tell(components, room->allScriptData, true);
    if (place.variables && !room->localVariablesData.isMissing())
        SaveSystem::UnloadVariablesData(room->localVariablesData, place.variables->localVars, false,
                                        VariableLocation::Local);
}

void LevelStorage::UnloadSettings(const SingleLevelData& data, SceneSettings& settings) {
    const Scene& scene = settings.object().scene();
    // Here and below, a number that finds no component in this scene leaves the present setting as
    // it is.
    if (auto* list = ConstantID::GetComponent<Cutscene>(data.onLoadCutscene, scene, false))
        settings.cutsceneOnLoad = list;
    if (auto* list = ConstantID::GetComponent<Cutscene>(data.onStartCutscene, scene, false))
        settings.cutsceneOnStart = list;
    auto* ground = ConstantID::GetComponent<NavigationMesh>(data.navMesh, scene, false);
    // The stored mesh isn't applied when the scene uses the engine's own navigation.
    if (ground && settings.navigationMethod != Vek_NavigationMethod::EngineNavigation) settings.SetNavMesh(*ground);
    if (auto* start = ConstantID::GetComponent<PlayerStart>(data.playerStart, scene, false))
        settings.defaultPlayerStart = start;
    SceneSettings* main = KickStarter::sceneSettings();
    auto* sortingMap = ConstantID::GetComponent<SortingMap>(data.sortingMap, scene, false);
    if (sortingMap && main) main->SetSortingMap(sortingMap);
    if (auto* tintMap = ConstantID::GetComponent<TintMap>(data.tintMap, scene, false)) settings.SetTintMap(tintMap);
}

// ---- Persistent objects and players' own objects

namespace {

std::vector<ScriptData> save(const std::vector<Remember*>& components) {
    std::vector<ScriptData> records;
    for (Remember* one : components) {
        if (!isNumbered(*one)) continue;
        // Uses the plain number even for parts of copies, and Tell finds it through its fallback.
        // The number has to be retained in the template, or a new copy couldn't be matched to its
        // data.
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
    // Players are left out because their components are saved with their own PlayerData.
    return KickStarter::stateHandler().constantIDManager.GetPersistentButNotPlayerComponents<Remember>();
}

}

MainData& LevelStorage::SavePersistentData(MainData& mainData) {
    mainData.persistentScriptData = save(persistent());
    return mainData;
}
void LevelStorage::LoadPersistentData(const MainData& mainData) {
    // Inactive components are told as well, since save() doesn't leave them out either.
    Tell(persistent(), mainData.persistentScriptData, false);
    AssetLoader::UnloadAssets();
}
PlayerData& LevelStorage::SavePlayerData(Player* player, PlayerData& playerData) {
    arrivals.TakeAll();
    if (!player) return playerData;
    std::vector<Remember*> own = player->object().getAllBelow<Remember>();
    // Takes out each held object with everything below it. Otherwise its data would be stored
    // twice, with the scene and with the player.
    for (const RememberTransform* held : HeldBy(*player))  // they are stored with a scene
        std::erase_if(own, [&](const Remember* one) { return one->object().isPartOf(held->object()); });
    playerData.playerScriptData = save(own);
    return playerData;
}
void LevelStorage::LoadPlayerData(Player* player, const PlayerData& playerData) {
    // Without a player the data is left unused, just as SavePlayerData then returns its record
    // unchanged.
    if (!player) return;
    Tell(player->object().getAllBelow<Remember>(), playerData.playerScriptData, false);
    AssetLoader::UnloadAssets();
}

}
