#include "game/mistakes/MistakesInStory.h"

#include <algorithm>

#include "engine/core/Log.h"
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
#include "game/mistakes/StoryOfCase.h"
#include "game/mistakes/StoryOfScene.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"

namespace Scenes = Engine::Scenes;
using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

std::string nameOf(const Thing& thing) {
    const std::string number = textOfNumber(thing.id);
    if (thing.kind == Thing::Choice) return "";
    if (thing.kind == Thing::Quest)
        return "objective " + number + ", \"" + KickStarter::inventoryManager().GetObjective(thing.id)->title +
               "\"";
    if (thing.kind == Thing::Number) return "\"" + std::string(4 - number.size(), '0') + number + "\"";
    const Vek::InvItem* item = thing.IsItem() ? Vek::InventoryManager::FindItem(thing.id) : nullptr;
    const Vek::GVar* variable = thing.IsItem() ? nullptr : KickStarter::variablesManager().GetVariable(thing.id);
    return (thing.IsItem() ? "item " : "variable ") + number +
           (item       ? ", \"" + item->label + "\""
            : variable ? ", \"" + variable->label + "\""
                       : "");
}

/// If not, that is told already.
bool exists(const Thing& thing) {
    return !thing.IsItem() || Vek::InventoryManager::FindItem(thing.id);
}

/// What has happened to it once it is as needed.
std::string changeOf(const Thing& thing) {
    return thing.IsItem() ? "given" : thing.kind == Thing::Quest ? "complete" : "set";
}

std::string valueOf(const Need& need, const Story& story) {
    const Vek::GVar* variable = KickStarter::variablesManager().GetVariable(need.thing.id);
    if (variable && variable->type == Vek::VariableType::String) return "\"" + story.TextOf(need.value) + "\"";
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

    void Begin();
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
    bool CanBeHad(const Thing& thing, const Story::Reached& possible) const;
    void TellOfThing(const Thing& thing, const std::string& missing, const Story::Reached& possible);
    std::set<Story::Moment> ScenesAfter(const std::string& scene) const;  // without itself
    bool LeadsOut(Story::Moment scene) const;
    bool TellOfClosedWay(const Story::Reached& reached);
    bool TellOfClosedScene(const Story::Reached& reached);
    bool IsOnlyBehind(size_t way, Story::Changes changes) const;
    std::string WhyNever(const Need& need) const;
    void Tell(size_t way, const std::string& mistake) const;
    void TellOfOrder(size_t way) const;
    void Tell(const DeadEnds::Found& found) const;

    Story& story;
    const std::set<std::string>& known;                    // scenes
    std::map<std::string, std::set<Story::Moment>> doors;  // of each of them, to others; not those back
    Story::Changes mended;
    std::string whoIsLost;  // if not everybody
};

void Teller::Begin() {
    const bool canBegin = known.contains(Scenes::nameOf(0));  // if not, that is told already
    story.Lead(Story::start, canBegin ? story.Scene(Scenes::nameOf(0)) : Story::anywhere);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)  // chapters
        if (const std::string scene = ItemValues::Stored(item, ItemProperty::Scene); !scene.empty())
            story.Lead(Story::start, story.Scene(scene));
}

bool Teller::CanBeHad(const Thing& thing, const Story::Reached& possible) const {
    const auto values = possible.things.find(thing);
    return story.FirstValue(thing) != 0 ||
           (values != possible.things.end() && values->second.Meet({thing, Vek::IntCondition::NotEqualTo, 0}));
}

void Teller::TellOfThing(const Thing& thing, const std::string& missing, const Story::Reached& possible) {
    const auto asked = story.Asked().find(thing);
    if (asked == story.Asked().end() || asked->second.empty() || CanBeHad(thing, possible)) return;
    Mistake::Tell(asked->second, "it needs " + nameOf(thing) + ", which nothing " + missing);
    mended.any.insert(thing);
}

