#include "game/mistakes/StoryOfActions.h"

#include "engine/scene/SceneObject.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Course.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/save/remember/RememberTransform.h"

using Engine::SceneObject;
using StoryOfActions::ItemOf;
using StoryOfActions::VariableOf;
using Vek::ActionList;
using Vek::IntCondition;
using Moment = Story::Moment;

namespace {

// ---- Checks

bool hasNumber(const Vek::GVar& variable) {
    using Type = Vek::VariableType;
    return variable.type == Type::Boolean || variable.type == Type::Integer || variable.type == Type::PopUp;
}

std::optional<Need> needOf(const Vek::ActionVarCheck& check) {
    const Vek::GVar* asked = Vek::KickStarter::variablesManager().GetVariable(check.variableID);
    if (check.location != Vek::VariableLocation::Global || check.parameterID >= 0 || check.checkParameterID >= 0 ||
        check.getVarMethod != Vek::ActionVarCheck::GetVarMethod::EnteredValue || !asked || !hasNumber(*asked) ||
        !StoryOfActions::IsOfAuthor(asked->id))
        return {};
    if (asked->type != Vek::VariableType::Boolean)
        return Need{VariableOf(asked->id), check.intCondition, check.intValue, Answer::Yes};
    const bool isEqual = check.boolCondition == Vek::BoolCondition::EqualTo;
    return Need{VariableOf(asked->id), isEqual ? IntCondition::EqualTo : IntCondition::NotEqualTo,
                check.boolValue == Vek::BoolValue::True, Answer::Yes};
}

/// What its first ending needs; nothing if that isn't understood.
std::optional<Need> needOf(const Vek::Action& action) {
    using Check = Vek::ActionInventoryCheck;
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action)) return needOf(*check);
    const auto* check = dynamic_cast<const Check*>(&action);
    const bool isSimple = check && check->parameterID < 0 && check->invID > 0 && !check->doCount &&
                          check->invCheckType == Check::InvCheckType::CarryingSpecificItem &&
                          check->playerToCheck != Check::PlayerToCheck::Specific && !check->setPlayer;
    return isSimple ? std::optional(Need{ItemOf(check->invID), IntCondition::EqualTo, 1, Answer::Yes})
                    : std::nullopt;
}

// ---- Changes

/// Nothing if the action may set it to any value.
std::optional<int> valueSetBy(const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Vek::GVar* set = Vek::KickStarter::variablesManager().GetVariable(action.variableID);
    if (!set || !hasNumber(*set) || action.setParameterID >= 0 ||
        action.setVarMethodIntBool != Set::SetVarMethodIntBool::EnteredHere)
        return {};
    if (set->type == Vek::VariableType::Boolean) return action.boolValue == Vek::BoolValue::True;
    return action.setVarMethod == Set::SetVarMethod::SetValue ? std::optional(action.intValue) : std::nullopt;
}

bool counts(const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Vek::GVar* set = Vek::KickStarter::variablesManager().GetVariable(action.variableID);
    return set && set->type == Vek::VariableType::Integer &&
           action.setVarMethod == Set::SetVarMethod::IncreaseByValue && action.setParameterID < 0 &&
           action.setVarMethodIntBool == Set::SetVarMethodIntBool::EnteredHere;
}

void readVariables(Story& story, const Vek::Action& action, Moment at) {
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (set->location != Vek::VariableLocation::Global) return;
        if (counts(*set))
            story.Count(at, VariableOf(set->variableID), set->intValue);
        else
            story.Change(at, VariableOf(set->variableID), valueSetBy(*set));
        return;
    }
    if (dynamic_cast<const Vek::ActionVarCheck*>(&action)) return;
    for (const Engine::Field& field : action.type().fields())
        if (std::string_view(field.name).ends_with("ariableID") &&
            field.type()->kind == Engine::FieldType::Kind::Int)
            story.Change(at,
                         VariableOf(*static_cast<const int*>(
                             field.in(action.type().cast(const_cast<Vek::Action*>(&action))))),
                         {});
}

void readItems(Story& story, const Vek::Action& action, Moment at) {
    using Set = Vek::ActionInventorySet;
    if (const auto* set = dynamic_cast<const Set*>(&action)) {
        story.Change(at, ItemOf(set->invID), set->invAction != Set::InvAction::Remove);
        if (set->invAction == Set::InvAction::Replace) story.Change(at, ItemOf(set->invIDReplace), 0);
    }
    if (const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action))
        story.Change(at, ItemOf(add->invID), 1);
    if (const auto* select = dynamic_cast<const Vek::ActionInventorySelect*>(&action))
        story.Change(at, ItemOf(select->invID), 1, false);
}

