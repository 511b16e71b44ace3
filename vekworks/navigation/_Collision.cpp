#include "vekworks/navigation/_Collision.h"

#include "engine/shapes/TouchShape.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

void _Collision::Switch(bool on) {
    if (auto* shape = get<Engine::TouchShape>()) shape->setEnabled(on);
    const SettingsManager* settings = controlsObjectLayer ? KickStarter::settingsManager() : nullptr;
    const int layer =
        settings ? Engine::Layers::number(on ? settings->hotspotLayer : settings->deactivatedLayer) : -1;
    if (layer >= 0) object().setLayer(layer);
}

}
