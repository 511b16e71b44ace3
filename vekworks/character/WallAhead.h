#pragma once
#include <string>

#include "engine/core/Field.h"
#include "vekworks/core/LerpUtils.h"

namespace Engine {
class SceneObject;
}

namespace Vek {

/// Slows a character down as it approaches a wall.
class WallAhead {
public:
    FIELD(bool, doWallReduction);
    FIELD(std::string, wallLayer, "Default");
    FIELD(float, wallDistance, 0.5f);
    FIELD(bool, wallReductionOnlyParameter, true);  // only the animation slows down

    void Update(const Engine::SceneObject& figure, Engine::Vector3 forward);
    // Fraction of the speed that is left
    float ShownSpeed() const { return doWallReduction ? free : 1; }
    float Speed() const { return wallReductionOnlyParameter ? 1 : ShownSpeed(); }

private:
    float FreeWay(const Engine::SceneObject& figure, Engine::Vector3 forward) const;

    float free = 1;
    LerpUtils::FloatLerp freeLerp;
};

}