void Teller::TellOfThings() {
    Story::Changes changes;  // what players do is possible; but a thing that is made of others needs these
    for (size_t i = 0; i < story.Ways().size(); ++i)
        if (!story.Ways()[i].place.empty()) changes.open.insert(i);
    const Story::Reached possible = story.Follow(Story::anywhere, changes);
    for (const Vek::GVar& variable : KickStarter::variablesManager().vars) {
        const Thing thing{Thing::Variable, variable.id};
        TellOfThing(thing, "sets", possible);
        const bool isOwn =
            variable.id >= StoryOfActions::firstOfAuthors && variable.type == Vek::VariableType::Boolean;
        if (isOwn && !story.Asked().contains(thing) && story.FirstValue(thing) == 0 && story.CanMeet({thing}))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::variablesManager()),
                nameOf(thing) + ", is set to True, but nothing asks for it; perhaps a check names another one");
    }
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const Thing thing{Thing::Item, item.id};
        TellOfThing(thing, "gives", possible);
        const bool counts = ItemValues::Number(item, ItemProperty::Counts) && !story.Asked().contains(thing);
        if (counts && !CanBeHad(thing, possible))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&KickStarter::inventoryManager()),
                          nameOf(thing) + ", \"counts\", but nothing gives it");
    }
}

// ---- Scenes

std::set<Story::Moment> Teller::ScenesAfter(const std::string& scene) const {
    std::set<Story::Moment> next = story.ScenesAfter(story.Scene(scene));
    next.erase(story.Scene(scene));
    return next;
}

/// To another scene, or to the end. Menus can lead to other rooms from everywhere.
bool Teller::LeadsOut(Story::Moment scene) const {
    const std::set<Story::Moment> around = story.Around(scene), fromMenus = story.ScenesAfter(Story::always);
    return std::ranges::any_of(story.Ends(), [&](const auto& end) { return around.contains(end.first); }) ||
           std::ranges::any_of(story.Scenes(), [&](const auto& one) {
               return one.second != scene && isRoom(one.first) && fromMenus.contains(one.second);
           });
}

void Teller::TellOfDoors() {
    for (const auto& [scene, begin] : std::map(story.Scenes())) {
        if (known.contains(scene)) continue;
        Engine::Similar similar(scene);  // that it is misspelt is told already
        for (const std::string& other : known) similar.add(other);
        if (!similar.name().empty()) story.Lead(begin, story.Scene(similar.name()));
    }
    for (const std::string& scene : known) doors[scene] = ScenesAfter(scene);
    std::set<Story::Moment> entered = story.ScenesAfter(Story::always);
    entered.merge(story.ScenesAfter(Story::start));
    for (const auto& [scene, next] : doors) entered.insert(next.begin(), next.end());
    const bool hasJustBegun = std::ranges::count_if(known, isRoom) < 2;
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        const bool isClosed = !entered.contains(begin);
        if (isClosed) story.Lead(Story::start, begin);  // the game opens those that aren't rooms
        if (isClosed && isRoom(scene) && !hasJustBegun)
            Mistake::Tell(fileOf(scene), "nobody gets here, for no ActionScene leads to it");
    }
    story.LeadBack();
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        const bool isPageOfPhone = scene.find("SNS") != scene.npos && entered.contains(begin);
        if (!hasJustBegun && (isRoom(scene) || isPageOfPhone) && ScenesAfter(scene).empty() && !LeadsOut(begin))
            Mistake::Tell(fileOf(scene), "nobody gets out, for it has no ActionScene to another scene");
    }
}

// ---- The order of things

void Teller::Tell(size_t way, const std::string& mistake) const {
    Mistake::Tell(story.Ways()[way].place, mistake);
}

/// What the way needs comes only behind it.
void Teller::TellOfOrder(size_t way) const {
    const Need& need = *story.Ways()[way].need;
    const std::string name = nameOf(need.thing);
    if (need.thing.kind == Thing::Number)
        Tell(way, "nobody can know the number " + name +
                      " before this is open, for all texts that have it come later; if a picture shows it, add "
                      "an ActionComment with the number where players see that");
    else if (need.thing.kind == Thing::Choice)
        Tell(way, "nobody can choose this, for what would make it possible comes only behind it");
    else if (need.answer == Answer::No)
        Tell(way, "this is always true: " + name + ", changes only behind it");
    else
        Tell(way, (need.answer == Answer::Yes ? "this is never true: " + name + ", is "
                                              : "it needs " + name + ", which is ") +
                      changeOf(need.thing) + " only behind it");
}

