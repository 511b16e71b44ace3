#include "game/mistakes/MistakesInStory.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Similar.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/LostPlayers.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/MistakesInHints.h"
#include "game/mistakes/NamesInStory.h"
#include "game/mistakes/SettledChecks.h"
#include "game/mistakes/StoryOfActions.h"
#include "game/mistakes/StoryOfCase.h"
#include "game/mistakes/StoryOfScene.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/VariablesManager.h"

namespace Scenes = Engine::Scenes;
using Engine::textOfNumber;
using Vek::KickStarter;

namespace {

bool isRoom(const std::string& scene) {
    return InGameHints::AppearIn(scene);
}

/// Warns of what can't happen, and then goes on as if that had been mended, so that nothing behind it is told.
class Teller {
public:
    Teller(Story& story, const std::set<std::string>& known) : story(story), known(known) {}

    // In this order.
    void Begin();
    void TellOfThings();
    void TellOfDoors();
    void TellOfOrder();
    const Story::Changes& Mended() const { return mended; }

private:
    bool CanBeHad(const Thing& thing, const Story::Reached& possible) const;
    void TellOfThing(const Thing& thing, const std::string& missing, const Story::Reached& possible);
    void ReadMissingScenes();
    std::set<Story::Moment> ScenesEntered() const;
    bool LeadsOut(Story::Moment scene) const;
    void TellOfUnmet(const std::vector<size_t>& closed);
    bool TellOfClosedWay(const Story::Reached& reached);
    bool TellOfClosedScene(const Story::Reached& reached);
    std::vector<size_t> WaysToOpen(const Story::Reached& reached) const;
    bool IsOnlyBehind(size_t way, Story::Changes changes) const;
    std::string WhyNever(const Need& need) const;
    std::string WhyTooLate(const Need& need) const;

    Story& story;
    const std::set<std::string>& known;                    // scenes
    std::map<std::string, std::set<Story::Moment>> doors;  // of each of them, to others; not those back
    Story::Changes mended;
};

void Teller::Begin() {
    const bool canBegin = known.contains(Scenes::nameOf(0));  // if not, that is told already
    story.Lead(Story::start, canBegin ? story.Scene(Scenes::nameOf(0)) : Story::anywhere);
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)  // chapters
        if (const std::string scene = ItemValues::Stored(item, ItemProperty::Scene); !scene.empty())
            story.Lead(Story::start, story.Scene(scene));
}

// ---- Things

bool Teller::CanBeHad(const Thing& thing, const Story::Reached& possible) const {
    const auto values = possible.things.find(thing);
    return story.FirstValue(thing) != 0 ||
           (values != possible.things.end() && values->second.Meet({thing, Vek::IntCondition::NotEqualTo, 0}));
}

void Teller::TellOfThing(const Thing& thing, const std::string& missing, const Story::Reached& possible) {
    const std::string asked = story.AskedAt(thing).value_or("");
    if (asked.empty() || CanBeHad(thing, possible)) return;
    Mistake::Tell(asked, "it needs " + NameOf(thing) + ", which nothing " + missing);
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
        if (isOwn && !story.AskedAt(thing) && story.FirstValue(thing) == 0 && story.CanMeet({thing}))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::variablesManager()),
                NameOf(thing) + ", is set to True, but nothing asks for it; perhaps a check names another one");
    }
    for (Vek::InvItem& item : KickStarter::inventoryManager().items) {
        const Thing thing{Thing::Item, item.id};
        TellOfThing(thing, "gives", possible);
        const bool counts = ItemValues::Number(item, ItemProperty::Counts),
                   isShown = ItemValues::Number(item, ItemProperty::PopUp) ||
                             ItemValues::Number(item, ItemProperty::Banner);
        if ((counts || isShown) && !story.AskedAt(thing) && !CanBeHad(thing, possible))
            Mistake::Tell(
                Vek::VekDebug::PlaceOf(&KickStarter::inventoryManager()),
                NameOf(thing) + (counts ? ", \"counts\", but" : ", is never found, for") + " nothing gives it");
    }
}

// ---- Scenes

/// That they aren't there is told already. Others may be meant, or any.
void Teller::ReadMissingScenes() {
    for (const auto& [scene, begin] : std::map(story.Scenes())) {
        if (known.contains(scene)) continue;
        Engine::Similar similar(scene);
        for (const std::string& other : known) similar.add(other);
        story.Lead(begin, similar.name().empty() ? Story::anywhere : story.Scene(similar.name()));
    }
}

