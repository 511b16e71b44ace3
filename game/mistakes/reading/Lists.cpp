/*
 * Makes one kind of list out of those in scenes and those in files, with the values they are
 * handed already put in. A constructor finds the source, GivenBy or the file's defaults supply the
 * values, and With has filled copy the actions and replace what refers to a parameter. From then
 * on All and At give the copies, while Own, File and Parameters still go back to the source.
 * Source and values together tell lists apart, which is what lets a set hold the same list once
 * for each way it is called.
 */
#include "game/mistakes/reading/Lists.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ParameterActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;
using Vek::ActionParameter;
using Parameters = std::vector<ActionParameter>;

namespace {

/// Whether the list changes the parameter while it runs.
bool isChanged(const ActionParameter& parameter, const Actions& actions) {
    return std::ranges::any_of(actions, [&](const auto& action) {
        // Only a change to the list's own parameters matters, not one to those of another list.
        const auto* change = dynamic_cast<const Vek::ActionParamSet*>(action.get());
        return change && change->changeOwn && change->parameterID == parameter.ID;
    });
}

/// The value that is set or compared.
template <class VariableAction>
void fillValue(VariableAction& action, int VariableAction::*parameterID, Parameters& values) {
    // A reference into the action, so that the -1 below marks the copy as no longer taking a
    // parameter. If the values lack this ID, the action stays as it is and its value remains
    // unknown.
    int& id = action.*parameterID;
    if (!Vek::Action::GetParameterWithID(&values, id)) return;
    action.intValue = Vek::Action::AssignInteger(&values, id, action.intValue);
    action.boolValue = Vek::Action::AssignBoolean(&values, id, action.boolValue);
    action.stringValue = Vek::Action::AssignString(&values, id, action.stringValue);
    id = -1;
}

/// Copies with these values in place of the parameters.
Actions filled(const Actions& actions, Parameters values) {
    // A value that changes on the way can't be put in for the whole run, so these go first and
    // their parameters stay open.
    std::erase_if(values, [&](const ActionParameter& value) { return isChanged(value, actions); });
    // The originals belong to the scene or the file and are read again for other values, so only
    // copies may be filled.
    Actions copies = Vek::Action::CopyAll(actions);
    for (const auto& copy : copies) {
        if (!copy) continue;
        Vek::ActionInputs::Fill(*copy, values);
        if (auto* set = dynamic_cast<Vek::ActionVarSet*>(copy.get()))
            fillValue(*set, &Vek::ActionVarSet::setParameterID, values);
        if (auto* check = dynamic_cast<Vek::ActionVarCheck*>(copy.get()))
            fillValue(*check, &Vek::ActionVarCheck::checkParameterID, values);
        auto* run = dynamic_cast<Vek::ActionRunActionList*>(copy.get());
        // Passes values on to the list that is run: if its slot 0 takes our parameter 2, and that
        // is 5, slot 0 now holds 5 itself. The shorter of the two vectors sets the limit.
        for (size_t i = 0; run && i < std::min(run->localParameters.size(), run->parameterIDs.size()); ++i)
            if (const ActionParameter* own = Vek::Action::GetParameterWithID(&values, run->parameterIDs[i])) {
                run->localParameters[i].CopyValues(*own);
                run->parameterIDs[i] = -1;
            }
    }
    return copies;
}

std::string nameOf(const Parameters& values) {
    std::string name;
    // Parameter 2 with the whole number 5 begins as " 2: 5"; the ID keeps equal values of
    // different parameters apart.
    for (const ActionParameter& value : values)
        name += " " + textOfNumber(value.ID) + ": " + textOfNumber(value.intValue) + " " +
                textOfNumber(value.floatValue) + " " + value.stringValue;
    return name;
}

}

// ---- Lists

