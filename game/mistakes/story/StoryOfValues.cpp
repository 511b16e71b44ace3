/*
 * Works out which values an action changes or asks for, and what must hold for it to take one of
 * its endings. ReadValues passes the action to four readers in turn, for variables, items, quests
 * and players; each finds out by dynamic_cast whether the action concerns it. NeedOf gives the
 * condition of an ending, or nothing if the action alone doesn't settle it. Where a helper finds
 * that a value comes in through a parameter, it falls back to MayChange or to no need, so that the
 * story doesn't claim too much.
 */
#include "game/mistakes/story/StoryOfValues.h"

#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/data/Variables.h"
#include "game/finds/FindActions.h"
#include "game/mistakes/reading/AuthoredTexts.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "vekworks/actions/ContainerActions.h"
#include "vekworks/actions/InventoryActions.h"
#include "vekworks/actions/ObjectiveActions.h"
#include "vekworks/actions/PlayerActions.h"
#include "vekworks/actions/VariableActions.h"
#include "vekworks/actions/VariableFlowActions.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/VariablesManager.h"

using Vek::IntCondition;
using Vek::KickStarter;
using Effect = Story::Effect;
using Moment = Story::Moment;

namespace {

/// Whether it does more than end the list once the answer is yes.
bool isNeeded(const Vek::Action& check) {
    // The first ending is the one for yes. A check without endings counts as needed, and must be
    // ruled out before front() is called.
    return check.endings.empty() || check.endings.front().resultAction != Vek::ResultAction::Stop;
}

// ---- Variables

/// Whether only the case sets it.
bool isOfAuthor(int variableID) {
    return variableID >= firstVariableOfAuthors || variableID == Variable::HasGlasses;
}

// The value of a PopUp is a number too, so NeedOf can compare it with the number of an ending.
bool isCounted(const Vek::GVar& variable) {
    return variable.type == Vek::VariableType::Integer || variable.type == Vek::VariableType::PopUp;
}

/// The value that the action names for the variable; nothing if that isn't known beforehand.
template <class VariableAction>
std::optional<int> valueIn(Story& story, const VariableAction& action, const Vek::GVar& variable) {
    if (isCounted(variable)) return action.intValue;
    // True becomes 1 and False 0, so that all values can be compared as numbers.
    if (variable.type == Vek::VariableType::Boolean) return action.boolValue == Vek::BoolValue::True;
    // A bracket can stand for something that is filled in only during the game, so such a text has
    // no known value. Any other is swapped for its number in the story.
    const bool isText =
        variable.type == Vek::VariableType::String && action.stringValue.find('[') == std::string::npos;
    return isText ? std::optional(story.NumberOf(action.stringValue)) : std::nullopt;
}

/// The variable that it asks for; null if that isn't known, or if the game's own code may change it.
template <class VariableAction>
const Vek::GVar* askedBy(const VariableAction& check) {
    // A variable that isn't global, or whose id comes from a parameter, can't be told from the
    // action alone.
    const bool isKnown =
        check.location == Vek::VariableLocation::Global && check.parameterID < 0 && isOfAuthor(check.variableID);
    return isKnown ? KickStarter::variablesManager().GetVariable(check.variableID) : nullptr;
}

std::optional<Need> needOf(Story& story, const Vek::ActionVarCheck& check) {
    const Vek::GVar* asked = askedBy(check);
    // Only a value entered at the action itself can be told beforehand; one from a parameter or
    // another source gives no need.
    if (!asked || check.checkParameterID >= 0 || !check.checkCase ||
        check.getVarMethod != Vek::ActionVarCheck::GetVarMethod::EnteredValue)
        return {};
    const std::optional<int> value = valueIn(story, check, *asked);
    if (!value) return {};
    const bool isEqual = check.boolCondition == Vek::BoolCondition::EqualTo;
    // Numbers keep the comparison of the check, while all other types know only equal or not. A
    // Boolean checked for not being True thus needs a value other than 1.
    const IntCondition condition = isCounted(*asked) ? check.intCondition
                                   : isEqual         ? IntCondition::EqualTo
                                                     : IntCondition::NotEqualTo;
    return Need{{Thing::Variable, asked->id}, condition, *value, Need::Answer::Yes};
}

Effect effectOf(Story& story, const Vek::ActionVarSet& action) {
    using Set = Vek::ActionVarSet;
    const Thing thing{Thing::Variable, action.variableID};
    const Vek::GVar* set = KickStarter::variablesManager().GetVariable(action.variableID);
    // The variable is known but its new value isn't, so all that can be said is that it may
    // change.
    if (!set || action.setParameterID >= 0 || action.setVarMethodIntBool != Set::SetVarMethodIntBool::EnteredHere ||
        action.setVarMethodString != Set::SetVarMethodString::EnteredHere)
        return Effect::MayChange(thing);
    // The method matters only for numbers; Booleans and texts are simply set.
    if (!isCounted(*set) || action.setVarMethod == Set::SetVarMethod::SetValue)
        return {thing, valueIn(story, action, *set)};
    // Increasing by 3 becomes a count of 3. Methods other than setting and increasing have no
    // known result here.
    return action.setVarMethod == Set::SetVarMethod::IncreaseByValue ? Effect::Count(thing, action.intValue)
                                                                     : Effect::MayChange(thing);
}

void readVariables(Story& story, const Vek::Action& action, Moment at) {
    if (const auto* set = dynamic_cast<const Vek::ActionVarSet*>(&action)) {
        if (set->location == Vek::VariableLocation::Global && set->parameterID < 0)
            story.Change(at, effectOf(story, *set));
        // Leaves before the loop below, which would add that the same variable may change in some
        // unknown way, and so blur what is known.
        return;
    }
    const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action);
    if (const Vek::GVar* asked = check ? askedBy(*check) : nullptr)
        story.Ask({Thing::Variable, asked->id}, story[at].name, isNeeded(*check));
    // Any other action that names a variable may change it too. These two only read it.
    const bool onlyAsks = check || dynamic_cast<const Vek::ActionVarPopup*>(&action);
    for (const Thing& variable : VariablesNamedBy(action)) {
        story.Ask(variable, "");
        if (!onlyAsks) story.Change(at, Effect::MayChange(variable));
    }
}

