#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {
class Asset;
class SceneObject;
}

namespace Vek {

class GVar;

/// The value of one variable in a preset.
struct PresetValue {
    FIELD(int, id);  // id of the variable
    FIELD(int, val);
    FIELD(float, floatVal);
    FIELD(std::string, textVal);
    FIELD(Engine::Vector3, vector3Val, 0, 0, 0);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectVal);
    FIELD(Engine::Ref<Engine::Asset>, objectVal);

    PresetValue() = default;
    explicit PresetValue(const GVar& variable);
};

/// Values for several variables, which can be set together.
struct VarPreset {
    FIELD(std::string, label, "New preset");
    FIELD(int, ID);
    FIELD(std::vector<PresetValue>, presetValues);

    VarPreset() = default;
    VarPreset(const std::vector<GVar>& variables, const std::vector<int>& idArray);

    /// Adds missing variables and removes those that no longer exist.
    void UpdateCollection(const std::vector<GVar>& variables);
    void UpdateCollection(const GVar& variable);
    PresetValue& GetPresetValue(const GVar& variable);  // added if it is missing
    PresetValue* GetPresetValue(int variableID);
};

}
