#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

ENUMERATION(Vek_PathType, Loop, PingPong, ForwardOnly, IsRandom, ReverseOnly)

/// Points in a row that a figure walks along.
class Paths : public Engine::Component {
public:
    COMPONENT(Paths)

    FIELD(std::vector<Engine::Vector3>, nodes);  // the first is its own place
    FIELD(Vek_PathType, pathType, Vek_PathType::ForwardOnly);
    FIELD(bool, affectY);
    FIELD(float, nodePause);  // seconds
};

}
