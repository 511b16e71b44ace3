/*
 * Answers which scene an object is in and which variables and settings go with it, and wraps the
 * cursor lock. The active scene, sub-scenes and the persistent scene are told apart by comparing
 * the scene objects themselves, not their names. The queries that take an object accept null and
 * return false, -1, an empty text or null for it.
 */
#include "vekworks/core/EngineVersionHandler.h"

#include "engine/input/Cursor.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

using Engine::SceneObject;
namespace Scenes = Engine::Scenes;

bool SceneObjectExtensions::IsPersistent(const SceneObject* object) {
    if (!object) return false;
    const Engine::Scene& scene = object->scene();
    // Apart from the engine's persistent scene itself, a scene counts if it has neither a name nor
    // a build index.
    return &scene == &Scenes::persistent() || (scene.name().empty() && scene.buildIndex() < 0);
}

bool EngineVersionHandler::ObjectIsInActiveScene(const SceneObject* object, bool persistentIsValid) {
    if (!object) return false;
    return &object->scene() == &Scenes::active() ||
           (persistentIsValid && SceneObjectExtensions::IsPersistent(object));
}

std::string EngineVersionHandler::GetCurrentSceneName() {
    // The name comes from the scene that holds the current SceneSettings, not from
    // Scenes::active().
    const SceneSettings* settings = KickStarter::sceneSettings();
    return settings ? GetSceneNameFromObject(&settings->object()) : "";
}

int EngineVersionHandler::GetSceneIndexFromObject(const SceneObject* object) {
    return object ? object->scene().buildIndex() : -1;
}

std::string EngineVersionHandler::GetSceneNameFromObject(const SceneObject* object) {
    return object ? object->scene().name() : "";
}

namespace {

SubScene* subSceneOf(const SceneObject& object) {
    return KickStarter::sceneChanger().GetSubScene(object.scene());
}

}

LocalVariables* EngineVersionHandler::GetLocalVariablesOfObject(const SceneObject* object) {
    if (!object) return nullptr;
    // Persistent objects don't count as active here, so they go on to the steps below. An open
    // sub-scene answers from its own reference, and the search through the object's scene is the
    // last resort. GetSceneSettingsOfObject uses the same order.
    if (ObjectIsInActiveScene(object, false)) return KickStarter::localVariables();
    if (const SubScene* subScene = subSceneOf(*object)) return subScene->localVariables();
    return GetOwnSceneInstance<LocalVariables>(object);
}

SceneSettings* EngineVersionHandler::GetSceneSettingsOfObject(const SceneObject* object) {
    if (!object) return nullptr;
    if (ObjectIsInActiveScene(object, false)) return KickStarter::sceneSettings();
    if (const SubScene* subScene = subSceneOf(*object)) return subScene->sceneSettings();
    return GetOwnSceneInstance<SceneSettings>(object);
}

// Searches the active scene and takes the first object with that name, other than the object
// itself, which can't be its own parent. If there is none, the object stays where it is.
void EngineVersionHandler::PutInFolder(SceneObject& object, const std::string& folderName) {
    for (const SceneObject* root : Scenes::active().roots())
        for (const Engine::Transform* place : root->getAllBelow<Engine::Transform>(true))
            if (SceneObject& folder = place->object(); folder.name() == folderName && &folder != &object)
                return object.setParent(&folder);
}

bool EngineVersionHandler::CursorLock() {
    return Engine::Cursor::isLocked();
}

void EngineVersionHandler::setCursorLock(bool isLocked) {
    // Locking also needs the cursor manager's setting; unlocking works regardless of it.
    Engine::Cursor::setLocked(isLocked && KickStarter::cursorManager().lockSystemCursor);
}

}
