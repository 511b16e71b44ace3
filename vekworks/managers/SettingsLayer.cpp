#include "vekworks/managers/SettingsLayer.h"

#include "engine/shapes/Shapes.h"
#include "vekworks/core/KickStarter.h"

namespace Vek {

void placeOnLayer(Engine::SceneObject& object, std::string SettingsManager::*layer) {
    const SettingsManager* settings = KickStarter::settingsManager();
    const int number = settings ? Engine::Layers::number(settings->*layer) : -1;
    if (number >= 0) object.setLayer(number);
}

}
