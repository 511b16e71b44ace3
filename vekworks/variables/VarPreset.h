#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {
class Asset;
class SceneObject;
}

namespace Vek {

struct PresetValue {
    FIELD(int, id);  // the variable's
    FIELD(int, val);
    FIELD(float, floatVal);
    FIELD(std::string, textVal);
    FIELD(Engine::Vector3, vector3Val, 0, 0, 0);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectVal);
    FIELD(Engine::Ref<Engine::Asset>, objectVal);
};

/// Values for many variables at once.
struct VarPreset {
    FIELD(std::string, label, "New preset");
    FIELD(int, ID);
    FIELD(std::vector<PresetValue>, presetValues);
};

}
