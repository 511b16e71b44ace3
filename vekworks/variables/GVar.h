#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {
class Asset;
class SceneObject;
}

namespace Vek {

ENUMERATION(VariableType, Boolean, Integer, String, Float, PopUp, Vector3, SceneObject, AssetObject)
ENUMERATION(VarLink, None, ScriptToolVariable, OptionsData, CustomScript)
ENUMERATION(VariableLocation, Global, Local, Component)
ENUMERATION(SceneObjectParameterReferences, ReferenceTemplate, ReferenceSceneInstance)

/// One variable, of the game, a scene or an object.
class GVar {
public:
    FIELD(std::string, label);
    FIELD(int, id);
    FIELD(VariableType, type, VariableType::Boolean);
    FIELD(int, val);  // 1 for true; the index of a pop-up's label
    FIELD(float, floatVal);
    FIELD(std::string, textVal);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectVal);
    FIELD(SceneObjectParameterReferences, sceneObjectSaveReferences,
          SceneObjectParameterReferences::ReferenceSceneInstance);
    FIELD(Engine::Ref<Engine::Asset>, objectVal);
    FIELD(std::vector<std::string>, popUps);
    FIELD(Engine::Vector3, vector3Val, 0, 0, 0);
    FIELD(VarLink, link, VarLink::None);
    FIELD(std::string, smVar);
    FIELD(bool, updateLinkOnStart);
    FIELD(bool, canTranslate, true);
    FIELD(int, popUpID);  // of a shared set of labels; 0 for its own
    FIELD(int, textValLineID, -1);
    FIELD(int, popUpsLineID, -1);
};

}
