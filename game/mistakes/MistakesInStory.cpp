#include "game/mistakes/MistakesInStory.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Reader.h"
#include "engine/core/Similar.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/DeadEnds.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInLocks.h"
#include "game/mistakes/Story.h"
#include "game/mistakes/StoryOfActions.h"
#include "game/mistakes/StoryOfScene.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuElement.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Scenes = Engine::Scenes;
using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

std::string nameOf(const Thing& thing) {
    const std::string number = textOfNumber(thing.id);
    if (thing.kind == Thing::Number) return "\"" + std::string(4 - number.size(), '0') + number + "\"";
    if (const Vek::InvItem* item = thing.IsItem() ? Vek::InventoryManager::FindItem(thing.id) : nullptr)
        return "item " + number + ", \"" + item->label + "\"";
    const Vek::GVar* variable = thing.IsItem() ? nullptr : KickStarter::variablesManager().GetVariable(thing.id);
    return variable ? "variable " + number + ", \"" + variable->label + "\"" : "";
}

std::string valueOf(const Need& need) {
    const Vek::GVar* variable = KickStarter::variablesManager().GetVariable(need.thing.id);
    const bool isBoolean = variable && variable->type == Vek::VariableType::Boolean;
    return isBoolean ? Engine::labelOf(Vek::BoolValue(need.value)) : textOfNumber(need.value);
}

bool isRoom(const std::string& scene) {
    return InGameHints::AppearIn(scene);
}

/// The game's name for a scene's file.
std::string fileOf(const std::string& scene) {
    for (const std::string& address : Engine::Assets::addressesBelow("scenes"))
        if (address.substr(address.rfind('/') + 1) == scene) return Engine::Assets::fileOf(address);
    return scene;
}

/// Warns of what can't happen, and then goes on as if that had been mended, so that nothing behind it is told.
class Teller {
public:
    Teller(Story& story, const std::set<std::string>& known) : story(story), known(known) {}

    void Begin(MistakesInLocks& locks);
    void TellOfThings();
    void TellOfDoors();
    void TellOfOrder();
    void TellOfEnds(const Story::Reached& before);
    void TellOfHints();
    void TellOfLostPlayers();

private:
    void TellOfLoss(const std::string& place, const std::string& mistake) const;
    void TellOfChoice(const std::string& place, const std::string& step, const std::string& without) const;
    void TellOfRoom(const std::string& scene, const std::optional<Thing>& missing) const;
    void TellOfBarrier(const Story::Way& way, const std::string& scene) const;
    void TellOfCheck(const Story::Way& check, const std::string& step) const;
    void TellOfThing(const Thing& thing, const std::string& missing);
    bool TellOfClosedWay(const Story::Reached& reached);
    bool TellOfClosedScene(const Story::Reached& reached);
    void Tell(size_t way, const std::string& mistake);
    void Tell(const DeadEnds::Found& found) const;

    Story& story;
    const std::set<std::string>& known;  // scenes
    Story::Changes mended;
    std::string whoIsLost;  // if not everybody
};

/// What players have, and where they are, when a game begins.
void Teller::Begin(MistakesInLocks& locks) {
    Vek::VariablesManager& variables = KickStarter::variablesManager();
    for (const Vek::GVar& variable : variables.vars) {
        const bool isKnown = variables.varPresets.empty() && variable.link == Vek::VarLink::None;
        story.Begin({Thing::Variable, variable.id}, isKnown ? std::optional(variable.val) : std::nullopt);
    }
    for (const Vek::Menu* menu : KickStarter::playerMenus().GetMenus())
        for (const auto& element : menu->elements)
            if (const Engine::Field* variable = element ? element->type().fields().find("varID") : nullptr)
                story.Begin(
                    {Thing::Variable, *static_cast<const int*>(variable->in(element->type().cast(element.get())))},
                    {});
    Vek::InventoryManager& inventory = KickStarter::inventoryManager();
    for (Vek::InvItem& item : inventory.items) {
        const bool isGivenByGame = ItemValues::Number(item, ItemProperty::Quest) >= questOfPosts ||
                                   ItemValues::Number(item, ItemProperty::Kind) == DocumentKind::DatabaseEntry;
        if (item.carryOnStart || isGivenByGame) story.Begin({Thing::Item, item.id}, {});
    }
    for (const Vek::Recipe& recipe : inventory.recipes)
        story.Change(Story::always, {Thing::Item, recipe.resultID}, 1);
    for (const Vek::InvItem& item : inventory.items)
        for (size_t i = 0; i <= item.vars.size(); ++i)
            for (const Thing& number : MistakesInLocks::NumbersIn(item.GetTranslatableString(int(i))))
                story.Tell(number, {Thing::Item, item.id});
    locks.Tell(story);
    const bool canBegin = known.contains(Scenes::nameOf(0));  // if not, that is told already
    story.Lead(Story::start, canBegin ? story.Scene(Scenes::nameOf(0)) : Story::anywhere);
    for (Vek::InvItem& item : inventory.items)  // chapters
        if (const std::string scene = ItemValues::Stored(item, ItemProperty::Scene); !scene.empty())
            story.Lead(Story::start, story.Scene(scene));
}