/// Whether these changes would let players get what the way needs, together with the checks that follow it at once.
bool Teller::IsOnlyBehind(size_t way, Story::Changes changes) const {
    for (size_t opened = 0;;) {
        const Story::Reached reached = story.Follow(Story::start, changes);
        if (const Need& need = *story.Ways()[way].need; story.ValuesOf(need.thing, &reached.moments).Meet(need))
            return true;
        const std::set<Story::Moment> behind = story.DirectlyAfter(story.Ways()[way].to);
        for (const size_t i : reached.closed)
            if (behind.contains(story.Ways()[i].from) && story.Ways()[i].IsDirect()) changes.open.insert(i);
        if (changes.open.size() == std::exchange(opened, changes.open.size())) return false;
    }
}

/// What nothing in the case does.
std::string Teller::WhyNever(const Need& need) const {
    using Vek::IntCondition;
    const std::string name = nameOf(need.thing);
    const Values values = story.ValuesOf(need.thing);
    const bool isCounted = need.condition == IntCondition::EqualTo && values.up > 0 && need.value > values.Most();
    if (need.condition == IntCondition::MoreThan || isCounted)
        return name + ", can't be more than " + textOfNumber(values.Most());
    if (need.condition == IntCondition::LessThan)
        return name + ", can't be less than " + textOfNumber(*values.known.begin() - values.down);
    if (need.condition == IntCondition::EqualTo) return "nothing sets " + name + ", to " + valueOf(need, story);
    return "nothing changes " + name;
}

/// Finds something that players can get only where they need it already.
bool Teller::TellOfClosedWay(const Story::Reached& reached) {
    std::vector<size_t> closed = reached.closed;
    std::erase_if(closed, [&](size_t way) {
        const auto& [from, to, need, place, kind] = story.Ways()[way];
        return place.empty() || reached.moments[size_t(to)] ||
               (story.WaysFrom(to).empty() && story.EffectsOf(to).empty());
    });
    // An item may lie behind a lock only because its number does: that says more. A thing that can't be touched yet says
    // less than what keeps it so.
    constexpr auto rank = [](const Thing& thing) {
        return thing.kind == Thing::Number ? 0 : thing.kind == Thing::Choice ? 2 : 1;
    };
    std::ranges::stable_sort(closed, {}, [&](size_t way) { return rank(story.Ways()[way].need->thing); });
    const size_t before = mended.open.size();
    for (const size_t i : closed) {
        const Need& need = *story.Ways()[i].need;
        if (story.CanMeet(need)) continue;
        if (need.answer == Answer::Yes && exists(need.thing)) Tell(i, "this is never true, for " + WhyNever(need));
        mended.open.insert(i);
    }
    if (mended.open.size() > before) return true;
    for (const bool isEverywhere : {false, true})  // it may be needed at several places on the way
        for (const size_t i : closed) {
            const Thing& thing = story.Ways()[i].need->thing;
            Story::Changes changes = mended;
            changes.open.insert(i);
            if (isEverywhere) changes.any.insert(thing);
            if (!IsOnlyBehind(i, changes)) continue;
            TellOfOrder(i);
            mended.open.insert(i);
            if (isEverywhere) mended.any.insert(thing);
            return true;
        }
    return false;
}

/// Finds a room that can be entered only from where nobody gets.
bool Teller::TellOfClosedScene(const Story::Reached& reached) {
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        if (reached.moments[size_t(begin)]) continue;
        std::string before, item;
        bool isClosed = true;
        for (const auto& [one, next] : doors) {
            if (!next.contains(begin)) continue;
            before = one;
            isClosed &= !reached.moments[size_t(story.Scene(one))];
        }
        for (const size_t i : reached.closed)
            if (const auto& [from, to, need, place, kind] = story.Ways()[i];
                need->thing.IsItem() && place.empty() && story.ScenesAfter(to).contains(begin))
                item = nameOf(need->thing);
        if (isRoom(scene) && isClosed)
            Mistake::Tell(fileOf(scene), "nobody gets here, for nobody gets " +
                                             (item.empty() ? "to " + before : item) + ", which leads to it");
        story.Lead(Story::start, begin);
        if (item.empty() && !before.empty())
            story.Lead(Story::start, story.Scene(before));  // where players come from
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
    if (Engine::Log::hasWarned()) return;  // that is why
    if (!story.Ends().empty() &&
        std::ranges::none_of(story.Ends(), [&](const auto& end) { return before.moments[size_t(end.first)]; }))
        Mistake::Tell(story.Ends().begin()->second, "nobody can finish the game, for no way leads here");
}