/// What a list that is a file changes, if its checks let it.
void readFile(Story& story, const Course& course, Moment at) {
    Story own;
    for (const Vek::Action* action : course.Actions()) {
        readVariables(own, *action, Story::start);
        readItems(own, *action, Story::start);
    }
    for (const Story::Effect& effect : own.EffectsOf(Story::start))
        story.Change(at, effect.thing, effect.value, false);
}

/// What a list does with a parameter isn't always known, so it may give the item or take it away, or set the variable.
void readGiven(Story& story, const Vek::ActionRunActionList& run, Moment at) {
    using RunMode = Vek::ActionRunActionList::RunMode;
    const Vek::ActionListAsset* asset = run.listSource == Vek::ListSource::AssetFile ? run.invActionList : nullptr;
    const ActionList* list = run.listSource == Vek::ListSource::InScene ? run.actionList : nullptr;
    const bool isGiving = (!asset && !list) || run.runMode != RunMode::RunOnly || run.setParameters;
    Course course;
    if (asset) course.Follow(*asset);
    if (list) course.Follow(*list);
    if (asset) readFile(story, course, at);
    const std::optional<int> held = course.Has<Vek::ActionInventorySet>() ? std::nullopt : std::optional<int>(1);
    const bool isSure = course.Has<Vek::ActionInventoryCheckAdd>();
    for (const Vek::ActionParameter& given : run.localParameters) {
        if (isGiving) story.Change(at, ItemOf(given.intValue), held, isSure);
        story.Change(at, VariableOf(given.intValue), {});
    }
    if ((asset && asset->useParameters) || (list && list->useParameters))
        for (const Vek::ActionParameter& usual : asset ? asset->parameters : list->parameters)
            if (usual.parameterType == Vek::ParameterType::InventoryItem)
                story.Change(at, ItemOf(usual.intValue), held, isSure && !isGiving);
}

bool isPartOf(const SceneObject& part, const SceneObject* whole) {
    const SceneObject* one = &part;
    while (one && one != whole) one = one->parent();
    return one;
}

}

Thing StoryOfActions::ItemOf(int id) {
    return {Thing::Item, id};
}

Thing StoryOfActions::VariableOf(int id) {
    return {Thing::Variable, id};
}

bool StoryOfActions::IsOfAuthor(int variableID) {
    return variableID >= firstOfAuthors || variableID == Variable::HasGlasses;
}

std::optional<Need> StoryOfActions::NeedOf(const Vek::Action& action, int ending) {
    const std::optional<Need> need = needOf(action);
    return !need || ending < 0 ? std::nullopt : std::optional(ending == 0 ? *need : need->Opposite());
}

void StoryOfActions::ReadChanges(Story& story, const Vek::Action& action, Moment at) {
    readVariables(story, action, at);
    readItems(story, action, at);
    if (const auto* run = dynamic_cast<const Vek::ActionRunActionList*>(&action)) readGiven(story, *run, at);
}

void StoryOfActions::ReadHotspot(Story& story, const Vek::Action& action, Moment at, const Vek::Hotspot& hotspot,
                                 Thing choice) {
    if (const auto* enable = dynamic_cast<const Vek::ActionHotspotEnable*>(&action);
        enable && enable->hotspot == &hotspot && enable->parameterID < 0) {
        if (enable->changeType == Vek::ChangeType::Enable) return story.Change(at, choice, 1);
        // Without a memory, it is on again when players come back.
        return story.Change(at, choice, hotspot.get<Vek::RememberHotspot>() ? std::optional(0) : std::nullopt);
    }
    if (const auto* removal = dynamic_cast<const Vek::ActionInstantiate*>(&action);
        removal && removal->invAction == Vek::ActionInstantiate::InvAction::Remove && removal->sceneObject &&
        removal->parameterID < 0 && isPartOf(hotspot.object(), removal->sceneObject)) {
        const auto* memory = removal->sceneObject->get<Vek::RememberTransform>();
        return story.Change(at, choice, memory && memory->saveScenePresence ? std::optional(0) : std::nullopt);
    }
    if (Course::Enables(action, hotspot) || Course::Moves(action, hotspot.object())) story.Change(at, choice, {});
}
