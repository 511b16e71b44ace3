#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/variables/GVar.h"

namespace Engine {
class Animator;
}

// Actions that set and check variables.
namespace Vek {

/// An action with a variable and a value of any type.
template <class Self, class Base>
class VariableAction : public Base {
public:
    VARIABLE(location, variableID, parameterID, variables, variablesConstantID, runtimeVariable);
    FIELD(int, intValue);  // also the index of a pop-up label
    FIELD(float, floatValue);
    FIELD(std::string, stringValue);
    FIELD(Engine::Vector3, vector3Value, 0, 0, 0);
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectValue);
    FIELD(Engine::Ref<Engine::Asset>, engineObjectValue);

    /// The value can be a bool, int, float, vector or text.
    template <class Value>
    static std::shared_ptr<Self> CreateNew_Global(int variableID, const Value& value) {
        return Make(VariableLocation::Global, nullptr, variableID, value);
    }
    template <class Value>
    static std::shared_ptr<Self> CreateNew_Local(int variableID, const Value& value) {
        return Make(VariableLocation::Local, nullptr, variableID, value);
    }
    template <class Value>
    static std::shared_ptr<Self> CreateNew_Component(Variables* variables, int variableID, const Value& value) {
        return Make(VariableLocation::Component, variables, variableID, value);
    }

protected:
    void Enter(int value) { intValue = value; }
    void Enter(float value) { floatValue = value; }
    void Enter(Engine::Vector3 value) { vector3Value = value; }
    void Enter(const std::string& value) { stringValue = value; }
    void Enter(const char* value) { stringValue = value; }

    void AssignEntered(ActionParameters* parameters, int valueParameterID, int sceneObjectConstantID);

    Engine::Ref<Engine::SceneObject> runtimeSceneObjectValue;
    Engine::Ref<Engine::Asset> runtimeEngineObjectValue;

private:
    template <class Value>
    static std::shared_ptr<Self> Make(VariableLocation location, Variables* variables, int variableID,
                                      const Value& value) {
        auto made = std::make_shared<Self>();
        made->location = location;
        made->variables = variables;
        made->variableID = variableID;
        made->Enter(value);
        return made;
    }
};

class ActionVarSet final : public VariableAction<ActionVarSet, Action>, public ITranslatable {
public:
    ACTION(
        ActionVarSet, Variable, "Set",
        "Sets the value of a Global, Local or Component Variable. Numbers can be entered, added to the current "
        "value, chosen at random or calculated with a formula; texts can be taken from a menu element; some values "
        "can also come from a parameter of an Animator.")
    INNER_ENUMERATION(SetVarMethod, SetValue, IncreaseByValue, SetAsRandom, Formula)
    INNER_ENUMERATION(SetVarMethodString, EnteredHere, SetAsMenuElementText, CombinedWithOtherString)
    INNER_ENUMERATION(SetVarMethodIntBool, EnteredHere, SetAsAnimatorParameter)
    INNER_ENUMERATION(SetVarMethodVector, SetValue, IncreaseByValue)

    /// For numbers. SetAsRandom picks one from 0 to the entered value; a whole number is always below it.
    FIELD(SetVarMethod, setVarMethod, SetVarMethod::SetValue);
    FIELD(SetVarMethodString, setVarMethodString, SetVarMethodString::EnteredHere);
    FIELD(SetVarMethodIntBool, setVarMethodIntBool, SetVarMethodIntBool::EnteredHere);  // also for floats
    FIELD(SetVarMethodVector, setVarMethodVector, SetVarMethodVector::SetValue);
    FIELD(int, variableNumber);      // not used
    FIELD(int, setParameterID, -1);  // supplies the value, whatever its type
    FIELD(BoolValue, boolValue, BoolValue::False);
    FIELD(std::string, formula);
    FIELD(int, lineID, -1);  // for translating the entered text
    // ---- For SetAsMenuElementText
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);
    INPUT(int, slotNumber, slotNumberParameterID);
    FIELD(bool, slotAccountsForOffset);  // counts from the start of a scrolled list
    // ---- For SetAsAnimatorParameter
    FIELD(Engine::Ref<Engine::Animator>, animator);
    FIELD(std::string, parameterName);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    void Skip() override;

    std::string GetTranslatableString(int /*index*/) const override { return stringValue; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Variable; }

private:
    friend VariableAction;
    using VariableAction::Enter;
    void Enter(bool value) {
        intValue = value;
        boolValue = BoolValue(value);
    }
    void SetVariable(GVar& variable);
    bool TakesFromAnimator() const { return setVarMethodIntBool == SetVarMethodIntBool::SetAsAnimatorParameter; }
    const Engine::Animator* NamedAnimator() const;
    int GetNumber(const GVar& variable) const;
    float GetFloat(const GVar& variable) const;
    std::string GetText(GVar& variable) const;
    std::string GetMenuElementText() const;

    std::string runtimeFormula;
    std::string runtimeStringValue;
    int runtimeLineID = -1;
};

class ActionVarCheck final : public VariableAction<ActionVarCheck, ActionCheck> {
public:
    ACTION(
        ActionVarCheck, Variable, "Check",
        "Queries the value of both Global and Local Variables declared in the Variables Manager. Variables can be "
        "compared with a fixed value, or with the values of other Variables.")
    INNER_ENUMERATION(GetVarMethod, EnteredValue, GlobalVariable, LocalVariable, ComponentVariable)

    FIELD(int, variableNumber);        // not used
    FIELD(int, checkParameterID, -1);  // supplies the value, or the variable to compare with
    FIELD(GetVarMethod, getVarMethod, GetVarMethod::EnteredValue);
    FIELD(int, compareVariableID);
    FIELD(Engine::Ref<Variables>, compareVariables);
    FIELD(int, compareVariablesConstantID);
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FIELD(bool, isAdditive);  // not used
    FIELD(BoolValue, boolValue, BoolValue::True);
    FIELD(BoolCondition, boolCondition, BoolCondition::EqualTo);  // also for texts and objects
    FIELD(bool, checkCase, true);
    FIELD(VectorCondition, vectorCondition, VectorCondition::EqualTo);  // floatValue is the length to exceed

    void AssignValues(ActionParameters* parameters) override;
    int GetNextOutputIndex() override;
    bool CheckCondition() override { return CheckCondition(runtimeVariable, runtimeCompareVariable); }
    bool CheckCondition(const GVar* variable, const GVar* compareVariable);

private:
    friend VariableAction;
    using VariableAction::Enter;
    void Enter(bool value) { boolValue = BoolValue(value); }

    RuntimeVariable runtimeCompareVariable;
};

}
