#include "vekworks/navigation/_Collision.h"

#include "engine/bodies/Collider3D.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/managers/SettingsLayer.h"

namespace Vek {

void _Collision::Switch(bool on) {
    if (auto* collider = get<Engine::Collider3D>())
        collider->setEnabled(on);
    else if (auto* shape = get<Engine::TouchShape>())
        shape->setEnabled(on);
    if (controlsObjectLayer)
        placeOnLayer(object(), on ? &SettingsManager::hotspotLayer : &SettingsManager::deactivatedLayer);
}

}