// ---- Items

/// Whether players can have several of it.
bool isCounted(int item) {
    const Vek::InvItem* found = Vek::InventoryManager::FindItem(item);
    return found && found->canCarryMultiple;
}

std::optional<Need> needOf(const Vek::ActionInventoryCheck& check) {
    using Check = Vek::ActionInventoryCheck;
    // Understood is just one case: whether whoever is played carries one certain item. Checks of
    // another kind, of a specific player or with values from parameters give no need.
    if (check.parameterID >= 0 || check.invID <= 0 || check.setPlayer ||
        check.invCheckType != Check::InvCheckType::CarryingSpecificItem ||
        check.playerToCheck == Check::PlayerToCheck::Specific || check.intValueParameterID >= 0)
        return {};
    Need need = Need::Held(check.invID);
    // If the check wants exactly 3 of an item that players can have several of, the need is for 3.
    // For an item that they can have only once the number is ignored, and holding it is enough.
    if (check.doCount && isCounted(check.invID)) {
        need.condition = check.intCondition;
        need.value = check.intValue;
    }
    need.answer = Need::Answer::Yes;
    return need;
}

/// Gives or takes so many. Of most items players have either one or none.
Effect effectOf(int item, int amount) {
    const Thing thing{Thing::Item, item};
    // An amount of 3 adds 3 to an item that is counted and sets any other to 1. An amount of -1
    // takes one away, or sets it to 0.
    return isCounted(item) ? Effect::Count(thing, amount) : Effect{thing, amount > 0 ? 1 : 0};
}

/// Where it isn't known which items are meant.
std::vector<Effect> effectsOnAny() {
    // Every item may change, which keeps the story from relying on any of them after this action.
    std::vector<Effect> effects;
    for (const Vek::InvItem& item : KickStarter::inventoryManager().items)
        effects.push_back(Effect::MayChange({Thing::Item, item.id}));
    return effects;
}

