#pragma once
#include <string>

#include "engine/scene/Scenes.h"
#include "engine/shapes/Shapes.h"

namespace Vek {

class LocalVariables;
class SceneSettings;

struct SceneObjectExtensions {
    /// It outlives its scene.
    static bool IsPersistent(const Engine::SceneObject* object);
};

/// Finds things by the scene they lie in, and holds the mouse pointer.
class EngineVersionHandler {
public:
    static bool ObjectIsInActiveScene(const Engine::SceneObject* object, bool persistentIsValid = true);
    static std::string GetCurrentSceneName();

    /// Those of the main scene or of one that is open beside it, whichever holds the object.
    static LocalVariables* GetLocalVariablesOfObject(const Engine::SceneObject* object);
    static SceneSettings* GetSceneSettingsOfObject(const Engine::SceneObject* object);

    /// The first in that scene, switched off or not.
    template <class T>
    static T* GetSceneInstance(const Engine::Scene& scene) {
        for (const Engine::SceneObject* root : scene.roots())
            if (T* found = root->getBelow<T>(true)) return found;
        return nullptr;
    }

    template <class T>
    static T* GetOwnSceneInstance(const Engine::SceneObject* object) {
        return object ? GetSceneInstance<T>(object->scene()) : nullptr;
    }
    /// The first that is active, in whatever scene.
    template <class T>
    static T* GetKickStarterComponent() {
        return Engine::Scenes::findFirst<T>();
    }
    static int GetSceneIndexFromObject(const Engine::SceneObject* object);  // -1 for none
    static std::string GetSceneNameFromObject(const Engine::SceneObject* object);

    /// The first that the ray enters.
    static Engine::Shapes::Hit Perform2DRaycast(Engine::Vector2 origin, Engine::Vector2 direction, float length,
                                                uint32_t layerMask) {
        return Engine::Shapes::ray(origin, direction, length, layerMask);
    }
    static constexpr bool CanUseJson() { return true; }

    /// Below the object of that name, if the active scene has one.
    static void PutInFolder(Engine::SceneObject& object, const std::string& folderName);

    static bool CursorLock();
    /// It stays free where the cursor manager wants it so.
    static void setCursorLock(bool isLocked);
};

}
