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

/// What one variable held when it was noted.
struct PresetValue {
    FIELD(int, id);  // the variable's
    FIELD(int, val);
    FIELD(float, floatVal);
    FIELD(std::string, textVal);
    FIELD(Engine::Vector3, vector3Val, 0, 0, 0);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectVal);
    FIELD(Engine::Ref<Engine::Asset>, objectVal);

    PresetValue() = default;
    explicit PresetValue(const GVar& variable);
};

/// Values for many variables at once.
struct VarPreset {
    FIELD(std::string, label, "New preset");
    FIELD(int, ID);
    FIELD(std::vector<PresetValue>, presetValues);

    VarPreset() = default;
    VarPreset(const std::vector<GVar>& variables, const std::vector<int>& idArray);

    /// Notes variables it lacks and drops those that are gone.
    void UpdateCollection(const std::vector<GVar>& variables);
    void UpdateCollection(const GVar& variable);
    PresetValue& GetPresetValue(const GVar& variable);  // noted now if it was not
    PresetValue* GetPresetValue(int variableID);
};

}
