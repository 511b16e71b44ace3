/*
 * Sets a variable or compares it with a value or another variable. AssignEntered resolves the
 * values for every type at once, and SetVariable and CheckCondition later pick the one that fits
 * the variable's type. Setting can also draw on an Animator, a formula, a random number or the
 * text of a menu element, and ends by uploading the value and telling the ActionListManager.
 * Checking ends in the index of the output to follow, or -1 to halt the list. Both need
 * AssignValues to run first, as it fills the runtime fields that they read.
 */
#include "vekworks/actions/VariableActions.h"

#include <utility>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/files/Assets.h"
#include "engine/motion/Animator.h"
#include "engine/text/Utf.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuInput.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

// Offers the same parameter to every kind of value, because the variable's type is only looked at
// when the action runs.
template <class Self, class Base>
void VariableAction<Self, Base>::AssignEntered(ActionParameters* parameters, int valueParameterID,
                                               int sceneObjectConstantID) {
    // This cast holds only if Self is the class that derives from this base, as in both
    // instantiations at the end.
    Self& self = static_cast<Self&>(*this);
    intValue = Action::AssignInteger(parameters, valueParameterID, intValue);
    self.boolValue = Action::AssignBoolean(parameters, valueParameterID, self.boolValue);
    floatValue = Action::AssignFloat(parameters, valueParameterID, floatValue);
    vector3Value = Action::AssignVector3(parameters, valueParameterID, vector3Value);
    // Objects go into runtime fields of their own, so the entered references survive, whereas the
    // numbers above are overwritten in place.
    runtimeSceneObjectValue = Action::AssignFile<Engine::SceneObject>(parameters, valueParameterID,
                                                                      sceneObjectConstantID, sceneObjectValue);
    runtimeEngineObjectValue = Action::AssignObject<Engine::Asset>(parameters, valueParameterID, engineObjectValue);
}

// ---- Setting

void ActionVarSet::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    AssignEntered(parameters, setParameterID, 0);
    runtimeStringValue = AssignString(parameters, setParameterID, stringValue);
    // The line ID is taken together with its text, since a parameter can replace both. A negative
    // ID means that there is no line to translate.
    runtimeLineID = AssignLine(parameters, setParameterID, lineID, runtimeStringValue);
    if (runtimeLineID >= 0)
        runtimeStringValue = RuntimeLanguages::Translated(runtimeStringValue, runtimeLineID, Options::GetLanguage(),
                                                          Vek_TextType::Variable);
    // Combined with another text, it is no longer the line's.
    if (setVarMethodString != SetVarMethodString::EnteredHere) runtimeLineID = -1;
    // Tokens are replaced after the translation, because the translated text brings its own;
    // replaced earlier, they would be lost with the original text.
    runtimeStringValue = ConvertTokens(runtimeStringValue, parameters);
    formula = AssignString(parameters, setParameterID, formula);
    // The formula itself keeps its tokens, so the next AssignValues can fill them with the values
    // of that time.
    runtimeFormula = ConvertTokens(formula, parameters);
}

float ActionVarSet::Run() {
    if (runtimeVariable) SetVariable(*runtimeVariable);
    return 0;
}

/// Other actions may go back to the value that the skipped list has produced so far.
void ActionVarSet::Skip() {
    Run();
    // The backup has to follow Run, or it would keep the value from before this action.
    if (runtimeVariable) runtimeVariable->BackupValue();
}

// Finds the new value by the variable's type, stores it, and then makes it known.
void ActionVarSet::SetVariable(GVar& variable) {
    switch (variable.type) {
        case VariableType::Boolean: {
            const Engine::Animator* source = NamedAnimator();
            // Without a named Animator parameter the result is false, not the entered value.
            variable.setBooleanValue(TakesFromAnimator() ? source && source->boolOf(parameterName)
                                                         : boolValue == BoolValue::True);
            break;
        }
        case VariableType::Integer:
        case VariableType::PopUp:
            variable.setIntegerValue(GetNumber(variable));
            break;
        case VariableType::Float:
            variable.setFloatValue(GetFloat(variable));
            break;
        case VariableType::String:
            // The line ID goes along with the text, so a text that is no longer a translated line
            // passes -1.
            variable.SetStringValue(GetText(variable), runtimeLineID);
            break;
        case VariableType::Vector3:
            // Increasing adds each component: (1, 0, 0) and (0, 2, 0) give (1, 2, 0). The other
            // methods store the vector as it is.
            variable.setVector3Value(setVarMethodVector == SetVarMethodVector::IncreaseByValue
                                         ? variable.Vector3Value() + vector3Value
                                         : vector3Value);
            break;
        case VariableType::SceneObject:
            variable.setSceneObjectValue(runtimeSceneObjectValue);
            break;
        case VariableType::AssetObject:
            variable.setAssetObjectValue(runtimeEngineObjectValue);
            break;
    }
    variable.Upload(location, runtimeVariable.variables);
    // Told last, so that whatever the manager does in response finds the new value.
    if (ActionListManager* manager = KickStarter::actionListManager()) manager->VariableChanged(parentList);
}

