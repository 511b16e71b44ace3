#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

class Variables;

ENUMERATION(ParameterType, SceneObject, InventoryItem, GlobalVariable, LocalVariable, String, Float, Integer,
            Boolean, EngineObject, Vector3, Document, ComponentVariable, PopUp)

/// A value that is passed to a list when it runs.
class ActionParameter {
public:
    FIELD(std::string, label);
    FIELD(std::string, description);
    FIELD(int, ID);
    FIELD(ParameterType, parameterType, ParameterType::SceneObject);
    /// Also the id of an item, document or variable, or an object's constant id; 1 means true.
    FIELD(int, intValue, -1);
    FIELD(int, constantID);  // not used: an object's is in intValue
    FIELD(int, popUpID);     // which set of pop-up labels
    FIELD(float, floatValue);
    FIELD(std::string, stringValue);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObject);
    FIELD(Engine::Ref<Engine::Asset>, objectValue);
    FIELD(Engine::Vector3, vector3Value, 0, 0, 0);
    FIELD(SceneObjectParameterReferences, sceneObjectParameterReferences,
          SceneObjectParameterReferences::ReferenceTemplate);
    FIELD(Engine::Ref<Variables>, variables);

    ActionParameter() = default;
    explicit ActionParameter(int ID);
    /// Takes the lowest ID, from 0 on, that isn't in the array.
    explicit ActionParameter(const std::vector<int>& idArray);
    ActionParameter(const ActionParameter& other, bool alsoCopyValues);

    void Reset();
    void CopyValues(const ActionParameter& other);
    bool IsIntegerBased() const;

    // Each of these clears all other values.
    void SetValue(int value);
    void SetValue(float value);
    void SetValue(const std::string& value);  // replaces tokens
    void SetValue(Engine::Vector3 value);
    void SetValue(Engine::SceneObject* object);
    void SetValue(Engine::SceneObject* object, int constantID);
    void SetValue(Engine::Asset* object);
    void SetValue(Variables* variables, int variableID);

    /// The variable that the parameter refers to, or null.
    GVar* GetVariable() const;
    std::string GetLabel() const;  // as shown to players
    std::string GetValueAsString() const;
    std::string GetSaveData() const;
    void LoadData(const std::string& dataString);

private:
    void Clear();
};

}
