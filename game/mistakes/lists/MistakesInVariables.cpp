/*
 * Tells of variables that are set or asked in a way that can't have the effect expected.
 * TellMistakesOfVariables looks at one action by itself, above all at whether the filled field
 * fits the variable's type. TellOfNeedlessChecks needs whole lists: in a room it takes each check
 * of a global variable, lets settersBefore search the ways that lead to it, and tells of it if
 * they all come from the same action with a fixed value.
 */
#include "game/mistakes/lists/MistakesInVariables.h"

#include <algorithm>
#include <set>

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/CheckByClass.h"
#include "game/mistakes/reading/OpenScene.h"
#include "game/mistakes/reading/Talks.h"
#include "vekworks/actions/SpeechActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/variables/GlobalVariables.h"

using Engine::textOfNumber;

namespace {

/// An action has a field for each type of variable, and only that of its own variable counts.
template <class VariableAction>
void readValue(const VariableAction& action, const std::string& place) {
    using Type = Vek::VariableType;
    // A check's boolValue is True by itself.
    constexpr bool isCheck = std::is_same_v<VariableAction, Vek::ActionVarCheck>;
    if (action.isAssetFile && action.location != Vek::VariableLocation::Global) return;  // each scene has its own
    const Vek::GVar* variable = action.AssignVariable(nullptr, -1, action.location, action.variableID,
                                                      action.variables, action.variablesConstantID);
    // A variable that isn't found is passed over here, and so is a value that comes from a
    // parameter.
    if (!variable || action.parameterID >= 0) return;
    const bool isBoolean = variable->type == Type::Boolean;
    // isSet means that the field differs from its default, isRight that it belongs to the
    // variable's type. For an Integer with "boolValue" True and "intValue" 0, the right field is
    // unset and another is set, which is told. In a check "boolValue" counts as set just for a
    // Boolean, so its default never looks like a slip.
    const struct {
        const char* field;
        bool isSet, isRight;
    } values[] = {
        {"boolValue", isCheck ? isBoolean : action.boolValue == Vek::BoolValue::True, isBoolean},
        {"intValue", action.intValue != 0, variable->type == Type::Integer || variable->type == Type::PopUp},
        {"floatValue", action.floatValue != 0, variable->type == Type::Float},
        {"stringValue", !action.stringValue.empty(), variable->type == Type::String}};
    const auto right = std::ranges::find_if(values, [](const auto& value) { return value.isRight; });
    const auto set = std::ranges::find_if(values, [](const auto& value) { return value.isSet; });
    // If the right field is filled, the others do no harm. If none is filled, 0 or an empty text
    // may well be meant. Types without a row in the table end here too.
    if (right == std::end(values) || right->isSet || set == std::end(values)) return;
    Mistake::Tell(place, "variable " + textOfNumber(action.variableID) + " is of the type " +
                             Engine::labelOf(variable->type) + ", so its \"" + right->field +
                             "\" counts and not its \"" + set->field + "\"");
}

void readVariable(const Vek::ActionVarSet& action, const std::string& place) {
    using Set = Vek::ActionVarSet;
    // Reads the fields only if the value is entered in the action; with a formula or a parameter
    // they don't decide the result.
    if (action.setParameterID < 0 && action.setVarMethod != Set::SetVarMethod::Formula &&
        action.setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere)
        readValue(action, place);
}

void readVariableCheck(const Vek::ActionVarCheck& check, const std::string& place) {
    if (check.location == Vek::VariableLocation::Global && IsForm(check.variableID))
        Mistake::Tell(place, "each conversation changes variable " + textOfNumber(check.variableID) +
                                 "; what the game has to remember needs one of your own, from 201 on");
    // 0 is what a forgotten ID looks like, so it is told only if there is no variable 0.
    if (check.location == Vek::VariableLocation::Global && check.parameterID < 0 && check.variableID == 0 &&
        !Vek::GlobalVariables::GetVariable(0))
        Mistake::Tell(place, "it asks for nothing, for it lacks its \"variableID\"");
    if (check.checkParameterID < 0 && check.getVarMethod == Vek::ActionVarCheck::GetVarMethod::EnteredValue)
        readValue(check, place);
}

/// The actions that have set the variable last when the list comes to this one; -1 if something else may have changed it.
std::set<int> settersBefore(int action, int variable, const List& list) {
    using Set = Vek::ActionVarSet;
    // A state is an action together with the last setter on the way there. The search begins at
    // action 0 with -1, as nothing is known of the value before the list.
    std::set<std::pair<int, int>> open{{0, -1}}, seen;
    std::set<int> setters;
    while (!open.empty()) {
        auto [i, setter] = open.extract(open.begin()).value();
        // Each pair is handled once. As there are finitely many, the search ends even if the list
        // loops, while an action can still be visited again with another setter.
        if (!list.At(i) || !seen.emplace(i, setter).second) continue;
        // Noted before the action has its own effect, for what counts is the value on arrival. The
        // search goes on beyond it, since a loop may come back with a different setter.
        if (i == action) setters.insert(setter);
        const auto* set = dynamic_cast<const Set*>(list.At(i));
        const bool isOfOther = set && set->variableID != variable;
        // Setting a fixed value makes this action the setter. Setting another variable or speaking
        // a line keeps the one before, and anything else gives -1. So a set, a line and a check
        // lead to a warning, but with a pause in place of the line they don't.
        if (set && !isOfOther && set->location == Vek::VariableLocation::Global && set->setParameterID < 0 &&
            set->setVarMethod == Set::SetVarMethod::SetValue &&
            set->setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere)
            setter = i;
        else if (!isOfOther && !dynamic_cast<const Vek::SpeakingAction*>(list.At(i)))
            setter = -1;
        for (const NextAction& next : ActionsAfter(list, i)) open.emplace(next.index, setter);
    }
    return setters;
}

void readChecks(const List& list) {
    for (int i = 0; i < int(list.All().size()); ++i) {
        const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(list.At(i));
        if (!check || check->location != Vek::VariableLocation::Global) continue;
        const std::set<int> setters = settersBefore(i, check->variableID, list);
        // An empty set means that no way reaches the check, two setters that the answer may depend
        // on the way, and -1 that the value isn't known. None of these is told.
        if (setters.size() == 1 && *setters.begin() >= 0)
            Mistake::Tell(list.PlaceOf(i), "its answer is always the same, for action " +
                                               textOfNumber(*setters.begin()) + " has just set variable " +
                                               textOfNumber(check->variableID));
    }
}

}

void TellMistakesOfVariables(const Vek::Action& action, const std::string& place) {
    CheckByClass(action, place, readVariable, readVariableCheck);
}

void TellOfNeedlessChecks(const OpenScene& scene) {
    if (!scene.isRoom) return;
    // Each list is read by itself from its first action on, so a value set by another list counts
    // as unknown.
    for (const Vek::ActionList* list : scene.lists) readChecks(*list);
}
