/*
 * Switches an object's collider and, if it controls the layer, moves the object between the
 * hotspot and deactivated layers.
 */
#include "vekworks/navigation/_Collision.h"

#include "vekworks/core/Colliders.h"
#include "vekworks/managers/SettingsLayer.h"

namespace Vek {

void _Collision::Switch(bool on) {
    Colliders::turn(*this, on);
    if (controlsObjectLayer)
        placeOnLayer(object(), on ? &SettingsManager::hotspotLayer : &SettingsManager::deactivatedLayer);
}

}
