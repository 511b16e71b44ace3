#pragma once
#include <string>

#include "vekworks/managers/SettingsManager.h"

namespace Engine {
class SceneObject;
}

namespace Vek {

/// Puts the object on a layer that the settings name, such as &SettingsManager::hotspotLayer. One that the game
/// doesn't have leaves it where it is, and gives false.
bool placeOnLayer(Engine::SceneObject& object, std::string SettingsManager::*layer);
bool isOnLayer(const Engine::SceneObject& object, std::string SettingsManager::*layer);

}
