/*
 * Translates single actions into the terms of a Story: needs for the ways to their endings,
 * questions about things, and effects on them. The moment of an action must have been added first,
 * as Read takes its name for the place of questions and writes the effects to it. The readers test
 * the type of the action by themselves, so one action can matter to several. A check that can't be
 * understood beforehand gets no need, which leaves its way open, and an effect without a value
 * allows any.
 */
#include "game/mistakes/StoryOfActions.h"

#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneReader.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/AuthoredValues.h"
#include "game/mistakes/Course.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/MistakesInMemory.h"
#include "game/mistakes/MistakesInNames.h"
#include "game/mistakes/MistakesInQuests.h"
#include "vekworks/actions/ContainerActions.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ListActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/SpeechActions.h"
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
using Vek::IntCondition;
using Moment = Story::Moment;

namespace {

/// Whether only the case sets it.
bool isOfAuthor(int variableID) {
    return variableID >= StoryOfActions::firstOfAuthors || variableID == Variable::HasGlasses;
}

bool isCounted(const Vek::GVar& variable) {
    return variable.type == Vek::VariableType::Integer || variable.type == Vek::VariableType::PopUp;
}

/// Whether players can have several of it.
bool isCounted(int item) {
    const Vek::InvItem* found = Vek::InventoryManager::FindItem(item);
    return found && found->canCarryMultiple;
}

/// The value that the action names for the variable; nothing if that isn't known beforehand.
template <class VariableAction>
std::optional<int> valueIn(Story& story, const VariableAction& action, const Vek::GVar& variable) {
    // Truth values become 1 or 0, and a text becomes its number in the story, so that all can be
    // compared as ints. A text with a [ may show the value of a variable, so it has no fixed
    // number.
    if (isCounted(variable)) return action.intValue;
    if (variable.type == Vek::VariableType::Boolean) return action.boolValue == Vek::BoolValue::True;
    const bool isText =
        variable.type == Vek::VariableType::String && action.stringValue.find('[') == std::string::npos;
    return isText ? std::optional(story.NumberOf(action.stringValue)) : std::nullopt;
}

// ---- Checks

/// The variable that it asks for; null if that isn't known, or if the game's own code may change it.
template <class VariableAction>
const Vek::GVar* askedBy(const VariableAction& check) {
    // Null leaves the ways of a check open. A need on a variable that a parameter picks, or that
    // changes outside the lists, could close a way that players can in fact take.
    const bool isKnown =
        check.location == Vek::VariableLocation::Global && check.parameterID < 0 && isOfAuthor(check.variableID);
    return isKnown ? Vek::KickStarter::variablesManager().GetVariable(check.variableID) : nullptr;
}

std::optional<Need> needOf(Story& story, const Vek::ActionVarCheck& check) {
    const Vek::GVar* asked = askedBy(check);
    // Texts are compared by their numbers, which differ for "Key" and "key", so a check that
    // ignores case can't be put as a need.
    if (!asked || check.checkParameterID >= 0 || !check.checkCase ||
        check.getVarMethod != Vek::ActionVarCheck::GetVarMethod::EnteredValue)
        return {};
    const std::optional<int> value = valueIn(story, check, *asked);
    if (!value) return {};
    const bool isEqual = check.boolCondition == Vek::BoolCondition::EqualTo;
    const IntCondition condition = isCounted(*asked) ? check.intCondition
                                   : isEqual         ? IntCondition::EqualTo
                                                     : IntCondition::NotEqualTo;
    return Need{{Thing::Variable, asked->id}, condition, *value, Need::Answer::Yes};
}

std::optional<Need> needOf(const Vek::ActionInventoryCheck& check) {
    using Check = Vek::ActionInventoryCheck;
    // A need can only be given for a certain item and a fixed amount. A check on one particular
    // player is left out too, since a Thing for an item doesn't say who holds it.
    if (check.parameterID >= 0 || check.invID <= 0 || check.setPlayer ||
        check.invCheckType != Check::InvCheckType::CarryingSpecificItem ||
        check.playerToCheck == Check::PlayerToCheck::Specific || check.intValueParameterID >= 0)
        return {};
    Need need = Need::Held(check.invID);
    // Where players can't have several, the count is ignored and the need stays "more than 0".
    if (check.doCount && isCounted(check.invID)) {
        need.condition = check.intCondition;
        need.value = check.intValue;
    }
    need.answer = Need::Answer::Yes;
    return need;
}

/// That nobody is this player is told already.
std::optional<Need> needOf(const Vek::ActionPlayerCheck& check) {
    // The need keeps its default, equal to 1, which is the value of the player who is played.
    const bool isKnown = check.playerIDParameterID < 0 && Vek::SettingsManager::CanSwitchPlayers() &&
                         Vek::KickStarter::settingsManager().GetPlayerPrefab(check.playerID);
    if (!isKnown) return {};
    return Need{.thing = {Thing::Player, check.playerID}, .answer = Need::Answer::Yes};
}

void readQuestions(Story& story, const Vek::Action& action, const std::string& place) {
    // The first ending is the one for a check that is met. If it stops the list, having the thing
    // leads to nothing further.
    const bool isNeeded = action.endings.empty() || action.endings.front().resultAction != Vek::ResultAction::Stop;
    // Items are asked for even where needOf finds no need, as for a check on one particular
    // player.
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action);
        check && check->parameterID < 0 && check->invID > 0)
        story.Ask({Thing::Item, check->invID}, place, isNeeded);
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action))
        if (const Vek::GVar* asked = askedBy(*check)) story.Ask({Thing::Variable, asked->id}, place, isNeeded);
    if (const auto* begun = dynamic_cast<const Vek::ActionObjectiveSet*>(&action); begun && begun->newStateID == 0)
        StoryOfActions::AskForFinds(story, begun->objectiveID, place);
}

