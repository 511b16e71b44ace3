#pragma once
#include "engine/files/Assets.h"

namespace Vek {

/// An action list that belongs to no scene.
class ActionListAsset : public Engine::Asset {
public:
    OBJECT_CLASS(ActionListAsset)

    void Interact() {}
};

}
