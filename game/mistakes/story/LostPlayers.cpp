/*
 * Tells of dead ends as mistakes with a place and a reason. TellOfLostPlayers has DeadEnds play
 * the story twice, the second time with the numbers of locks known from the start, and messageOf
 * chooses the words for each find by what it holds. Both rounds share one record of what counts as
 * mended, so the second tells only what is new. The first search also serves the checks of counted
 * items, last finds and early ends, which query it after Find has played the story.
 */
#include "game/mistakes/story/LostPlayers.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/data/ItemProperty.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/SceneNames.h"
#include "game/mistakes/story/DeadEnds.h"
#include "game/mistakes/story/MistakesInQuests.h"
#include "game/mistakes/story/NamesInStory.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"

namespace {

// The text has no full stop, for TellOfLostPlayers may add to its end.
struct Message {
    std::string place, text;
};

/// Players can be in this scene when nothing leads on to the end any more.
Message messageOfRoom(const Story& story, const DeadEnds::Found& found) {
    const std::string who = found.missing ? "players who come here without " + NameOf(*found.missing) + ","
                                          : "some of the players who come here";
    const bool hasWayOut = !story.ScenesAfter(found.scene).empty();
    return {FileOf(story[found.scene].name), who + (hasWayOut ? " can never finish the game, for they can't go back"
                                                              : " are stuck, for no ActionScene leads out again")};
}

/// This would lead them on, but what it needs can't be had any more.
Message messageOfBarrier(const Story& story, const DeadEnds::Found& found, const Story::Way& way) {
    // The need is read without a test, so only a way that has one may come here.
    const Need& need = *way.need;
    const std::string name = NameOf(need.thing);
    // Names what would have to happen for the need to be met. For an item, trying the need with 1
    // tells which: if 1 meets it, somebody must give the item, otherwise it must be taken away.
    const std::string change = need.thing.kind == Thing::Quest ? "completes " + name
                               : need.thing.IsItem()           ? (need.IsMetBy(1) ? "gives " : "takes ") + name
                               : need.condition == Vek::IntCondition::EqualTo ? SettingOf(need, story)
                                                                              : "changes " + name;
    const bool isTurned = need.thing.IsItem() && need.answer == Need::Answer::No;
    return {way.place, "players who come to " + story[found.scene].name +
                           " can be stuck here, for nothing that they can still reach " + change +
                           (isTurned ? "; perhaps its two endings belong the other way round" : "")};
}

/// The check asks for the opposite of what the thing has become.
Message messageOfCheck(const Story& story, const Story::Way& check, const std::string& changer) {
    const Thing& thing = check.need->thing;
    // If an end comes directly after this ending of the check, the check itself decides who
    // finishes the game. The message then speaks of swapped endings and doesn't name the changer.
    const std::set<Story::Moment> next = story.DirectlyAfter(check.to);
    if (std::ranges::any_of(story.Ends(), [&](Story::Moment end) { return next.contains(end); }))
        return {check.place, "the game ends only " +
                                 (thing.IsItem() ? "for those who lack " + NameOf(thing)
                                                 : "before " + NameOf(thing) + ", is set") +
                                 "; perhaps its two endings belong the other way round"};
    const std::string changed = ChangeOf(thing);
    return {check.place, "nobody gets past this once " + NameOf(thing) + ", is " + changed +
                             ", and players who still need to can never finish the game; " +
                             (thing.IsItem() ? "perhaps its two endings belong the other way round"
                                             : "it is " + changed + " by " + changer)};
}

/// Whether it happens because players choose this.
bool isBehind(const Story::Way& choice, Story::Moment at, const Story& story) {
    // The change happens where the choice leads, or directly after one of the ways that go on from
    // there. Anything further off doesn't count as caused by the choice.
    return at == choice.to || std::ranges::any_of(story[choice.to].ways, [&](size_t next) {
               return story.DirectlyAfter(story.Ways()[next].to).contains(at);
           });
}

/// Of a thing to touch, or of an answer, whose place ends with its text.
Message messageOfChoice(const Story& story, const DeadEnds::Found& found, const Story::Way& choice) {
    // Takes what follows the last colon and space: a place that ends in : "Yes" gives "Yes" with
    // its quotes, by which the next line knows an answer.
    const std::string name = choice.place.substr(choice.place.rfind(": ") + 2);
    const bool isAnswer = name.ends_with('"');
    const std::string end =
        (found.missing ? "without " + NameOf(*found.missing) + "," : "too early") + " can never finish the game";
    // Only an answer that brings about the change itself is told of at its own place. Otherwise
    // the place is that of the change, which closes the choice from outside.
    if (isAnswer && isBehind(choice, found.change->at, story))
        return {choice.place, "nobody can choose this answer again, and players who choose it " + end};
    return {story[found.change->at].name, "nobody can " + std::string(isAnswer ? "choose " : "touch ") + name +
                                              " again after this, and players who leave " + end};
}

// The order of the cases matters, as a find can fit several of them. Whatever follows the first
// return may rely on found.change, and messageOfChoice does. A way found after a change has a
// need, since it asks for the changed thing.
Message messageOf(const Story& story, const DeadEnds::Found& found) {
    const Story::Way* way = found.way ? &story.Ways()[*found.way] : nullptr;
    if (!found.change) return way ? messageOfBarrier(story, found, *way) : messageOfRoom(story, found);
    const Thing& changed = found.change->thing;
    const std::string changer = story[found.change->at].name;
    if (found.isNeverKept)
        return {changer, "players always lose " + NameOf(changed) + ", here before they can use it"};
    // A check that 0 passes is open while the thing is unset: if it needs 0, a change to 1 shuts
    // it.
    if (way && way->need->answer != Need::Answer::None && way->need->IsMetBy(0))
        return messageOfCheck(story, *way, changer);
    if (way && changed.kind == Thing::Choice) return messageOfChoice(story, found, *way);
    return {changer, "players who still need " + NameOf(changed) +
                         (changed.IsItem() ? ", lose it here for good"
                                           : ", as it was can never finish the game after this")};
}

// Has to run after Find, since EndWithout knows only ends that the search has come to. If some end
// needs the item, there is no such end, and nothing is told.
void tellOfCounted(const Story& story, const DeadEnds& search) {
    for (Vek::InvItem& item : Vek::KickStarter::inventoryManager().items) {
        const Thing thing{Thing::Item, item.id};
        if (!ItemValues::Number(item, ItemProperty::Counts)) continue;
        if (const auto end = search.EndWithout(thing))
            Mistake::Tell(story[*end].name,
                          "players can get here without " + NameOf(thing) + ", although it \"counts\"");
    }
}

/// What follows the last find of a quest happens only where a QuestCutScene says so.
void tellOfLastFinds(const Story& story, const DeadEnds& search) {
    std::map<Thing, std::set<Story::Moment>> ends;  // the scenes that have one, by quest
    for (const Story::Way& way : story.Ways())
        if (way.need && way.need->thing.kind == Thing::Quest) ends[way.need->thing].insert(way.from);
    // Say the last find can happen in rooms A and B, and QuestCutScenes are in B and C. If later
    // doesn't have C, C is dropped; B stays, and A is told of, because nothing happens there.
    for (auto& [quest, scenes] : ends) {
        const std::set<Story::Moment> found = search.WhereLastFound(CountedFor(quest.id)),
                                      later = BroughtTo(quest.id, found, story);
        const auto isFoundThere = [&](Story::Moment scene) { return found.contains(scene); };
        std::erase_if(scenes, [&](Story::Moment scene) { return !isFoundThere(scene) && !later.contains(scene); });
        if (scenes.empty()) continue;
        // None of the rooms left is one where the quest gets completed, so players come there with
        // it completed already. One message at the first of them replaces those for each room
        // below.
        if (std::ranges::none_of(scenes, isFoundThere)) {
            Mistake::Tell(
                FileOf(story[*scenes.begin()].name),
                "the list of its QuestCutScene runs as soon as players come here, for they have completed " +
                    NameOf(quest) +
                    ", before; if it belongs to the next objective, the list with which the "
                    "room begins must name that in an ActionObjectiveSet");
            continue;
        }
        for (const Story::Moment scene : found)
            if (!scenes.contains(scene))
                Mistake::Tell(FileOf(story[scene].name), "nothing happens when players find the last of " +
                                                             NameOf(quest) +
                                                             ", here, for it has no QuestCutScene, as " +
                                                             story[*scenes.begin()].name + " has");
    }
}

/// Whether the game surely ends after this, whatever players have done.
bool isEnd(Story::Moment at, const Story& story) {
    std::set<Story::Moment> passed;
    while (passed.insert(at).second) {
        if (story.Ends().contains(at)) return true;
        std::vector<Story::Way> next;
        for (const size_t i : story[at].ways)
            if (story.Ways()[i].kind == Story::Kind::Next) next.push_back(story.Ways()[i]);
        // A choice between ways, or a need, leaves it open whether the end comes. Ways of other
        // kinds than Next aren't looked at.
        if (next.size() != 1 || next.front().need) return false;
        at = next.front().to;
    }
    return false;
}

/// Whether only those who have completed the other quest can complete the later one.
bool comesAfter(int later, int quest, const Story& story) {
    const auto isGiven = [&](const Thing& find, const Story::Changes& changes) {
        const Story::Reached reached = story.Follow(Story::start, changes);
        return std::ranges::any_of(story.ChangersOf(find),
                                   [&](Story::Moment at) { return reached.moments[size_t(at)]; });
    };
    const std::vector<Thing> before = CountedFor(quest);
    return std::ranges::any_of(CountedFor(later), [&](const Thing& find) {
        // The first test is needed because a find that nobody ever gets would pass the second as
        // well. The second takes away the earlier quest's finds one at a time: if the later find
        // can still be had without one of them, it doesn't depend on completing that quest.
        return isGiven(find, {}) &&
               std::ranges::none_of(before, [&](const Thing& one) { return isGiven(find, {.never = {one}}); });
    });
}

/// The QuestCutScene of the last quest ends the game too early where an earlier one is completed.
void tellOfEarlyEnds(const Story& story, const DeadEnds& search) {
    for (const Story::Way& way : story.Ways()) {
        if (!way.need || way.need->thing.kind != Thing::Quest || !isEnd(way.to, story)) continue;
        const int quest = way.need->thing.id;
        // Only if the quest can be completed in no other room is it tied to this one. The test
        // also stands before comesAfter, which follows the story again and again.
        if (search.WhereLastFound(CountedFor(quest)) != std::set{way.from}) continue;
        for (const Vek::Objective& later : Vek::KickStarter::inventoryManager().objectives)
            if (later.ID != quest && comesAfter(later.ID, quest, story))
                Mistake::Tell(way.place, "the game ends here as soon as players complete " +
                                             NameOf(way.need->thing) + ", so nobody can complete " +
                                             NameOf({Thing::Quest, later.ID}) +
                                             "; its QuestCutScene belongs only in the rooms of the last one");
    }
}

/// A first chapter may not be written to its end yet.
void tellOfEndlessChapters(const Story& story) {
    const auto& quests = Vek::KickStarter::inventoryManager().objectives;
    for (size_t i = 1; i < quests.size() && story.Ends().empty(); ++i) {
        const Thing quest{Thing::Quest, quests[i].ID};
        if (!story.ChangersOf({Thing::Begun, quest.id}).empty() && !CountedFor(quest.id).empty() &&
            !story.HasWayFor(quest))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&Vek::KickStarter::inventoryManager()),
                          "nothing happens when players complete " + NameOf(quest) +
                              ", and the game never ends, for no room has a "
                              "QuestCutScene");
    }
}

}

void TellOfLostPlayers(Story& story, const Story::Changes& mended) {
    tellOfEndlessChapters(story);
    const Story::Moment begin = story.Scene(Engine::Scenes::nameOf(0));
    // Find adds to this, and it outlives both searches, so that the second doesn't repeat what the
    // first has told.
    DeadEnds::Mended known{mended, {}};
    const auto tell = [&](DeadEnds& search, const std::string& who) {
        for (const DeadEnds::Found& found : search.Find(begin, known)) {
            const Message message = messageOf(story, found);
            Mistake::Tell(message.place, message.text + who);
        }
    };
    {
        DeadEnds search(story);
        tell(search, "");
        tellOfCounted(story, search);
        tellOfLastFinds(story, search);
        tellOfEarlyEnds(story, search);
    }  // it needs much memory
    // Must wait until the first search and its checks are done, as it changes the story itself:
    // they judge players who have yet to learn the numbers.
    for (const Story::Way& way : story.Ways())
        if (way.need && way.need->thing.kind == Thing::Number) story.SetFirst(way.need->thing, 1);
    DeadEnds again(story);  // who plays a second time knows the numbers of all locks
    tell(again, " (if they know the numbers of locks beforehand)");
}
