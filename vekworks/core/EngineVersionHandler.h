#pragma once
#include <string>

#include "engine/scene/Scenes.h"
#include "engine/shapes/Shapes.h"

namespace Vek {

class LocalVariables;
class SceneSettings;

struct SceneObjectExtensions {
    /// True if the object survives scene changes.
    static bool IsPersistent(const Engine::SceneObject* object);
};

/// Finds objects by scene, and locks the mouse pointer.
class EngineVersionHandler {
public:
    /// With `persistentIsValid`, also true for objects that survive scene changes.
    static bool ObjectIsInActiveScene(const Engine::SceneObject* object, bool persistentIsValid = true);
    static std::string GetCurrentSceneName();

    /// Those of the object's scene, which can be the main scene or an additional one.
    static LocalVariables* GetLocalVariablesOfObject(const Engine::SceneObject* object);
    static SceneSettings* GetSceneSettingsOfObject(const Engine::SceneObject* object);

    /// The first one in that scene, including inactive objects.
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
    /// The first active one in any scene.
    template <class T>
    static T* GetKickStarterComponent() {
        return Engine::Scenes::findFirst<T>();
    }
    static int GetSceneIndexFromObject(const Engine::SceneObject* object);  // -1 for none
    static std::string GetSceneNameFromObject(const Engine::SceneObject* object);

    /// The first shape that the ray hits.
    static Engine::Shapes::Hit Perform2DRaycast(Engine::Vector2 origin, Engine::Vector2 direction, float length,
                                                uint32_t layerMask) {
        return Engine::Shapes::ray(origin, direction, length, layerMask);
    }
    static constexpr bool CanUseJson() { return true; }

    /// Makes the object a child of the folder object with this name, if the active scene has one.
    static void PutInFolder(Engine::SceneObject& object, const std::string& folderName);

    static bool CursorLock();
    /// Has no effect while the cursor manager needs a free cursor.
    static void setCursorLock(bool isLocked);
};

}