// ---- Texts

/// Players read numbers of locks there, and the values of variables.
void readTexts(Story& story, const Vek::Action& action, Moment at) {
    const auto* speech = dynamic_cast<const Vek::SpeakingAction*>(&action);
    const auto* comment = dynamic_cast<const Vek::ActionComment*>(&action);
    const std::string said = speech ? speech->messageText : comment ? comment->commentText : "";
    // Once a text with the number has been said, players can know it, and nothing here sets it
    // back to 0.
    for (const Thing& number : MistakesInLocks::NumbersIn(said)) story.Change(at, {number, 1});
    // A variable that a text shows is asked for unless it has a textVal already. Notes ask without
    // a place, so a question from elsewhere can still take over the entry.
    eachValue(action, [&](const AuthoredValue& text) {
        if (text.type.kind != Engine::FieldType::Kind::Text) return;
        for (const int id : MistakesInNames::VariablesIn(text.As<std::string>()))
            if (const Vek::GVar* shown = Vek::KickStarter::variablesManager().GetVariable(id);
                shown && isOfAuthor(id) && shown->textVal.empty())
                story.Ask({Thing::Variable, id}, MistakesInNames::IsNote(text.field) ? "" : story[at].name);
    });
}

// ---- Changes

/// What it makes of the variable.
Story::Effect effectOf(Story& story, const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Thing thing{Thing::Variable, action.variableID};
    const Vek::GVar* set = Vek::KickStarter::variablesManager().GetVariable(action.variableID);
    if (!set || action.setParameterID >= 0 || action.setVarMethodIntBool != Set::SetVarMethodIntBool::EnteredHere ||
        action.setVarMethodString != Set::SetVarMethodString::EnteredHere)
        return {thing, {}};
    if (!isCounted(*set) || action.setVarMethod == Set::SetVarMethod::SetValue)
        return {thing, valueIn(story, action, *set)};
    // Increasing by 5 gives added 5. Other methods leave added at 0 and the value empty, which the
    // story reads as any value.
    const bool counts = action.setVarMethod == Set::SetVarMethod::IncreaseByValue;
    return {.thing = thing, .value = {}, .added = counts ? action.intValue : 0};
}

void readVariables(Story& story, const Vek::Action& action, Moment at) {
    // This returns even if nothing was noted, since the general search below could find the same
    // variable and let it have any value.
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (set->location == Vek::VariableLocation::Global && set->parameterID < 0)
            story.Change(at, effectOf(story, *set));
        return;
    }
    // These two name a variable without changing it. For other actions it isn't known what they do
    // with the ones they name, so any value is possible afterwards.
    const bool onlyAsks =
        dynamic_cast<const Vek::ActionVarCheck*>(&action) || dynamic_cast<const Vek::ActionVarPopup*>(&action);
    for (const Thing& variable : StoryOfActions::VariablesNamedBy(action)) {
        story.Ask(variable, "");
        if (!onlyAsks) story.Change(at, {variable, {}});
    }
}

/// Gives or takes so many. Of most items players have either one or none.
Story::Effect effectOf(int item, int amount) {
    // Taking 3 of a counted item gives added -3. Taking 3 of another one gives the certain value
    // 0.
    const Thing thing{Thing::Item, item};
    if (isCounted(item)) return {.thing = thing, .value = {}, .added = amount};
    return {thing, amount > 0 ? 1 : 0};
}

