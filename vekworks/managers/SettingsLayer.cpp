/*
 * Looks up the number of a layer whose name is stored in the settings. The lookup happens at each
 * call, and a negative number means that the layer doesn't exist.
 */
#include "vekworks/managers/SettingsLayer.h"

#include "engine/shapes/Shapes.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

namespace {

int numberOf(std::string SettingsManager::*layer) {
    return Engine::Layers::number(KickStarter::settingsManager().*layer);
}

}

bool placeOnLayer(Engine::SceneObject& object, std::string SettingsManager::*layer) {
    const int number = numberOf(layer);
    if (number >= 0) object.setLayer(number);
    return number >= 0;
}

bool isOnLayer(const Engine::SceneObject& object, std::string SettingsManager::*layer) {
    return object.layer() == numberOf(layer);
}

}
