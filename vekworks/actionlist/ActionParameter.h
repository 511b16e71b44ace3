#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

class Variables;

ENUMERATION(ParameterType, SceneObject, InventoryItem, GlobalVariable, LocalVariable, String, Float, Integer,
            Boolean, EngineObject, Vector3, Document, ComponentVariable, PopUp)

/// A value that a list is given when it runs.
class ActionParameter {
public:
    FIELD(std::string, label);
    FIELD(std::string, description);
    FIELD(int, ID);
    FIELD(ParameterType, parameterType, ParameterType::SceneObject);
    /// Also an item's, document's or variable's id, or an object's constant id; 1 for true.
    FIELD(int, intValue, -1);
    FIELD(int, constantID);
    FIELD(int, popUpID);  // of the labels of a pop-up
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
    /// With the first ID from 0 on that is not among these.
    explicit ActionParameter(const std::vector<int>& idArray);
    ActionParameter(const ActionParameter& other, bool alsoCopyValues);

    void Reset();
    void CopyValues(const ActionParameter& other);
    bool IsIntegerBased() const;

    // Each clears every other value.
    void SetValue(int value);
    void SetValue(float value);
    void SetValue(const std::string& value);  // its tokens are replaced
    void SetValue(Engine::Vector3 value);
    void SetValue(Engine::SceneObject* object);
    void SetValue(Engine::SceneObject* object, int constantID);
    void SetValue(Engine::Asset* object);
    void SetValue(Variables* variables, int variableID);

    /// The variable it stands for, if it stands for one.
    GVar* GetVariable() const;
    std::string GetLabel() const;  // for players
    std::string GetValueAsString() const;
    std::string GetSaveData() const;
    void LoadData(const std::string& dataString);

private:
    void Clear();
};

}