std::set<Story::Moment> Teller::ScenesEntered() const {
    std::set<Story::Moment> entered = story.ScenesAfter(Story::always);
    entered.merge(story.ScenesAfter(Story::start));
    for (const auto& [scene, next] : doors) entered.insert(next.begin(), next.end());
    return entered;
}

/// To another scene, or to the end. Menus can lead to other rooms from everywhere.
bool Teller::LeadsOut(Story::Moment scene) const {
    if (!story.ScenesAfter(scene).empty()) return true;
    const std::set<Story::Moment> around = story.Around(scene), fromMenus = story.ScenesAfter(Story::always);
    return std::ranges::any_of(story.Ends(), [&](Story::Moment end) { return around.contains(end); }) ||
           std::ranges::any_of(fromMenus,
                               [&](Story::Moment other) { return other != scene && isRoom(story[other].name); });
}

void Teller::TellOfDoors() {
    ReadMissingScenes();
    for (const std::string& scene : known) doors[scene] = story.ScenesAfter(story.Scene(scene));
    const std::set<Story::Moment> entered = ScenesEntered();
    const bool hasJustBegun = std::ranges::count_if(known, isRoom) < 2;
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        if (entered.contains(begin)) continue;
        story.Lead(Story::start, begin);  // the game opens those that aren't rooms
        if (isRoom(scene) && !hasJustBegun)
            Mistake::Tell(FileOf(scene), "nobody gets here, for no ActionScene leads to it");
    }
    story.LeadBack();
    for (const std::string& scene : known) {
        const Story::Moment begin = story.Scene(scene);
        const bool isPageOfPhone = scene.find("SNS") != scene.npos && entered.contains(begin);
        if (!hasJustBegun && (isRoom(scene) || isPageOfPhone) && !LeadsOut(begin))
            Mistake::Tell(FileOf(scene), "nobody gets out, for it has no ActionScene to another scene");
    }
}

/// Finds a room that can be entered only from where nobody gets.
bool Teller::TellOfClosedScene(const Story::Reached& reached) {
    const auto isReached = [&](const std::string& scene) { return reached.moments[size_t(story.Scene(scene))]; };
    const auto closed = std::ranges::find_if_not(known, isReached);
    if (closed == known.end()) return false;
    const Story::Moment begin = story.Scene(*closed);
    std::string before, item;
    bool isClosed = true;
    for (const auto& [scene, next] : doors) {
        if (!next.contains(begin)) continue;
        before = scene;
        isClosed &= !isReached(scene);
    }
    for (const size_t i : reached.closed)
        if (const Story::Way& way = story.Ways()[i];
            way.need->thing.IsItem() && way.place.empty() && story.ScenesAfter(way.to).contains(begin))
            item = NameOf(way.need->thing);
    if (isRoom(*closed) && isClosed)
        Mistake::Tell(FileOf(*closed), "nobody gets here, for nobody gets " +
                                           (item.empty() ? "to " + before : item) + ", which leads to it");
    story.Lead(Story::start, begin);
    if (item.empty() && !before.empty()) story.Lead(Story::start, story.Scene(before));  // where players come from
    return true;
}

// ---- The order of things

/// The closed ways that would lead to something new, first those that say most.
std::vector<size_t> Teller::WaysToOpen(const Story::Reached& reached) const {
    std::vector<size_t> closed = reached.closed;
    std::erase_if(closed, [&](size_t i) {
        const Story::Way& way = story.Ways()[i];
        const Story::Node& next = story[way.to];
        return way.place.empty() || reached.moments[size_t(way.to)] || (next.ways.empty() && next.effects.empty());
    });
    // An item may lie behind a lock only because its number does: that says more. A thing that can't be touched yet says
    // less than what keeps it so.
    constexpr auto rank = [](const Thing& thing) {
        return thing.kind == Thing::Number ? 0 : thing.kind == Thing::Choice ? 2 : 1;
    };
    std::ranges::stable_sort(closed, {}, [&](size_t way) { return rank(story.Ways()[way].need->thing); });
    return closed;
}

/// What nothing in the case does.
std::string Teller::WhyNever(const Need& need) const {
    using Vek::IntCondition;
    const std::string name = NameOf(need.thing);
    const Values values = story.ValuesOf(need.thing);
    const bool isCounted = need.condition == IntCondition::EqualTo && values.up > 0 && need.value > values.Most();
    if (need.condition == IntCondition::MoreThan || isCounted)
        return name + ", can't be more than " + textOfNumber(values.Most());
    if (need.condition == IntCondition::LessThan)
        return name + ", can't be less than " + textOfNumber(*values.known.begin() - values.down);
    if (need.condition == IntCondition::EqualTo) return "nothing " + SettingOf(need, story);
    return "nothing changes " + name;
}

