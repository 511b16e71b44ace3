#include "game/mistakes/StoryOfActions.h"

#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/MistakesInMemory.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/save/remember/RememberTransform.h"

using Engine::SceneObject;
using StoryOfActions::ItemOf;
using StoryOfActions::VariableOf;
using Vek::ActionList;
using Vek::IntCondition;
using Moment = Story::Moment;

namespace {

bool isCounted(const Vek::GVar& variable) {
    return variable.type == Vek::VariableType::Integer || variable.type == Vek::VariableType::PopUp;
}

// ---- Checks

/// The value that the action names for the variable; nothing if that isn't known beforehand.
template <class VariableAction>
std::optional<int> valueIn(Story& story, const VariableAction& action, const Vek::GVar& variable) {
    if (isCounted(variable)) return action.intValue;
    if (variable.type == Vek::VariableType::Boolean) return action.boolValue == Vek::BoolValue::True;
    const bool isText =
        variable.type == Vek::VariableType::String && action.stringValue.find('[') == std::string::npos;
    return isText ? std::optional(story.NumberOf(action.stringValue)) : std::nullopt;
}

/// The variable that it asks for; null if that isn't known, or if the game's own code may change it.
template <class VariableAction>
const Vek::GVar* askedBy(const VariableAction& check) {
    const bool isKnown = check.location == Vek::VariableLocation::Global && check.parameterID < 0 &&
                         StoryOfActions::IsOfAuthor(check.variableID);
    return isKnown ? Vek::KickStarter::variablesManager().GetVariable(check.variableID) : nullptr;
}

std::optional<Need> needOf(Story& story, const Vek::ActionVarCheck& check) {
    const Vek::GVar* asked = askedBy(check);
    if (!asked || check.checkParameterID >= 0 || !check.checkCase ||
        check.getVarMethod != Vek::ActionVarCheck::GetVarMethod::EnteredValue)
        return {};
    const std::optional<int> value = valueIn(story, check, *asked);
    if (!value) return {};
    const bool isEqual = check.boolCondition == Vek::BoolCondition::EqualTo;
    return Need{VariableOf(asked->id),
                isCounted(*asked) ? check.intCondition
                : isEqual         ? IntCondition::EqualTo
                                  : IntCondition::NotEqualTo,
                *value, Answer::Yes};
}

/// What its first ending needs; nothing if that isn't understood.
std::optional<Need> needOf(Story& story, const Vek::Action& action) {
    using Check = Vek::ActionInventoryCheck;
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action)) return needOf(story, *check);
    const auto* check = dynamic_cast<const Check*>(&action);
    if (!check || check->parameterID >= 0 || check->invID <= 0 || check->setPlayer ||
        check->invCheckType != Check::InvCheckType::CarryingSpecificItem ||
        check->playerToCheck == Check::PlayerToCheck::Specific || check->intValueParameterID >= 0)
        return {};
    Need need = Need::Held(check->invID);
    const Vek::InvItem* item = Vek::InventoryManager::FindItem(check->invID);
    if (check->doCount && item && item->canCarryMultiple) {
        need.condition = check->intCondition;
        need.value = check->intValue;
    }
    need.answer = Answer::Yes;
    return need;
}

// ---- Changes

/// What it makes of the variable.
Story::Effect effectOf(Story& story, const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Thing thing = VariableOf(action.variableID);
    const Vek::GVar* set = Vek::KickStarter::variablesManager().GetVariable(action.variableID);
    if (!set || action.setParameterID >= 0 || action.setVarMethodIntBool != Set::SetVarMethodIntBool::EnteredHere ||
        action.setVarMethodString != Set::SetVarMethodString::EnteredHere)
        return {thing, {}};
    if (!isCounted(*set) || action.setVarMethod == Set::SetVarMethod::SetValue)
        return {thing, valueIn(story, action, *set)};
    const bool counts = action.setVarMethod == Set::SetVarMethod::IncreaseByValue;
    return {.thing = thing, .value = {}, .added = counts ? action.intValue : 0};
}

void readVariables(Story& story, const Vek::Action& action, Moment at) {
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (set->location == Vek::VariableLocation::Global && set->parameterID < 0)
            story.Change(at, effectOf(story, *set));
        return;
    }
    if (dynamic_cast<const Vek::ActionVarCheck*>(&action) || dynamic_cast<const Vek::ActionVarPopup*>(&action))
        return;
    for (const Engine::Field& field : action.type().fields())
        if (std::string_view(field.name).ends_with("ariableID") &&
            field.type()->kind == Engine::FieldType::Kind::Int)
            story.Change(at, {VariableOf(*static_cast<const int*>(
                                  field.in(action.type().cast(const_cast<Vek::Action*>(&action))))),
                              {}});
}

/// What giving so many does. Who can carry only one of them has that afterwards.
Story::Effect giving(int id, int amount) {
    const Vek::InvItem* item = Vek::InventoryManager::FindItem(id);
    const bool isCounted = item && item->canCarryMultiple;
    return isCounted ? Story::Effect{.thing = ItemOf(id), .value = {}, .added = amount}
                     : Story::Effect{ItemOf(id), 1};
}