/// Where it isn't known which items are meant.
std::vector<Story::Effect> effectsOnAny() {
    // Each item may get any value or stay as it is, so that no way that needs one is closed
    // wrongly.
    std::vector<Story::Effect> effects;
    for (const Vek::InvItem& item : Vek::KickStarter::inventoryManager().items)
        effects.push_back({{Thing::Item, item.id}, {}, false});
    return effects;
}

std::vector<Story::Effect> effectsOf(const Vek::ActionInventorySet& set) {
    using Do = Vek::ActionInventorySet::InvAction;
    // If the item or the amount is only decided in play, all items count as touched.
    if (set.removeLast || set.parameterID >= 0 || set.amountParameterID >= 0) return effectsOnAny();
    if (set.invAction == Do::Remove && !set.setAmount) return {{{Thing::Item, set.invID}, 0}};  // all of it
    const int amount = set.setAmount ? set.amount : 1;
    std::vector<Story::Effect> effects{effectOf(set.invID, set.invAction == Do::Remove ? -amount : amount)};
    // Replacing gives invID and takes all there is of invIDReplace.
    if (set.invAction == Do::Replace) effects.push_back({{Thing::Item, set.invIDReplace}, 0});
    return effects;
}

std::vector<Story::Effect> effectsOf(const Vek::ActionInventoryCheckAdd& add) {
    if (add.parameterID >= 0 || add.invID < 0) return effectsOnAny();
    return {{{Thing::Item, add.invID}, 1, !isCounted(add.invID)}};  // of several, some may be there already
}

/// Players can take out what lies in a container.
std::vector<Story::Effect> effectsOf(const Vek::ActionContainerSet& set) {
    if (set.containerAction != Vek::ActionContainerSet::ContainerAction::Add) return {};
    if (set.invParameterID >= 0) return effectsOnAny();
    // The item lies ready, but players need not take it, so 1 is possible and not sure.
    return {{{Thing::Item, set.invID}, 1, false}};
}

void readItems(Story& story, const Vek::Action& action, Moment at) {
    std::vector<Story::Effect> effects;
    if (const auto* set = dynamic_cast<const Vek::ActionInventorySet*>(&action)) effects = effectsOf(*set);
    if (const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action)) effects = effectsOf(*add);
    if (const auto* filled = dynamic_cast<const Vek::ActionContainerSet*>(&action)) effects = effectsOf(*filled);
    if (const auto* select = dynamic_cast<const Vek::ActionInventorySelect*>(&action))
        effects.push_back({{Thing::Item, select->invID}, 1, false});
    const bool isShared = !Vek::SettingsManager::InventoryIsPerPlayer();  // what another player has isn't known
    for (Story::Effect& effect : effects) {
        // After needs this to tell whether the new value is known. Follow adds the value in either
        // case.
        effect.isSure &= isShared;
        // Items with an id of 0 or less aren't noted.
        if (effect.thing.id > 0) story.Change(at, effect);
    }
}

// ---- Quests and players

void readQuests(Story& story, const Vek::Action& action, Moment at) {
    const auto* change = dynamic_cast<const Vek::ActionObjectiveSet*>(&action);
    if (change && change->newStateID == 0) story.Change(at, {{Thing::Begun, change->objectiveID}, 1});
    // A state above 0 need not mean that the quest is complete, so 1 is possible and not sure.
    if (change && change->newStateID > 0) story.Change(at, {{Thing::Quest, change->objectiveID}, 1, false});
    const auto* find = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action);
    Vek::InvItem* item = find && find->parameterID < 0 ? Vek::InventoryManager::FindItem(find->invID) : nullptr;
    // Picking up an item that names a quest begins that quest too, and 0 stands for none.
    if (const int quest = item ? ItemValues::Number(*item, ItemProperty::Quest) : 0)
        story.Change(at, {{Thing::Begun, quest}, 1});
}

void readPlayers(Story& story, const Vek::Action& action, Moment at) {
    const auto* change = dynamic_cast<const Vek::ActionPlayerSwitch*>(&action);
    if (!change) return;
    const bool isKnown =
        change->playerIDParameterID < 0 && Vek::KickStarter::settingsManager().GetPlayerPrefab(change->playerID);
    // Switching to player 2 gives 2 the value 1 and the others 0. If it isn't known who comes,
    // each of them may have any value.
    for (const Vek::PlayerPrefab& player : Vek::KickStarter::settingsManager().players)
        story.Change(at, {{Thing::Player, player.ID},
                          isKnown ? std::optional<int>(player.ID == change->playerID) : std::nullopt});
}

// ---- Hotspots