void Teller::TellOfLoss(const std::string& place, const std::string& mistake) const {
    Mistake::Tell(place, mistake + whoIsLost);
}

/// Players can be in this scene when nothing leads on to the end any more.
void Teller::TellOfRoom(const std::string& scene, const std::optional<Thing>& missing) const {
    const bool hasWayOut = !ScenesAfter(scene).empty();
    const std::string who =
        missing ? "players who come here without " + nameOf(*missing) + "," : "some of the players who come here";
    TellOfLoss(fileOf(scene), who + (hasWayOut ? " can never finish the game, for they can't go back"
                                               : " are stuck, for no ActionScene leads out again"));
}

/// This would lead them on, but what it needs can't be had any more.
void Teller::TellOfBarrier(const Story::Way& way, const std::string& scene) const {
    const Need& need = *way.need;
    const std::string name = nameOf(need.thing);
    const std::string change = need.thing.kind == Thing::Quest ? "completes " + name
                               : need.thing.IsItem()           ? (need.IsMetBy(1) ? "gives " : "takes ") + name
                               : need.condition == Vek::IntCondition::EqualTo
                                   ? "sets " + name + ", to " + valueOf(need, story)
                                   : "changes " + name;
    TellOfLoss(way.place, "players who come to " + scene +
                              " can be stuck here, for nothing that they can still reach " + change);
}

/// The check asks for the opposite of what the thing has become.
void Teller::TellOfCheck(const Story::Way& check, const std::string& step) const {
    const Thing& thing = check.need->thing;
    const std::string changed = changeOf(thing);
    const std::set<Story::Moment> next = story.DirectlyAfter(check.to);
    if (std::ranges::any_of(story.Ends(), [&](const auto& end) { return next.contains(end.first); }))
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
    DeadEnds search(story);
    DeadEnds::Mended known{mended, {}};
    for (const DeadEnds::Found& found : search.Find(story.Scene(Scenes::nameOf(0)), known)) Tell(found);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const Thing thing{Thing::Item, item.id};
        if (!ItemValues::Number(item, ItemProperty::Counts)) continue;
        if (const auto end = search.EndWithout(thing))
            Mistake::Tell(story.Ends().at(*end),
                          "players can get here without " + nameOf(thing) + ", although it \"counts\"");
    }

    // Who plays a second time knows the numbers of all locks.
    whoIsLost = " (if they know the numbers of locks beforehand)";
    for (const Story::Way& way : story.Ways())
        if (way.need && way.need->thing.kind == Thing::Number) story.Begin(way.need->thing, 1);
    for (const DeadEnds::Found& found : DeadEnds(story).Find(story.Scene(Scenes::nameOf(0)), known)) Tell(found);
}

/// Finds hints that stay for good.
void Teller::TellOfHints() {
    const Story::Reached reached = story.Follow(Story::start, mended);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (ItemValues::Number(item, ItemProperty::ViewBadge) && !story.CanSolve(item.id) &&
            !ItemValues::Number(item, ItemProperty::MemoID) &&  // those are on the phone
            story.ValuesOf({Thing::Item, item.id}, &reached.moments).Meet(Need::Held(item.id)))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::inventoryManager()) + ": " + item.label,
                "a tap on this hint does nothing, for no room has a DocResearchItems with its \"fusenID\" " +
                    textOfNumber(item.id) + " and an \"interaction\"");
}

}

void MistakesInStory::Read(const std::vector<Engine::Component*>& components) {
    if (!scenes.insert(Scenes::active().name()).second) return;
    const std::vector<Engine::Component*> all = WithAdded(components);
    ReadScene(story, files, all);
    locks.Read(all);
}

void MistakesInStory::Tell() {
    ReadCase(story, files);
    story.Limit();
    locks.Tell(story);
    Teller teller(story, scenes);
    teller.Begin();
    teller.TellOfThings();
    teller.TellOfDoors();
    const Story::Reached before = story.Follow(Story::start);
    teller.TellOfOrder();
    teller.TellOfEnds(before);
    teller.TellOfHints();
    teller.TellOfLostPlayers();
}
