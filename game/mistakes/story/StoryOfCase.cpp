/*
 * Adds to the story what doesn't depend on a scene: the values at the beginning, the lists that
 * items and recipes run, and when quests can be complete. The function holding builds the moments
 * at which players have certain items, and lists, recipes and quests hang on these, and through
 * them on `always`. ReadCase sets the order: lists of items are read before the texts of items are
 * searched for numbers, and names of scenes in variables come last.
 */
#include "game/mistakes/story/StoryOfCase.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/reading/AuthoredValues.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/story/MistakesInLocks.h"
#include "game/mistakes/story/StoryOfDoors.h"
#include "game/mistakes/story/StoryOfLists.h"
#include "game/mistakes/story/StoryOfMenus.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

using Moment = Story::Moment;
using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

void readVariables(Story& story) {
    Vek::VariablesManager& variables = KickStarter::variablesManager();
    for (const Vek::GVar& variable : variables.vars) {
        // With presets or a link, the value can come from elsewhere, so it counts as unknown.
        const bool isKnown = variables.varPresets.empty() && variable.link == Vek::VarLink::None;
        const bool isText = variable.type == Vek::VariableType::String;
        // A text is kept as its number, so that needs can compare it like any other value and
        // TextOf can give it back in readNames.
        const int value = isText ? story.NumberOf(variable.textVal) : variable.val;
        story.SetFirst({Thing::Variable, variable.id}, isKnown ? std::optional(value) : std::nullopt);
    }
    // A menu element that refers to a variable may change it at any time. This must come second,
    // as it overwrites the first value: a variable that began with 3 is unknown afterwards.
    for (const Vek::Menu* menu : KickStarter::playerMenus().GetMenus())
        for (const auto& element : menu->elements)
            if (element)
                eachValue(*element, [&](const AuthoredValue& one) {
                    if (one.field == "varID") story.SetFirst({Thing::Variable, one.As<int>()}, {});
                });
}

/// Doors can take the name of their scene from a variable.
void readNames(Story& story) {
    for (const Vek::GVar& variable : KickStarter::variablesManager().vars) {
        if (variable.type != Vek::VariableType::String) continue;
        const Thing thing{Thing::Variable, variable.id};
        // Doors lead to a spot of exactly this name when a variable holds their scene, so the
        // spelling must match the one in StoryOfDoors.
        const Moment spot = story.Spot("variable " + textOfNumber(variable.id));
        const Values values = story.ValuesOf(thing);
        if (values.isAny) story.Lead(spot, Story::anywhere, {.kind = Story::Kind::Next});
        // If "Inn" is text 4 and there is such a scene, the spot leads to it while the variable
        // equals 4. Texts that name no scene get no way.
        for (const int name : values.known)
            if (HasScene(story.TextOf(name)))
                story.Lead(spot, story.Scene(story.TextOf(name)),
                           {.need = Need{thing, Vek::IntCondition::EqualTo, name}, .kind = Story::Kind::Next});
    }
}

// ---- Items

/// The moment at which players can do something with all of these in hand.
Moment holding(Story& story, const std::vector<int>& items) {
    // A way has room for one need, so several items make a chain: for 4 and 7, `always` leads to a
    // moment that needs 4, and that one to a moment that needs 7. Without items, the result is
    // `always` itself. An item listed twice is asked for twice, which doesn't mean two of it.
    Moment held = Story::always;
    for (const int item : items) {
        const Moment next = story.Add();
        story.Lead(held, next, {Need::Held(item)});
        held = next;
    }
    return held;
}

void readItem(const Vek::InvItem& item, Story& story, StoryOfLists& files) {
    const auto begin = [&](const Vek::ActionListAsset* list, const std::vector<int>& held) {
        if (list) files.Begin(*list, holding(story, held));
    };
    for (const auto& list :
         {item.useActionList, item.lookActionList, item.unhandledActionList, item.unhandledCombineActionList})
        begin(list, {item.id});
    for (const Vek::InvInteraction& use : item.interactions) begin(use.actionList, {item.id});
    for (const Vek::InvCombineInteraction& use : item.combineInteractions)
        begin(use.actionList, {item.id, use.combineID});
}

void readRecipe(const Vek::Recipe& recipe, Story& story, StoryOfLists& files) {
    std::vector<int> items;
    for (const Vek::Ingredient& one : recipe.ingredients) items.push_back(one.itemID);
    const Moment made = holding(story, items);
    // Players may leave the recipe alone, so the effect isn't sure.
    story.Change(made, Story::Effect::MaySet({Thing::Item, recipe.resultID}, 1));
    for (const auto& list : {recipe.invActionList, recipe.actionListOnCreate})
        if (list) files.Begin(*list, made);
}

/// Players know a number as soon as they hold the item whose text has it; from the beginning if it isn't known when that is.
void letKnow(Thing number, Thing item, Story& story) {
    const std::set<Moment>& given = story.ChangersOf(item);
    // An unknown first value isn't equal to 0 either, so it also leads to a number known from the
    // beginning.
    if (given.empty() || story.FirstValue(item) != 0) return story.SetFirst(number, 1);
    // The effects are copied because Change adds to the same vector during the loop. Effects that
    // take the item away are passed over: setting it to 0, or counting with -1.
    for (const Moment at : given)
        for (const Story::Effect& effect : std::vector(story[at].effects))
            if (effect.thing == item && effect.value != 0 && effect.added >= 0)
                story.Change(at, {number, 1, effect.isSure});
}

/// Of locks, in its texts.
void readNumbers(const Vek::InvItem& item, Story& story) {
    // The end is included: an item with 2 vars is asked for the strings 0, 1 and 2.
    for (size_t i = 0; i <= item.vars.size(); ++i)
        for (const Thing& number : MistakesInLocks::NumbersIn(item.GetTranslatableString(int(i))))
            if (story.HasWayFor(number)) letKnow(number, {Thing::Item, item.id}, story);  // else it opens no lock
}

void readItems(Story& story, StoryOfLists& files) {
    Vek::InventoryManager& inventory = KickStarter::inventoryManager();
    for (Vek::InvItem& item : inventory.items) {
        const bool isGivenByGame = ItemValues::Number(item, ItemProperty::Quest) >= questOfPosts ||
                                   ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::DatabaseEntry;
        if (item.carryOnStart || isGivenByGame) story.SetFirst({Thing::Item, item.id}, {});
        readItem(item, story, files);
    }
    for (const Vek::Recipe& recipe : inventory.recipes) readRecipe(recipe, story, files);
    files.Read();  // so that it is known what gives them
    for (const Vek::InvItem& item : inventory.items) readNumbers(item, story);
}

/// A quest is complete once players hold all that counts for it.
void readQuests(Story& story) {
    for (const Vek::Objective& quest : KickStarter::inventoryManager().objectives) {
        std::vector<int> counted;
        for (const Thing& find : CountedFor(quest.ID)) counted.push_back(find.id);
        // A quest for which nothing counts hangs on `always`, so it may be complete at any time.
        story.Change(holding(story, counted), Story::Effect::MaySet({Thing::Quest, quest.ID}, 1));
    }
}

}

void ReadCase(Story& story, StoryOfLists& files) {
    readVariables(story);
    readItems(story, files);
    ReadMenus(story, files);
    readQuests(story);
    ReadPlayers(story);
    // ValuesOf sees just the changes noted so far, so whatever can give a variable the name of a
    // scene must be read before this.
    readNames(story);
}