std::vector<Effect> effectsOf(const Vek::ActionInventorySet& set) {
    using Do = Vek::ActionInventorySet::InvAction;
    // Must come first: the lines below take the id and the amount from the action, and here these
    // don't say what is meant.
    if (set.removeLast || set.parameterID >= 0 || set.amountParameterID >= 0) return effectsOnAny();
    if (set.invAction == Do::Remove && !set.setAmount) return {{{Thing::Item, set.invID}, 0}};  // all of it
    // Without an amount of its own the action gives one. Only Remove turns the amount negative, so
    // Replace gives invID here and then takes all of invIDReplace.
    const int amount = set.setAmount ? set.amount : 1;
    std::vector<Effect> effects{effectOf(set.invID, set.invAction == Do::Remove ? -amount : amount)};
    if (set.invAction == Do::Replace) effects.push_back({{Thing::Item, set.invIDReplace}, 0});
    return effects;
}

std::vector<Effect> effectsOf(const Vek::ActionInventoryCheckAdd& add) {
    if (add.parameterID >= 0 || add.invID < 0) return effectsOnAny();
    return {{{Thing::Item, add.invID}, 1, !isCounted(add.invID)}};  // of several, some may be there already
}

/// Players can take out what lies in a container.
std::vector<Effect> effectsOf(const Vek::ActionContainerSet& set) {
    // The other actions on containers give players nothing new, so they have no effect here.
    if (set.containerAction != Vek::ActionContainerSet::ContainerAction::Add) return {};
    if (set.invParameterID >= 0) return effectsOnAny();
    // MaySet, as nobody has to take it out.
    return {Effect::MaySet({Thing::Item, set.invID}, 1)};
}

void readItems(Story& story, const Vek::Action& action, Moment at) {
    // A check whose item comes from a parameter asks for nothing, since it isn't known what to
    // look for.
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action);
        check && check->parameterID < 0 && check->invID > 0)
        story.Ask({Thing::Item, check->invID}, story[at].name, isNeeded(*check));
    std::vector<Effect> effects;
    if (const auto* set = dynamic_cast<const Vek::ActionInventorySet*>(&action)) effects = effectsOf(*set);
    if (const auto* add = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action)) effects = effectsOf(*add);
    if (const auto* filled = dynamic_cast<const Vek::ActionContainerSet*>(&action)) effects = effectsOf(*filled);
    if (const auto* select = dynamic_cast<const Vek::ActionInventorySelect*>(&action))
        effects.push_back(Effect::MaySet({Thing::Item, select->invID}, 1));
    const bool isShared = !Vek::SettingsManager::InventoryIsPerPlayer();  // what another player has isn't known
    for (Effect& effect : effects) {
        // An effect that was unsure stays so. If each player has items of their own, none is sure,
        // as these may have gone to another one.
        effect.isSure &= isShared;
        // Drops the effects of actions that name no item, whose id is 0 or less.
        if (effect.thing.id > 0) story.Change(at, effect);
    }
}

// ---- Quests

void readQuests(Story& story, const Vek::Action& action, Moment at) {
    if (const auto* change = dynamic_cast<const Vek::ActionObjectiveSet*>(&action)) {
        // State 0 begins the quest, which is when its finds are asked for. A higher one may
        // complete it, but which state it is isn't looked up here, hence MaySet. A negative one
        // changes nothing.
        if (change->newStateID == 0) {
            AskForFinds(story, change->objectiveID, story[at].name);
            story.Change(at, {{Thing::Begun, change->objectiveID}, 1});
        } else if (change->newStateID > 0) {
            story.Change(at, Effect::MaySet({Thing::Quest, change->objectiveID}, 1));
        }
    }
    const auto* find = dynamic_cast<const Vek::ActionInventoryCheckAdd*>(&action);
    Vek::InvItem* item = find && find->parameterID < 0 ? Vek::InventoryManager::FindItem(find->invID) : nullptr;
    // An item can belong to a quest, and finding it begins that quest as well. A number of 0 means
    // that it belongs to none.
    if (const int quest = item ? ItemValues::Number(*item, ItemProperty::Quest) : 0)
        story.Change(at, {{Thing::Begun, quest}, 1});
}

// ---- Players