// Treats an empty parameter name like a missing Animator, so the callers have a single null case,
// which they turn into false or 0.
const Engine::Animator* ActionVarSet::NamedAnimator() const {
    return parameterName.empty() ? nullptr : animator.get();
}

int ActionVarSet::GetNumber(const GVar& variable) const {
    // A PopUp doesn't read from the Animator, even if the source says so, and goes on to
    // setVarMethod.
    if (variable.type == VariableType::Integer && TakesFromAnimator()) {
        const Engine::Animator* source = NamedAnimator();
        return source ? source->intOf(parameterName) : 0;
    }
    switch (setVarMethod) {
        case SetVarMethod::SetValue:
            break;
        case SetVarMethod::IncreaseByValue:
            // Added as doubles, because a sum of ints could overflow: 2147483647 + 1 is still
            // exact as a double, and wholePartOf then makes an int of it.
            return Engine::wholePartOf(double(variable.IntegerValue()) + intValue);
        case SetVarMethod::SetAsRandom:
            // For a PopUp the upper bound is the number of its values, so intValue plays no part.
            return Engine::Random::range(
                0, variable.type == VariableType::PopUp ? variable.GetNumPopUpValues() : intValue);
        case SetVarMethod::Formula:
            return Engine::wholePartOf(AdvGame::CalculateFormula(runtimeFormula));
    }
    return intValue;
}

// Works like GetNumber but keeps fractions, so a formula's result isn't cut to its whole part.
float ActionVarSet::GetFloat(const GVar& variable) const {
    if (TakesFromAnimator()) {
        const Engine::Animator* source = NamedAnimator();
        return source ? source->floatOf(parameterName) : 0;
    }
    switch (setVarMethod) {
        case SetVarMethod::SetValue:
            break;
        case SetVarMethod::IncreaseByValue:
            return variable.FloatValue() + floatValue;
        case SetVarMethod::SetAsRandom:
            return Engine::Random::range(0.f, floatValue);
        case SetVarMethod::Formula:
            return float(AdvGame::CalculateFormula(runtimeFormula));
    }
    return floatValue;
}

std::string ActionVarSet::GetText(GVar& variable) const {
    switch (setVarMethodString) {
        case SetVarMethodString::EnteredHere:
            return runtimeStringValue;
        case SetVarMethodString::SetAsMenuElementText:
            return GetMenuElementText();
        case SetVarMethodString::CombinedWithOtherString:
            // The variable's text is fetched in the current language to match the added part,
            // which AssignValues has already translated.
            return variable.GetValue(Options::GetLanguage()) + runtimeStringValue;
    }
    return "";
}

namespace {

// Turns the text round by clusters and not by code units, so that an accent stays with its letter
// and a surrogate pair isn't split.
std::string reversed(const std::string& text) {
    const std::u16string characters = Engine::Utf::toUtf16(text);
    std::vector<int> starts;
    Engine::Utf::findClusters(characters, starts);
    std::u16string turned;
    // Takes the last entry of starts as the end of the text. For "abc" with starts 0, 1, 2, 3 it
    // copies 2 to 3, 1 to 2 and 0 to 1, which gives "cba". With fewer than two entries nothing is
    // copied.
    for (size_t i = starts.size(); i-- > 1;)
        turned.append(characters, size_t(starts[i - 1]), size_t(starts[i] - starts[i - 1]));
    return Engine::Utf::toUtf8(turned);
}

}

// Reads what an input box holds or what another element shows in the given slot. An element that
// isn't found gives an empty text and a warning.
std::string ActionVarSet::GetMenuElementText() const {
    const std::string menu = ConvertTokens(menuName);
    MenuElement* element = PlayerMenus::GetElementWithName(menu, ConvertTokens(elementName));
    if (!element) {
        LogWarning("Could not find MenuInput '" + elementName + "' in Menu '" + menuName + "'");
        return "";
    }
    const int language = Options::GetLanguage();
    if (const auto* input = dynamic_cast<const MenuInput*>(element)) {
        const bool isTurned = KickStarter::runtimeLanguages().LanguageReadsRightToLeft(language);
        return isTurned ? reversed(input->GetContents()) : input->GetContents();
    }
    // The menu is brought up to date first, since the label may depend on its present state.
    if (Menu* shown = PlayerMenus::GetMenuWithName(menu)) shown->Recalculate();
    // With no offset to allow for, the slot is prepared by PreDisplay before its label is read.
    if (!slotAccountsForOffset || !element->offset) {
        element->PreDisplay(slotNumber, language, false);
        return element->GetLabel(slotNumber, language);
    }
    // The offset is set to 0 while the label is read, so slotNumber counts from the first entry
    // and not from the first visible one.
    const int offset = std::exchange(element->offset, 0);  // the slot may have been scrolled out of sight
    const std::string label = element->GetLabel(slotNumber, language);
    // Put back at once, or reading the text would scroll the element.
    element->offset = offset;
    return label;
}

