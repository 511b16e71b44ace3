#pragma once
#include "engine/files/Assets.h"

namespace Vek {

/// Required by every game, but has no settings.
class SceneManager : public Engine::Asset {
public:
    OBJECT_CLASS(SceneManager)
};

}
