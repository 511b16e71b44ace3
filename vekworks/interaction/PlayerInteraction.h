#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Finds what the player points at, and does with it what was asked for.
class PlayerInteraction : public Engine::Component {
public:
    COMPONENT(PlayerInteraction)

    bool inPreInteractionCutscene = false;

    void UpdateInteractionLabel() {}
    void UpdateInteraction() {}
    void UpdateInventory() {}
    void DeselectHotspot(bool /*isInstant*/ = false) {}
};

}