void Teller::TellOfThing(const Thing& thing, const std::string& missing) {
    const auto asked = story.Asked().find(thing);
    if (asked == story.Asked().end() || story.FirstValue(thing) != 0 ||
        story.CanMeet({thing, Vek::IntCondition::NotEqualTo, 0}))
        return;
    Mistake::Tell(asked->second, "it needs " + nameOf(thing) + ", which nothing " + missing);
    mended.any.insert(thing);
}

void Teller::TellOfThings() {
    for (const Vek::GVar& variable : KickStarter::variablesManager().vars) {
        const Thing thing{Thing::Variable, variable.id};
        TellOfThing(thing, "sets");
        const bool isOwn =
            variable.id >= StoryOfActions::firstOfAuthors && variable.type == Vek::VariableType::Boolean;
        if (isOwn && !story.Asked().contains(thing) && story.HasMet({thing}, {}))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::variablesManager()),
                nameOf(thing) + ", is set to True, but nothing asks for it; perhaps a check names another one");
    }
    for (const Vek::InvItem& item : KickStarter::inventoryManager().items)
        TellOfThing({Thing::Item, item.id}, "gives");
}

void Teller::TellOfDoors() {
    std::set<std::string> entered{Scenes::nameOf(0)}, left;
    for (const auto& [from, to] : story.Doors()) {
        left.insert(from);
        entered.insert(to);
        if (to.empty() || to == Story::over || known.contains(to)) continue;
        Engine::Similar similar(to);  // that it is misspelt is told already
        for (const std::string& scene : known) similar.add(scene);
        if (similar.name().empty()) continue;
        entered.insert(similar.name());
        story.Lead(story.Scene(to), story.Scene(similar.name()));
    }
    if (!known.contains(Scenes::nameOf(0))) entered.insert(known.begin(), known.end());
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        entered.insert(ItemValues::Stored(item, ItemProperty::Scene));
    const bool hasJustBegun = std::ranges::count_if(known, isRoom) < 2;
    for (const std::string& scene : known) {
        const bool isClosed = !entered.contains(scene);
        if (isClosed) story.Lead(Story::start, story.Scene(scene));  // the game opens those that aren't rooms
        if (hasJustBegun) continue;
        if (isClosed && isRoom(scene))
            Mistake::Tell(fileOf(scene), "nobody gets here, for no ActionScene leads to it");
        const bool isPageOfPhone = scene.find("SNS") != scene.npos;
        if (!left.contains(scene) && (isRoom(scene) || (isPageOfPhone && !isClosed)))
            Mistake::Tell(fileOf(scene), "nobody gets out, for it has no ActionScene to another scene");
    }
}

void Teller::Tell(size_t way, const std::string& mistake) {
    Mistake::Tell(story.Ways()[way].place, mistake);
    mended.open.insert(way);
}

