#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Knows the hotspots near the player.
class DetectHotspots : public Engine::Component {
public:
    COMPONENT(DetectHotspots)
};

}
