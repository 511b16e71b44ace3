#pragma once
#include <string>

#include "vekworks/managers/SettingsManager.h"

namespace Engine {
class SceneObject;
}

namespace Vek {

/// Moves the object to a layer that is named in the settings, such as &SettingsManager::hotspotLayer. If the game
/// doesn't have that layer, returns false and changes nothing.
bool placeOnLayer(Engine::SceneObject& object, std::string SettingsManager::*layer);
bool isOnLayer(const Engine::SceneObject& object, std::string SettingsManager::*layer);

}