// ---- Checking

void ActionVarCheck::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // For an object, intValue is its constant id.
    AssignEntered(parameters, checkParameterID, AssignInteger(parameters, checkParameterID, intValue));
    stringValue = AssignString(parameters, checkParameterID, stringValue);
    // Cleared first, so that a variable from an earlier run isn't compared when a value is entered
    // now.
    runtimeCompareVariable = {};
    // Method 1 becomes location 0, method 2 becomes location 1 and so on, so neither enumeration
    // can be reordered without the other.
    if (getVarMethod != GetVarMethod::EnteredValue)  // the other methods name the locations in their order
        runtimeCompareVariable =
            AssignVariable(parameters, checkParameterID, VariableLocation(int(getVarMethod) - 1), compareVariableID,
                           compareVariables, compareVariablesConstantID);
}

// Output 0 is taken if the condition holds and output 1 if it doesn't. A variable that can't be
// found gives -1, so the list doesn't go on with a guess.
int ActionVarCheck::GetNextOutputIndex() {
    const std::string halted = "The 'Variable: Check' Action halted the ActionList because it cannot find the ";
    if (getVarMethod != GetVarMethod::EnteredValue && !runtimeCompareVariable) {
        LogWarning(halted + Engine::labelOf(getVarMethod) + " to compare with.");
        return -1;
    }
    if (!runtimeVariable) {
        LogWarning(halted + Engine::labelOf(location) + " Variable with an ID of " +
                   Engine::textOfNumber(variableID));
        return -1;
    }
    return CheckCondition() ? 0 : 1;
}

// Compares with the other variable if there is one, and otherwise with the entered value. A
// missing variable or a different type counts as a condition that doesn't hold.
bool ActionVarCheck::CheckCondition(const GVar* variable, const GVar* other) {
    if (!variable) {
        LogWarning("Cannot check state of variable since it cannot be found!");
        return false;
    }
    // The types have to be identical, so even an Integer and a PopUp can't be compared, although
    // both hold whole numbers.
    if (other && other->type != variable->type) {
        LogWarning("Cannot compare " + variable->label + " and " + other->label +
                   " as they are not the same type!");
        return false;
    }
    switch (variable->type) {
        case VariableType::Boolean:
            // Compares the numbers behind the values, so this depends on the order of the entries
            // in BoolValue.
            return holds(variable->IntegerValue(), boolCondition, other ? other->IntegerValue() : int(boolValue));
        case VariableType::Integer:
        case VariableType::PopUp:
            return holds(variable->IntegerValue(), intCondition, other ? other->IntegerValue() : intValue);
        case VariableType::Float:
            return holds(variable->FloatValue(), intCondition, other ? other->FloatValue() : floatValue);
        case VariableType::String:
            return holds(*variable, boolCondition, other ? Wording(*other) : Wording(*this, stringValue),
                         checkCase);
        case VariableType::Vector3:
            // The last argument is a length for conditions that need one: another variable with
            // (3, 4, 0) gives 5, and without one the entered floatValue is used.
            return holds(variable->Vector3Value(), vectorCondition, other ? other->Vector3Value() : vector3Value,
                         other ? glm::length(other->Vector3Value()) : floatValue);
        case VariableType::SceneObject: {
            if (other) runtimeSceneObjectValue = other->SceneObjectValue();
            const Engine::SceneObject *object = variable->SceneObjectValue(), *compared = runtimeSceneObjectValue;
            if (holds(object, boolCondition, compared)) return true;
            const auto numberOf = [](const Engine::SceneObject* bearer) {
                const ConstantID* constantID = bearer ? bearer->get<ConstantID>() : nullptr;
                return constantID ? constantID->constantID : 0;
            };
            // Different objects also count as equal if they bear the same number, as long as it
            // isn't 0; two objects without a number don't match this way.
            return boolCondition == BoolCondition::EqualTo && numberOf(object) &&
                   numberOf(object) == numberOf(compared);
        }
        case VariableType::AssetObject:
            if (other) runtimeEngineObjectValue = other->AssetObjectValue();
            // The type is named so that both arguments convert to the same pointer type.
            return holds<const Engine::Asset*>(variable->AssetObjectValue(), boolCondition,
                                               runtimeEngineObjectValue);
    }
    return false;
}

// The body of AssignEntered is defined here and not in a header, so these lines create it for the
// two actions. Another action built on VariableAction needs a line of its own, or linking fails.
template class VariableAction<ActionVarSet, Action>;
template class VariableAction<ActionVarCheck, ActionCheck>;

}