/// Without any amount, all are gone.
Story::Effect taking(int id, const Vek::ActionInventorySet& action) {
    const Vek::InvItem* item = Vek::InventoryManager::FindItem(id);
    const bool isCounted = item && item->canCarryMultiple && action.setAmount;
    return isCounted ? Story::Effect{.thing = ItemOf(id), .value = {}, .added = -action.amount}
                     : Story::Effect{ItemOf(id), 0};
}

void readItems(Story& story, const Vek::Action& action, Moment at) {
    using Set = Vek::ActionInventorySet;
    // What another player has isn't known, nor what it is if nobody has said.
    const bool isShared = !Vek::SettingsManager::InventoryIsPerPlayer();
    const auto change = [&](Story::Effect effect) {
        effect.isSure &= isShared;
        if (effect.thing.id > 0) story.Change(at, effect);
    };
    const auto changeAny = [&] {
        for (const Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
            story.Change(at, {ItemOf(item.id), {}, false});
    };
    if (const auto* set = dynamic_cast<const Set*>(&action)) {
        const int amount = set->setAmount ? set->amount : 1;
        if (set->removeLast || set->parameterID >= 0 || set->amountParameterID >= 0) return changeAny();
        change(set->invAction == Set::InvAction::Remove ? taking(set->invID, *set) : giving(set->invID, amount));
        if (set->invAction == Set::InvAction::Replace) change({ItemOf(set->invIDReplace), 0});
    }
    if (const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action)) {
        if (add->parameterID >= 0 || add->invID < 0) return changeAny();
        const Vek::InvItem* item = Vek::InventoryManager::FindItem(add->invID);  // it may be there already
        change({ItemOf(add->invID), 1, !(item && item->canCarryMultiple)});
    }
    if (const auto* select = dynamic_cast<const Vek::ActionInventorySelect*>(&action))
        change({ItemOf(select->invID), 1, false});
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

std::optional<Need> StoryOfActions::NeedOf(Story& story, const Vek::Action& action, int ending) {
    if (ending < 0) return {};
    if (const auto* choice = dynamic_cast<const Vek::ActionVarPopup*>(&action)) {
        const Vek::GVar* asked = askedBy(*choice);
        return asked ? std::optional(Need{VariableOf(asked->id), IntCondition::EqualTo, ending, Answer::Yes})
                     : std::nullopt;
    }
    const std::optional<Need> need = needOf(story, action);
    return need && ending > 0 ? need->Opposite() : need;
}

void StoryOfActions::ReadChanges(Story& story, const Vek::Action& action, Moment at) {
    readVariables(story, action, at);
    readItems(story, action, at);
    if (const auto* quest = dynamic_cast<const Vek::ActionObjectiveSet*>(&action); quest && quest->newStateID > 0)
        story.Change(at, {{Thing::Quest, quest->objectiveID}, 1, false});
}

const SceneObject* StoryOfActions::AddedBy(const Vek::Action& action) {
    const auto* change = dynamic_cast<const Vek::ActionInstantiate*>(&action);
    if (!change || change->invAction == Vek::ActionInstantiate::InvAction::Remove) return nullptr;
    const Engine::Template* original = change->referenceByAddress && Engine::Assets::contains(change->assetAddress)
                                           ? Engine::Assets::load<Engine::Template>(change->assetAddress)
                                           : change->linkedTemplate.get();
    return original ? &original->object() : nullptr;
}

void StoryOfActions::ReadHotspot(Story& story, const Vek::Action& action, Moment at, const Vek::Hotspot& hotspot,
                                 Thing choice) {
    if (const auto* enable = dynamic_cast<const Vek::ActionHotspotEnable*>(&action);
        enable && enable->hotspot == &hotspot && enable->parameterID < 0) {
        if (enable->changeType == Vek::ChangeType::Enable) return story.Change(at, {choice, 1});
        // Without a memory, it is on again when players come back.
        return story.Change(at, {choice, StaysOff(hotspot) ? std::optional(0) : std::nullopt});
    }
    if (const auto* removal = dynamic_cast<const Vek::ActionInstantiate*>(&action);
        removal && removal->invAction == Vek::ActionInstantiate::InvAction::Remove && removal->sceneObject &&
        removal->parameterID < 0 && hotspot.object().isPartOf(*removal->sceneObject)) {
        const auto* memory = removal->sceneObject->get<Vek::RememberTransform>();
        return story.Change(at, {choice, memory && memory->saveScenePresence ? std::optional(0) : std::nullopt});
    }
    if (const SceneObject* added = AddedBy(action); added && hotspot.object().isPartOf(*added)) {
        const auto* memory = added->get<Vek::RememberTransform>();
        return story.Change(at, {choice, memory && memory->saveScenePresence ? std::optional(1) : std::nullopt});
    }
    if (Course::Enables(action, hotspot) || Course::Moves(action, hotspot.object())) story.Change(at, {choice, {}});
}