/// Finds something that players can get only where they need it already.
bool Teller::TellOfClosedWay(const Story::Reached& reached) {
    std::vector<size_t> closed = reached.closed;
    std::erase_if(closed, [&](size_t way) { return reached.moments[size_t(story.Ways()[way].to)]; });
    // An item may lie behind a lock only because its number does: that says more. A thing that can't be touched yet says
    // less than what keeps it so.
    constexpr auto rank = [](const Thing& thing) {
        return thing.kind == Thing::Number ? 0 : thing.kind == Thing::Choice ? 2 : 1;
    };
    std::ranges::stable_sort(closed, {}, [&](size_t way) { return rank(story.Ways()[way].need->thing); });
    const auto tell = [&](size_t i) {
        const Need& need = *story.Ways()[i].need;
        const std::string name = nameOf(need.thing);
        if (need.thing.kind == Thing::Number)
            Tell(i, "nobody can know the number " + name +
                        " before this is open, for all texts that have it come later; if a picture shows it, add "
                        "an ActionComment with the number where players see that");
        else if (need.thing.kind == Thing::Choice)
            Tell(i, "nobody can choose this, for what would make it possible comes only behind it");
        else if (need.answer == Answer::No)
            Tell(i, "this is always true: " + name + ", changes only behind it");
        else
            Tell(i, (need.answer == Answer::Yes ? "this is never true: " + name + ", is "
                                                : "it needs " + name + ", which is ") +
                        (need.thing.IsItem() ? "given" : "set") + " only behind it");
    };
    for (const size_t i : closed) {
        Story::Changes changes = mended;
        changes.open.insert(i);
        if (!story.HasMet(*story.Ways()[i].need, story.Follow(Story::start, changes))) continue;
        tell(i);
        return true;
    }
    for (const size_t i : closed) {
        const Need& need = *story.Ways()[i].need;
        if (story.CanMeet(need)) continue;
        if (need.answer == Answer::Yes && need.condition == Vek::IntCondition::EqualTo)
            Tell(i, "this is never true, for nothing sets " + nameOf(need.thing) + ", to " + valueOf(need));
        mended.open.insert(i);
        return true;
    }
    for (const size_t i : closed) {  // it is needed at several places on the way
        Story::Changes changes = mended;
        changes.any.insert(story.Ways()[i].need->thing);
        if (!story.HasMet(*story.Ways()[i].need, story.Follow(Story::start, changes))) continue;
        tell(i);
        mended.any.insert(story.Ways()[i].need->thing);
        return true;
    }
    return false;
}

/// Finds a room that can be entered only from where nobody gets.
bool Teller::TellOfClosedScene(const Story::Reached& reached) {
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        if (reached.moments[size_t(begin)]) continue;
        std::string from;
        bool isClosed = true;
        for (const auto& [one, other] : story.Doors()) {
            if (other != scene) continue;
            from = one;
            isClosed &= !reached.moments[size_t(story.Scene(one))];
        }
        if (isRoom(scene) && isClosed)
            Mistake::Tell(fileOf(scene), "nobody gets here, for nobody gets to " + from + ", which leads to it");
        story.Lead(Story::start, begin);
        return true;
    }
    return false;
}

void Teller::TellOfOrder() {
    for (;;) {
        const Story::Reached reached = story.Follow(Story::start, mended);
        if (!TellOfClosedWay(reached) && !TellOfClosedScene(reached)) return;
    }
}

void Teller::TellOfEnds(const Story::Reached& before) {
    if (!story.Ends().empty() &&
        std::ranges::none_of(story.Ends(), [&](const auto& end) { return before.moments[size_t(end.first)]; }))
        Mistake::Tell(story.Ends().begin()->second, "nobody can finish the game, for no way leads here");
}

void Teller::TellOfLoss(const std::string& place, const std::string& mistake) const {
    Mistake::Tell(place, mistake + whoIsLost);
}

/// Players can be in this scene when nothing leads on to the end any more.
void Teller::TellOfRoom(const std::string& scene, const std::optional<Thing>& missing) const {
    const bool hasWayOut = std::ranges::any_of(
        story.Doors(), [&](const auto& door) { return door.first == scene && door.second != Story::over; });
    const std::string who =
        missing ? "players who come here without " + nameOf(*missing) + "," : "some of the players who come here";
    TellOfLoss(fileOf(scene), who + (hasWayOut ? " can never finish the game, for they can't go back"
                                               : " are stuck, for no ActionScene leads out again"));
}

/// This would lead them on, but what it needs can't be had any more.
void Teller::TellOfBarrier(const Story::Way& way, const std::string& scene) const {
    const Need& need = *way.need;
    const std::string name = nameOf(need.thing);
    const std::string change = need.thing.IsItem() ? (need.IsMetBy(1) ? "gives " : "takes ") + name
                               : need.condition == Vek::IntCondition::EqualTo
                                   ? "sets " + name + ", to " + valueOf(need)
                                   : "changes " + name;
    TellOfLoss(way.place, "players who come to " + scene +
                              " can be stuck here, for nothing that they can still reach " + change);
}

