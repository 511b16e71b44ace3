#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class Hotspot;
class InvInstance;

/// Finds what the player points at, and does with it what was asked for.
class PlayerInteraction : public Engine::Component {
public:
    COMPONENT(PlayerInteraction)

    bool inPreInteractionCutscene = false;
    int interactionIndex = 0;  // of those that are gone through one by one

    void UseInventoryOnHotspot(Hotspot* /*hotspot*/, InvInstance* /*invInstance*/, bool /*selectItem*/) {}
    void UpdateInteractionLabel() {}
    void UpdateInteraction() {}
    void UpdateInventory() {}
    void DeselectHotspot(bool /*isInstant*/ = false) {}
};

}