/// That nobody is this player is told already.
std::optional<Need> needOf(const Vek::ActionPlayerCheck& check) {
    // The check says something only if players can be switched and the id belongs to one of them.
    const bool isKnown = check.playerIDParameterID < 0 && Vek::SettingsManager::CanSwitchPlayers() &&
                         KickStarter::settingsManager().GetPlayerPrefab(check.playerID);
    if (!isKnown) return {};
    return Need{.thing = {Thing::Player, check.playerID}, .answer = Need::Answer::Yes};
}

void readPlayers(Story& story, const Vek::Action& action, Moment at) {
    const auto* change = dynamic_cast<const Vek::ActionPlayerSwitch*>(&action);
    if (!change) return;
    Vek::SettingsManager& settings = KickStarter::settingsManager();
    const bool isKnown = change->playerIDParameterID < 0 && settings.GetPlayerPrefab(change->playerID);
    for (const Vek::PlayerPrefab& player : settings.players) {
        const Thing thing{Thing::Player, player.ID};
        // One player at a time is played, so a switch changes the value of all. With players 0, 1
        // and 2, a switch to 1 sets them to 0, 1 and 0. If it isn't known who comes next, each of
        // them may change.
        story.Change(at, isKnown ? Effect{thing, player.ID == change->playerID} : Effect::MayChange(thing));
    }
}

}

// Questions are noted under the name of `at`, so it should be a moment that was added with one, as
// StoryOfLists does for each action.
void ReadValues(Story& story, const Vek::Action& action, Moment at) {
    readVariables(story, action, at);
    readItems(story, action, at);
    readQuests(story, action, at);
    readPlayers(story, action, at);
}

std::optional<Need> NeedOf(Story& story, const Vek::Action& action, int ending) {
    // A negative ending stands for none in particular, so nothing has to hold.
    if (ending < 0) return {};
    if (const auto* choice = dynamic_cast<const Vek::ActionVarPopup*>(&action)) {
        const Vek::GVar* asked = askedBy(*choice);
        if (!asked) return {};
        // Each ending belongs to one value of the variable: ending 2 is taken if it is 2.
        return Need{{Thing::Variable, asked->id}, IntCondition::EqualTo, ending, Need::Answer::Yes};
    }
    std::optional<Need> need;
    if (const auto* check = dynamic_cast<const Vek::ActionVarCheck*>(&action)) need = needOf(story, *check);
    if (const auto* check = dynamic_cast<const Vek::ActionInventoryCheck*>(&action)) need = needOf(*check);
    if (const auto* check = dynamic_cast<const Vek::ActionPlayerCheck*>(&action)) need = needOf(*check);
    // The helpers describe ending 0, the one for yes. Any later ending takes the opposite: if yes
    // needs a value of 3, ending 1 needs any other value.
    return need && ending > 0 ? need->Opposite() : need;
}

std::vector<Thing> VariablesNamedBy(const Engine::Object& object) {
    std::vector<Thing> variables;
    eachValue(object, [&](const AuthoredValue& one) {
        // Goes by the end of the field's name, with the first letter left out so that both
        // `variableID` and a longer name such as `otherVariableID` match.
        if (one.field.ends_with("ariableID") && one.type.kind == Engine::FieldType::Kind::Int)
            variables.push_back({Thing::Variable, one.As<int>()});
    });
    return variables;
}

std::vector<Thing> VariablesShownBy(const std::string& text) {
    std::vector<Thing> variables;
    // Left out are ids without a variable, variables that the game's own code may set, and those
    // that already have a text.
    for (const int id : VariablesIn(text))
        if (const Vek::GVar* shown = KickStarter::variablesManager().GetVariable(id);
            shown && isOfAuthor(id) && shown->textVal.empty())
            variables.push_back({Thing::Variable, id});
    return variables;
}

// May be empty, and questsHere uses that to drop quests in which nothing can be found.
std::vector<Thing> CountedFor(int quest) {
    std::vector<Thing> finds;
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (ItemValues::CountsFor(item, quest)) finds.push_back({Thing::Item, item.id});
    return finds;
}

// Asks for nothing if no item counts for the quest. `isNeeded` is passed on for each find;
// readFinds makes it true only if a single quest is possible in the scene.
void AskForFinds(Story& story, int quest, const std::string& place, bool isNeeded) {
    for (const Thing& find : CountedFor(quest)) story.Ask(find, place, isNeeded);
}
