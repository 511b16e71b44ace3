#pragma once
#include "engine/files/Assets.h"

namespace Vek {

/// Belongs to every game, though nothing is set in it.
class SceneManager : public Engine::Asset {
public:
    OBJECT_CLASS(SceneManager)
};

}
