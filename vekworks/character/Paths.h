#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Points in a row that a figure walks along.
class Paths : public Engine::Component {
public:
    COMPONENT(Paths)
};

}
