#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class SceneObject;
}

namespace Vek {

/// The wall that a figure goes towards, which slows it down the nearer it comes.
class WallAhead {
public:
    FIELD(bool, doWallReduction);
    FIELD(std::string, wallLayer, "Default");
    FIELD(float, wallDistance, 0.5f);
    FIELD(bool, wallReductionOnlyParameter, true);  // it only looks slower

    void Update(const Engine::SceneObject& figure, Engine::Vector3 forward);
    // What is left of its speed, as a part of it
    float ShownSpeed() const { return doWallReduction ? free : 1; }
    float Speed() const { return wallReductionOnlyParameter ? 1 : ShownSpeed(); }

private:
    float FreeWay(const Engine::SceneObject& figure, Engine::Vector3 forward) const;

    float free = 1;
    LerpUtils::FloatLerp freeLerp;
};

}
