#pragma once
#include <string>

namespace Engine {
class Scene;
}

namespace Vek {

class SubScene;

// How saves name an ActionList or a Conversation in a scene. For these functions, null stands for the active scene.

/// Its constant ID, or its place if it has none or isn't the first one on its object. Places begin with "/", which
/// addresses of assets don't.
template <class T>
std::string savedNameOf(const T& one, SubScene* subScene);
/// Null if there is none any more.
template <class T>
T* findSaved(const std::string& name, SubScene* subScene);

bool isSavedWith(const Engine::Scene& scene, SubScene* subScene);

}
