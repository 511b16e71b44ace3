#include "game/mistakes/story/ClosedWays.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/story/NamesInStory.h"
#include "vekworks/managers/InventoryManager.h"

using Engine::textOfNumber;
using Changes = Story::Changes;
using Reached = Story::Reached;

namespace {

/// Those that would lead to something new, first those that say most.
std::vector<size_t> waysToOpen(const Story& story, const Reached& reached) {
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

// ---- What nothing in the whole case can open

std::string whyNever(const Need& need, const Story& story) {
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

/// False if there is nothing.
bool tellOfUnmet(const Story& story, const std::vector<size_t>& closed, Changes& mended) {
    const size_t before = mended.open.size();
    for (const size_t i : closed) {
        const Story::Way& way = story.Ways()[i];
        const Need& need = *way.need;
        if (story.CanMeet(need)) continue;
        const bool exists = !need.thing.IsItem() || Vek::InventoryManager::FindItem(need.thing.id);
        if (need.answer == Need::Answer::Yes && exists)  // if not, that is told already
            Mistake::Tell(way.place, "this is never true, for " + whyNever(need, story));
        mended.open.insert(i);
    }
    return mended.open.size() > before;
}

// ---- What opens only from behind

std::string whyTooLate(const Need& need) {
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
bool isOnlyBehind(size_t way, const Story& story, Changes changes) {
    const Need& need = *story.Ways()[way].need;
    for (size_t opened = 0; changes.open.size() > opened;) {
        opened = changes.open.size();
        const Reached reached = story.Follow(Story::start, changes);
        if (story.ValuesOf(need.thing, &reached.moments).Meet(need)) return true;
        const std::set<Story::Moment> behind = story.DirectlyAfter(story.Ways()[way].to);
        for (const size_t i : reached.closed)
            if (behind.contains(story.Ways()[i].from) && story.Ways()[i].IsDirect()) changes.open.insert(i);
    }
    return false;
}

/// Tells of the first. False if there is none.
bool tellOfTooLate(const Story& story, const std::vector<size_t>& closed, Changes& mended) {
    for (const bool isEverywhere : {false, true})  // it may be needed at several places on the way
        for (const size_t i : closed) {
            const Story::Way& way = story.Ways()[i];
            Changes changes = mended;
            changes.open.insert(i);
            if (isEverywhere) changes.any.insert(way.need->thing);
            if (!isOnlyBehind(i, story, changes)) continue;
            Mistake::Tell(way.place, whyTooLate(*way.need));
            mended = std::move(changes);
            return true;
        }
    return false;
}

// ---- Rooms

/// Tells of a room that can be entered only from where nobody gets. False if there is none.
bool tellOfClosedRoom(Story& story, const Doors& doors, const Reached& reached) {
    const auto isReached = [&](const std::string& scene) { return reached.moments[size_t(story.Scene(scene))]; };
    const auto closed = std::ranges::find_if(doors, [&](const auto& door) { return !isReached(door.first); });
    if (closed == doors.end()) return false;
    const std::string& room = closed->first;
    const Story::Moment begin = story.Scene(room);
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
    if (InGameHints::AppearIn(room) && isClosed)
        Mistake::Tell(FileOf(room), "nobody gets here, for nobody gets " + (item.empty() ? "to " + before : item) +
                                        ", which leads to it");
    story.Lead(Story::start, begin);
    if (item.empty() && !before.empty()) story.Lead(Story::start, story.Scene(before));  // where players come from
    return true;
}

}

void TellOfClosedWays(Story& story, const Doors& doors, Changes& mended) {
    for (bool isMended = true; isMended;) {
        const Reached reached = story.Follow(Story::start, mended);
        const std::vector<size_t> closed = waysToOpen(story, reached);
        isMended = tellOfUnmet(story, closed, mended) || tellOfTooLate(story, closed, mended) ||
                   tellOfClosedRoom(story, doors, reached);
    }
}