List::List(const Vek::ActionList& list) {
    // A list that should run a file but has none keeps a null source and counts as no list. The
    // source has to be set before Parameters is asked, which reads it.
    if (list.source == Vek::ActionListSource::InScene)
        source = &list;
    else if (list.assetFile)
        source = list.assetFile.get();
    if (!Parameters().empty()) *this = With(GivenBy(list));
}

List::List(const Vek::ActionListAsset& file) : source(&file) {
    if (!Parameters().empty()) *this = With(Parameters());
}

List List::With(std::vector<ActionParameter> given) const {
    if (!source) return {};
    // Starts from the actions of the source, not from those already filled, so new values replace
    // earlier ones altogether.
    List other;
    other.source = source;
    // Has to come before the values are moved away below.
    other.values = nameOf(given);
    const Vek::ActionList* own = Own();
    other.filled = std::make_shared<Actions>(::filled(own ? own->actions : File()->actions, std::move(given)));
    return other;
}

List List::AsWritten() const {
    List other;
    // Without filled copies, All gives the source's own actions, parameters included.
    other.source = source;
    return other;
}

const Vek::ActionList* List::Own() const {
    return dynamic_cast<const Vek::ActionList*>(source);
}

const Vek::ActionListAsset* List::File() const {
    return dynamic_cast<const Vek::ActionListAsset*>(source);
}

bool List::IsSavedAfter() const {
    return Own() ? Own()->autosaveAfter : File() && File()->autosaveAfter;
}

const Vek::Conversation* List::TalkAfter() const {
    return Own() ? Own()->conversation.get() : nullptr;
}

const Actions& List::All() const {
    static const Actions none;
    // Has to come first: with no source, File() is null too, and the last line would read through
    // it.
    if (!source) return none;
    if (filled) return *filled;
    return Own() ? Own()->actions : File()->actions;
}

const Vek::Action* List::At(int i) const {
    // An index of -1 gives null as well, and so can a valid one whose entry is empty.
    return i >= 0 && i < int(All().size()) ? All()[size_t(i)].get() : nullptr;
}

const std::vector<ActionParameter>& List::Parameters() const {
    static const std::vector<ActionParameter> none;
    if (const Vek::ActionList* own = Own()) return own->useParameters ? own->parameters : none;
    return File() && File()->useParameters ? File()->DefaultParameters() : none;
}

std::string List::Place() const {
    const std::string place = Vek::VekDebug::PlaceOf(source);
    // A mere object path shows that PlaceOf knew of no scene; then the loaded templates are
    // searched for the one that holds the object, to put its file in front.
    if (!Own() || place != Own()->object().path()) return place;
    for (const Engine::Template* whole : Engine::Assets::loaded<Engine::Template>())  // it is in no scene
        if (Own()->object().isPartOf(whole->object()))
            return Engine::Assets::fileOf(whole->address()) + ": " + place;
    return place;
}

std::string List::PlaceOf(int i) const {
    const Vek::Action* action = At(i);
    return Place() + ", action " + textOfNumber(i) + ", " + (action ? action->type().name : "");
}

std::string List::Id() const {
    // For a component this is its address in memory, so it holds only as long as the component
    // does.
    return File() ? File()->address() : textOfNumber(reinterpret_cast<uintptr_t>(source));
}

Parameters GivenBy(const Vek::ActionList& list) {
    if (list.source == Vek::ActionListSource::InScene) return list.useParameters ? list.parameters : Parameters();
    const bool takesValues = list.assetFile && list.assetFile->useParameters;
    Parameters values = takesValues ? list.assetFile->DefaultParameters() : Parameters();
    // From here on the file's defaults stand unless the list has values of its own to hand over.
    if (!list.useParameters || list.syncParamValues) return values;
    // Matches by ID, not by position. If the file has 0 and 1 and the list only 1, then 0 keeps
    // its default; what the file doesn't have is ignored.
    for (ActionParameter& value : values)
        if (const auto own = std::ranges::find(list.parameters, value.ID, &ActionParameter::ID);
            own != list.parameters.end())
            value.CopyValues(*own);
    return values;
}
