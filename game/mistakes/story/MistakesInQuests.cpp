/*
 * Looks for two kinds of quest that go wrong: those whose finds can be split between players who
 * don't share an inventory, and those for which nothing has to be found, so that their closing
 * list runs too early. While scenes are open, only the places of such lists are noted; both checks
 * wait until the story knows every scene. They take what has to be found from CountedFor, and
 * follow the ways between scenes to see where a quest, or a player's finds, can be carried.
 */
#include "game/mistakes/story/MistakesInQuests.h"

#include <algorithm>

#include "engine/scene/Place.h"
#include "engine/scene/Scenes.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/story/NamesInStory.h"
#include "game/mistakes/story/StoryOfValues.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"

using Vek::KickStarter;
using Moment = Story::Moment;

void MistakesInQuests::Read(const Components& components) {
    // A scene has one entry: if it holds several such cutscenes, emplace keeps the first and
    // ignores the rest.
    for (const auto* end : AllOf<QuestCutScene>(components))
        if (end->_interaction) ends.emplace(Engine::Scenes::active().name(), placeOf(end->object()));
}

namespace {

// Collects ids rather than moments, so a quest that several moments begin counts once. Tell relies
// on this when it asks for exactly one.
std::set<int> questsBegunAt(const std::set<Moment>& moments, const Story& story) {
    std::set<int> quests;
    for (const Moment moment : moments)
        for (const Story::Effect& effect : story[moment].effects)
            if (effect.thing.kind == Thing::Begun) quests.insert(effect.thing.id);
    return quests;
}

}

// Searches from scene to scene and stops wherever another quest begins directly on arrival: that
// scene is neither returned nor searched further. The scenes in "from" are returned only if a way
// leads back to them.
std::set<Moment> BroughtTo(int quest, const std::set<Moment>& from, const Story& story) {
    std::set<Moment> found;
    std::vector<Moment> open(from.begin(), from.end());
    while (!open.empty()) {
        const Moment scene = open.back();
        open.pop_back();
        for (const Moment next : story.ScenesAfter(scene)) {
            std::set<int> begun = questsBegunAt(story.DirectlyAfter(next), story);
            // Beginning the same quest again doesn't replace it, so only others bar the way. The
            // insert below also ends circles, as a scene that was found before isn't opened twice.
            begun.erase(quest);
            if (begun.empty() && found.insert(next).second) open.push_back(next);
        }
    }
    return found;
}

namespace {

/// Whether players can find a part of it, become somebody else, and then find another part.
bool canBeDivided(int quest, const Story& story) {
    // A thing changes in a scene if one of the moments that change it is among those around the
    // scene.
    const auto changesIn = [&](Moment scene, Thing thing) {
        const std::set<Moment> around = story.Around(scene);
        return std::ranges::any_of(story.ChangersOf(thing), [&](Moment at) { return around.contains(at); });
    };
    const auto isPlayedIn = [&](Moment scene) {
        return std::ranges::any_of(KickStarter::settingsManager().players, [&](const Vek::PlayerPrefab& player) {
            return changesIn(scene, {Thing::Player, player.ID});
        });
    };
    std::map<Moment, std::set<Moment>> after;  // each scene, and where players can come to from there
    for (const auto& [name, scene] : story.Scenes()) {
        after[scene] = BroughtTo(quest, {scene}, story);
        // BroughtTo leaves out its own start, yet finds in the scene where the player changes
        // count as well, both before and after the change.
        after[scene].insert(scene);
    }
    for (const auto& [scene, later] : after) {
        if (!isPlayedIn(scene)) continue;
        std::set<Thing> first, rest;
        for (const Thing& find : CountedFor(quest))
            for (const auto& [place, next] : after) {
                // A find belongs to "first" if the scene of the change can be reached from its
                // place, and to "rest" if its place can be reached from that scene. It can be in
                // both.
                if (!changesIn(place, find)) continue;
                if (next.contains(scene)) first.insert(find);
                if (later.contains(place)) rest.insert(find);
            }
        // One and the same find on both sides is no division: {A} and {A} pass. {A} and {B} are
        // divided, and so are {A, B} and {A, B}, as each player may take one.
        if (!first.empty() && !rest.empty() && (first != rest || first.size() > 1)) return true;
    }
    return false;
}

/// What one player holds doesn't count for another.
void tellOfDividedFinds(const Story& story) {
    if (!Vek::SettingsManager::InventoryIsPerPlayer()) return;
    for (const Vek::Objective& quest : KickStarter::inventoryManager().objectives)
        if (canBeDivided(quest.ID, story))
            Mistake::Tell(Vek::VekDebug::PlaceOf(&KickStarter::settingsManager()),
                          NameOf({Thing::Quest, quest.ID}) +
                              ", is never complete if one player finds a part of it and another one the rest, for "
                              "it lacks \"shareInventory\": true");
}

bool isOverAtOnce(int quest) {
    const Vek::Objective* objective = KickStarter::inventoryManager().GetObjective(quest);
    return objective && Vek::QuestSystem::IsQuest(*objective) && CountedFor(quest).empty();
}

}

void MistakesInQuests::Tell(const Story& story) const {
    tellOfDividedFinds(story);
    // Shared by both calls of tell below, so a quest is told once, at the first place that comes
    // up.
    std::set<int> told;
    const auto tell = [&](const std::string& place, int quest, const std::string& when) {
        if (told.insert(quest).second)
            Mistake::Tell(place, "its list runs " + when + ", for nothing has to be found for " +
                                     NameOf({Thing::Quest, quest}) + ": no item with that \"quest\" \"counts\"");
    };
    for (const auto& [scene, from] : story.Scenes()) {
        const std::set<int> begun = questsBegunAt(story.Around(from), story);
        if (const auto end = ends.find(scene); end != ends.end())
            for (const int quest : begun)
                if (isOverAtOnce(quest)) tell(end->second, quest, "at once");
        // With two quests begun here it would be open which of them is current on leaving, so only
        // a single one is followed.
        if (begun.size() != 1 || !isOverAtOnce(*begun.begin())) continue;
        // If scene A begins quest 3, for which nothing counts, and B has a list but begins no
        // quest on arrival, the list in B runs on coming from A. A quest begun in B would take its
        // place.
        for (const Moment next : story.ScenesAfter(from))  // to which players bring it along
            if (const auto end = ends.find(story[next].name);
                end != ends.end() && questsBegunAt(story.DirectlyAfter(next), story).empty())
                tell(end->second, *begun.begin(), "as soon as players come here from " + scene);
    }
}
