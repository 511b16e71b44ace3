#pragma once
#include "engine/files/Assets.h"

namespace Vek {

/// The kinds of action there are.
class ActionsManager : public Engine::Asset {
public:
    OBJECT_CLASS(ActionsManager)
};

}
