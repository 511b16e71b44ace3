#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Knows every running list that came from an asset.
class ActionListAssetManager : public Engine::Component {
public:
    COMPONENT(ActionListAssetManager)
};

}