/// What it takes comes only behind it.
std::string Teller::WhyTooLate(const Need& need) const {
    const std::string name = NameOf(need.thing);
    if (need.thing.kind == Thing::Number)
        return "nobody can know the number " + name +
               " before this is open, for all texts that have it come later; if a picture shows it, add an "
               "ActionComment with the number where players see that";
    if (need.thing.kind == Thing::Choice)
        return "nobody can choose this, for what would make it possible comes only behind it";
    if (need.answer == Need::Answer::No) return "this is always true: " + name + ", changes only behind it";
    const std::string change = ChangeOf(need.thing) + " only behind it";
    return need.answer == Need::Answer::Yes ? "this is never true: " + name + ", is " + change
                                            : "it needs " + name + ", which is " + change;
}

/// Whether these changes would let players get what the way needs, together with the checks that follow it at once.
bool Teller::IsOnlyBehind(size_t way, Story::Changes changes) const {
    const Need& need = *story.Ways()[way].need;
    for (size_t opened = 0; changes.open.size() > opened;) {
        opened = changes.open.size();
        const Story::Reached reached = story.Follow(Story::start, changes);
        if (story.ValuesOf(need.thing, &reached.moments).Meet(need)) return true;
        const std::set<Story::Moment> behind = story.DirectlyAfter(story.Ways()[way].to);
        for (const size_t i : reached.closed)
            if (behind.contains(story.Ways()[i].from) && story.Ways()[i].IsDirect()) changes.open.insert(i);
    }
    return false;
}

/// Finds something that players can get only where they need it already.
bool Teller::TellOfClosedWay(const Story::Reached& reached) {
    const std::vector<size_t> closed = WaysToOpen(reached);
    const size_t before = mended.open.size();
    TellOfUnmet(closed);
    if (mended.open.size() > before) return true;
    for (const bool isEverywhere : {false, true})  // it may be needed at several places on the way
        for (const size_t i : closed) {
            const Story::Way& way = story.Ways()[i];
            Story::Changes changes = mended;
            changes.open.insert(i);
            if (isEverywhere) changes.any.insert(way.need->thing);
            if (!IsOnlyBehind(i, changes)) continue;
            Mistake::Tell(way.place, WhyTooLate(*way.need));
            mended = std::move(changes);
            return true;
        }
    return false;
}

/// Those that nothing in the whole case can open.
void Teller::TellOfUnmet(const std::vector<size_t>& closed) {
    for (const size_t i : closed) {
        const Story::Way& way = story.Ways()[i];
        const Need& need = *way.need;
        if (story.CanMeet(need)) continue;
        const bool exists = !need.thing.IsItem() || Vek::InventoryManager::FindItem(need.thing.id);
        if (need.answer == Need::Answer::Yes && exists)  // if not, that is told already
            Mistake::Tell(way.place, "this is never true, for " + WhyNever(need));
        mended.open.insert(i);
    }
}

void Teller::TellOfOrder() {
    for (;;) {
        const Story::Reached reached = story.Follow(Story::start, mended);
        if (!TellOfClosedWay(reached) && !TellOfClosedScene(reached)) return;
    }
}

}

void MistakesInStory::Read(const Components& components) {
    if (!scenes.insert(Scenes::active().name()).second) return;
    ReadScene(story, files, components);
    locks.Read(components);
    quests.Read(components);
    hints.merge(HintsSolvedIn(components));
}

void MistakesInStory::Tell() {
    ReadCase(story, files);
    story.Limit();
    locks.Tell(story);
    Teller teller(story, scenes);
    teller.Begin();
    teller.TellOfThings();
    teller.TellOfDoors();
    quests.Tell(story);
    const auto canEnd = [&](const Story::Reached& reached) {
        return std::ranges::any_of(story.Ends(), [&](Story::Moment end) { return reached.moments[size_t(end)]; });
    };
    const bool canBeFinished = story.Ends().empty() || canEnd(story.Follow(Story::start));
    teller.TellOfOrder();
    if (!canBeFinished && !Engine::Log::hasWarned())  // else that is why
        Mistake::Tell(story[*story.Ends().begin()].name, "nobody can finish the game, for no way leads here");
    const Story::Reached reached = story.Follow(Story::start, teller.Mended());
    TellOfUnsolvedHints(hints, [&](int item) {
        return story.ValuesOf({Thing::Item, item}, &reached.moments).Meet(Need::Held(item));
    });
    TellOfSettledChecks(story);
    TellOfLostPlayers(story, teller.Mended());
}
