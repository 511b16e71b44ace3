#pragma once
#include <optional>

#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/Conditions.h"

namespace Engine {
class Animator;
}

// Actions that set and check the parameters of lists.
namespace Vek {

class Document;
class InvItem;

/// Works on a parameter of its own list, of another list in the scene, or of a list asset.
template <class Self, class Base>
class ParameterAction : public Base {
public:
    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);
    FIELD(Engine::Ref<ActionList>, actionList);
    FIELD(int, actionListConstantID);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(int, parameterID, -1);

    /// The value can be a bool, number, text, vector, scene object or asset, or a Variables followed by a
    /// variable's id. For checks, a condition can follow numbers and vectors.
    template <class... Value>
    static std::shared_ptr<Self> CreateNew(int parameterID, const Value&... value) {
        return Make(true, parameterID, value...);
    }
    template <class... Value>
    static std::shared_ptr<Self> CreateNew(ActionList* actionList, int parameterID, const Value&... value) {
        auto made = Make(false, parameterID, value...);
        made->actionList = actionList;
        return made;
    }
    template <class... Value>
    static std::shared_ptr<Self> CreateNew(ActionListAsset* actionListAsset, int parameterID,
                                           const Value&... value) {
        auto made = Make(false, parameterID, value...);
        made->actionListSource = ActionListSource::AssetFile;
        made->actionListAsset = actionListAsset;
        return made;
    }

protected:
    ActionParameters* FindParameters(bool areOwn, ActionParameters* ownParameters);

private:
    template <class... Value>
    static std::shared_ptr<Self> Make(bool isOwn, int parameterID, const Value&... value) {
        auto made = std::make_shared<Self>();
        made->parameterID = parameterID;
        made->SetOwn(isOwn);
        made->Enter(value...);
        return made;
    }
};

class ActionParamSet final : public ParameterAction<ActionParamSet, Action> {
public:
    ACTION(ActionParamSet, ActionList, "Set parameter", "Sets the value of a parameter in an ActionList.")
    INNER_ENUMERATION(SetParamMethod, EnteredHere, CopiedFromGlobalVariable, Random, CopiedFromParameter,
                      CopiedFromAnimator)

    FIELD(bool, changeOwn);             // a parameter of the list that contains this action
    FIELD(int, parameterToCopyID, -1);  // of the list that is changed
    FIELD(int, intValue);               // also an id; 1 means true
    FIELD(int, intValueMax);            // for Random, which can also return the maximum
    FIELD(float, floatValue);
    FIELD(float, floatValueMax);
    FIELD(std::string, stringValue);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectValue);
    FIELD(int, sceneObjectConstantID);  // also for the object with the `variables`
    FIELD(Engine::Ref<Engine::Asset>, engineObjectValue);
    FIELD(Engine::Vector3, vector3Value, 0, 0, 0);
    FIELD(SetParamMethod, setParamMethod, SetParamMethod::EnteredHere);
    FIELD(int, globalVariableID);
    FIELD(int, ownParamID, -1);  // parameter of this action's own list that supplies the value
    FIELD(Engine::Ref<Variables>, variables);
    OBJECT(Engine::Animator, animator, animatorConstantID, animatorParameterID, runtimeAnimator);
    FIELD(std::string, animatorParameterName);

    void SetOwn(bool isOwn) { changeOwn = isOwn; }
    void Enter(bool value) { intValue = value; }
    void Enter(int value) { intValue = value; }
    void Enter(float value) { floatValue = value; }
    void Enter(const std::string& value) { stringValue = value; }
    void Enter(const char* value) { stringValue = value; }
    void Enter(Engine::Vector3 value) { vector3Value = value; }
    void Enter(Engine::SceneObject* value);
    void Enter(Engine::Asset* value);
    void Enter(Variables* component, int variableID);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;

private:
    ActionParameter Entered(ActionParameters* parameters);
    void NoteConstantID();
    void CopyVariable();
    void CopyID(GVar& variable);
    void SetRandom();
    void CopyFromAnimator();

    ActionParameter *_parameter = nullptr, *_parameterToCopy = nullptr;
    std::optional<ActionParameter> entered;  // the same parameter with the entered value
};

class ActionParamCheck final : public ParameterAction<ActionParamCheck, ActionCheck> {
public:
    ACTION(ActionParamCheck, ActionList, "Check parameter",
           "Queries the value of parameters defined in the parent ActionList.")
    INNER_ENUMERATION(SceneObjectCompareType, SceneObject, ConstantID)

    FIELD(bool, checkOwn, true);
    FIELD(int, compareParameterID, -1);  // of the list that is checked; takes precedence over the entered value
    FIELD(int, intValue);
    FIELD(float, floatValue);  // for MagnitudeGreaterThan, the length
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FIELD(std::string, stringValue);
    FIELD(int, compareVariableID);  // also an item's or document's id
    FIELD(Engine::Ref<Variables>, compareVariables);
    FIELD(Engine::Vector3, vector3Value, 0, 0, 0);
    FIELD(Engine::Ref<Engine::SceneObject>, compareObject);
    FIELD(int, compareObjectConstantID);  // also for the object with the `compareVariables`
    FIELD(Engine::Ref<Engine::Asset>, compareEngineObject);
    FIELD(BoolValue, boolValue, BoolValue::True);
    FIELD(BoolCondition, boolCondition, BoolCondition::EqualTo);  // also for texts
    FIELD(VectorCondition, vectorCondition, VectorCondition::EqualTo);
    FIELD(SceneObjectCompareType, sceneObjectCompareType, SceneObjectCompareType::SceneObject);

    void SetOwn(bool isOwn) { checkOwn = isOwn; }
    void Enter(bool value) { boolValue = BoolValue(value); }
    void Enter(int value, IntCondition condition = IntCondition::EqualTo) {
        intValue = value;
        intCondition = condition;
    }
    void Enter(float value, IntCondition condition = IntCondition::EqualTo) {
        floatValue = value;
        intCondition = condition;
    }
    void Enter(const std::string& value) { stringValue = value; }
    void Enter(const char* value) { stringValue = value; }
    void Enter(Engine::Vector3 value, VectorCondition condition = VectorCondition::EqualTo) {
        vector3Value = value;
        floatValue = glm::length(value);
        vectorCondition = condition;
    }
    void Enter(Engine::SceneObject* value);
    void Enter(Engine::Asset* value);
    void Enter(Variables* component, int variableID);

    void AssignValues(ActionParameters* parameters) override;
    int GetNextOutputIndex() override;
    bool CheckCondition() override { return CheckCondition(nullptr, nullptr, nullptr); }
    bool CheckCondition(const InvItem* compareItem, const GVar* compareVariable, const Document* compareDocument);

private:
    const ActionParameter* Comparison(ParameterType type) const;
    bool CheckObject();

    ActionParameter *_parameter = nullptr, *_compareParameter = nullptr;
    Engine::Ref<Engine::SceneObject> runtimeCompareObject;
    Engine::Ref<Variables> runtimeCompareVariables;
};

}