/// The value once it is there or gone; nothing if that is forgotten when players leave.
std::optional<int> presenceOf(const SceneObject& object, bool isThere) {
    const auto* memory = object.get<Vek::RememberTransform>();
    return memory && memory->saveScenePresence ? std::optional<int>(isThere) : std::nullopt;
}

}

std::optional<Need> StoryOfActions::NeedOf(Story& story, const Vek::Action& action, int ending) {
    if (ending < 0) return {};
    if (const auto* choice = dynamic_cast<const Vek::ActionVarPopup*>(&action)) {
        const Vek::GVar* asked = askedBy(*choice);
        if (!asked) return {};
        // Each ending belongs to the value of the same number, so ending 2 needs the variable to
        // equal 2.
        return Need{{Thing::Variable, asked->id}, IntCondition::EqualTo, ending, Need::Answer::Yes};
    }
    std::optional<Need> need;
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action)) need = needOf(story, *check);
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action)) need = needOf(*check);
    if (const auto* check = dynamic_cast<const Vek::ActionPlayerCheck*>(&action)) need = needOf(*check);
    // Ending 0 follows if the check is met, and a later one if it isn't. For "equal to 1", ending
    // 1 needs "not equal to 1".
    return need && ending > 0 ? need->Opposite() : need;
}

// The moment must carry the place of the action as its name, since questions are noted with it. No
// ways are made here, and NeedOf gives the needs for those.
void StoryOfActions::Read(Story& story, const Vek::Action& action, Moment at) {
    readQuestions(story, action, story[at].name);
    readTexts(story, action, at);
    readVariables(story, action, at);
    readItems(story, action, at);
    readQuests(story, action, at);
    readPlayers(story, action, at);
}

std::vector<Thing> StoryOfActions::VariablesNamedBy(const Engine::Object& object) {
    std::vector<Thing> variables;
    eachValue(object, [&](const AuthoredValue& one) {
        // The first letter is left out so that "variableID" matches as well as a longer name such
        // as "otherVariableID".
        if (one.field.ends_with("ariableID") && one.type.kind == Engine::FieldType::Kind::Int)
            variables.push_back({Thing::Variable, one.As<int>()});
    });
    return variables;
}

void StoryOfActions::AskForFinds(Story& story, int quest, const std::string& place) {
    for (const Thing& find : CountedFor(quest)) story.Ask(find, place);
}

const SceneObject* StoryOfActions::AddedBy(const Vek::Action& action) {
    const auto* change = dynamic_cast<const Vek::ActionInstantiate*>(&action);
    if (!change || change->invAction == Vek::ActionInstantiate::InvAction::Remove) return nullptr;
    // An address counts only if the assets contain it, and otherwise the linked template is taken,
    // which may be null. The object returned is the template's own, not a copy in a scene.
    const Engine::Template* original = change->referenceByAddress && Engine::Assets::contains(change->assetAddress)
                                           ? Engine::Assets::load<Engine::Template>(change->assetAddress)
                                           : change->linkedTemplate.get();
    return original ? &original->object() : nullptr;
}

// The cases go from the most certain to the least, and each returns, so one action changes the
// choice at most once. It is 1 while the hotspot can be chosen.
void StoryOfActions::ReadHotspot(Story& story, const Vek::Action& action, Moment at, const Vek::Hotspot& hotspot,
                                 Thing choice) {
    if (const auto* enable = dynamic_cast<const Vek::ActionHotspotEnable*>(&action);
        enable && enable->hotspot == &hotspot && enable->parameterID < 0) {
        if (enable->changeType == Vek::ChangeType::Enable) return story.Change(at, {choice, 1});
        // Without a memory, it is on again when players come back.
        return story.Change(at, {choice, StaysOff(hotspot) ? std::optional(0) : std::nullopt});
    }
    // Removing an object takes its parts along, so the hotspot also goes if an object above it is
    // removed.
    if (const auto* removal = dynamic_cast<const Vek::ActionInstantiate*>(&action);
        removal && removal->invAction == Vek::ActionInstantiate::InvAction::Remove && removal->sceneObject &&
        removal->parameterID < 0 && hotspot.object().isPartOf(*removal->sceneObject))
        return story.Change(at, {choice, presenceOf(*removal->sceneObject, false)});
    // AddedBy gives the object of the template, so this matches a hotspot of the template itself.
    if (const SceneObject* added = AddedBy(action); added && hotspot.object().isPartOf(*added))
        return story.Change(at, {choice, presenceOf(*added, true)});
    // The action can affect whether the hotspot is usable, but the result isn't known, so any
    // value is possible.
    if (Course::Enables(action, hotspot) || Course::Moves(action, hotspot.object())) story.Change(at, {choice, {}});
}