/// The check asks for the opposite of what the thing has become.
void Teller::TellOfCheck(const Story::Way& check, const std::string& step) const {
    const Thing& thing = check.need->thing;
    std::set<Story::Moment> ends;
    for (const auto& [end, place] : story.Ends()) ends.insert(end);
    const std::string changed = thing.IsItem() ? "given" : "set";
    if (story.LeadsDirectly(check.to, ends))
        TellOfLoss(check.place, "the game ends only " +
                                    (thing.IsItem() ? "for those who lack " + nameOf(thing)
                                                    : "before " + nameOf(thing) + ", is set") +
                                    "; perhaps its two endings belong the other way round");
    else
        TellOfLoss(check.place, "nobody gets past this once " + nameOf(thing) + ", is " + changed +
                                    ", and players who still need to can never finish the game; it is " + changed +
                                    " by " + step);
}

/// `place` is that of a thing to touch, or of an answer, which ends with its text.
void Teller::TellOfChoice(const std::string& place, const std::string& step, const std::string& without) const {
    const std::string name = place.substr(place.rfind(": ") + 2);
    const bool isAnswer = name.ends_with('"');
    TellOfLoss(isAnswer ? place : step,
               (isAnswer ? "nobody can choose this answer again, and players who choose it "
                         : "nobody can touch " + name + " again after this, and players who leave ") +
                   without + " can never finish the game");
}

void Teller::Tell(const DeadEnds::Found& found) const {
    const std::string step = story.PlaceOf(found.step);
    const std::string without = found.missing ? "without " + nameOf(*found.missing) + "," : "too early";
    const std::string& scene =
        std::ranges::find(story.Scenes(), found.scene, [](const auto& one) { return one.second; })->first;
    const Story::Way* way = found.way ? &story.Ways()[*found.way] : nullptr;
    if (found.changed && found.changed == found.missing)
        TellOfLoss(step, "players always lose " + nameOf(*found.changed) + ", here before they can use it");
    else if (!found.changed && way)
        TellOfBarrier(*way, scene);
    else if (!found.changed)
        TellOfRoom(scene, found.missing);
    else if (way && way->need->answer != Answer::None && way->need->IsMetBy(0))
        TellOfCheck(*way, step);
    else if (found.changed->kind == Thing::Choice && way)
        TellOfChoice(way->place, step, without);
    else if (found.changed->IsItem())
        TellOfLoss(step, "players who still need " + nameOf(*found.changed) + ", lose it here for good");
    else
        TellOfLoss(step, "players who still need " + nameOf(*found.changed) +
                             ", as it was can never finish the game after this");
}

void Teller::TellOfLostPlayers() {
    DeadEnds search(story, mended);
    for (const DeadEnds::Found& found : search.Find(story.Scene(Scenes::nameOf(0)))) Tell(found);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (const Thing thing{Thing::Item, item.id};
            ItemValues::Number(item, ItemProperty::Counts) && search.EndsWithout(thing))
            Mistake::Tell(story.Ends().begin()->second,
                          "players can get here without " + nameOf(thing) + ", although it \"counts\"");

    // Who plays a second time knows the numbers of all locks.
    whoIsLost = " (if they know the numbers of locks beforehand)";
    for (const Story::Way& way : story.Ways())
        if (way.need && way.need->thing.kind == Thing::Number) story.Begin(way.need->thing, 1);
    DeadEnds again(story, search.Mended());
    for (const DeadEnds::Found& found : again.Find(story.Scene(Scenes::nameOf(0)))) Tell(found);
}

/// Finds hints that stay for good.
void Teller::TellOfHints() {
    const Story::Reached reached = story.Follow(Story::start, mended);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (ItemValues::Number(item, ItemProperty::ViewBadge) && !story.CanSolve(item.id) &&
            !ItemValues::Number(item, ItemProperty::MemoID) &&  // those are on the phone
            story.HasMet({{Thing::Item, item.id}}, reached))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::inventoryManager()) + ": " + item.label,
                "a tap on this hint does nothing, for no room has a DocResearchItems with its \"fusenID\" " +
                    textOfNumber(item.id) + " and an \"interaction\"");
}

}

void MistakesInStory::Read(const std::vector<Engine::Component*>& components, const ListFiles& files) {
    if (!scenes.insert(Scenes::active().name()).second) return;
    ReadStory(story, components, files, lists);
    locks.Read(components);
}

void MistakesInStory::Tell() {
    Teller teller(story, scenes);
    teller.Begin(locks);
    teller.TellOfThings();
    teller.TellOfDoors();
    const Story::Reached before = story.Follow(Story::start);
    teller.TellOfOrder();
    teller.TellOfEnds(before);
    teller.TellOfHints();
    teller.TellOfLostPlayers();
}
