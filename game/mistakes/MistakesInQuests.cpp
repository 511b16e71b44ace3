/*
 * Warns of quests that can't be completed because one player finds a part and another the rest,
 * and of end lists that run too early because no item counts for their quest. Read files the place
 * of such a list under the name of the active scene. Tell looks these places up, so Read has to
 * run for the scenes before it. Tell then walks the scenes of the Story and asks which quests
 * begin around each of them.
 */
#include "game/mistakes/MistakesInQuests.h"

#include <algorithm>

#include "engine/scene/Place.h"
#include "engine/scene/Scenes.h"
#include "game/data/ItemValues.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/NamesInStory.h"
#include "game/quests/QuestCutScene.h"
#include "game/quests/QuestSystem.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SettingsManager.h"

using Vek::KickStarter;
using Moment = Story::Moment;

std::vector<Thing> CountedFor(int quest) {
    std::vector<Thing> finds;
    for (Vek::InvItem& item : KickStarter::inventoryManager().items)
        if (ItemValues::CountsFor(item, quest)) finds.push_back({Thing::Item, item.id});
    return finds;
}

void MistakesInQuests::Read(const Components& components) {
    // An end without an interaction has no list that could run too early. The key is the active
    // scene's name, so the components have to be those of that scene.
    for (const auto* end : AllOf<QuestCutScene>(components))
        if (end->_interaction) ends.emplace(Engine::Scenes::active().name(), placeOf(end->object()));
}

namespace {

// A quest that several moments begin is in the set once, and Tell relies on that when it asks for
// exactly one quest.
std::set<int> questsBegunAt(const std::set<Moment>& moments, const Story& story) {
    std::set<int> quests;
    for (const Moment moment : moments)
        for (const Story::Effect& effect : story[moment].effects)
            if (effect.thing.kind == Thing::Begun) quests.insert(effect.thing.id);
    return quests;
}

/// Whether players can find several of these there, and become somebody else in between.
bool canBeDivided(const std::vector<Thing>& finds, const std::set<Moment>& around, const Story& story) {
    const auto isHere = [&](Thing thing) {
        return std::ranges::any_of(story.ChangersOf(thing), [&](Moment at) { return around.contains(at); });
    };
    const auto isPlayedHere = [&](const Vek::PlayerPrefab& player) { return isHere({Thing::Player, player.ID}); };
    // If only one of three finds can change here, the count is 1 and nothing is told.
    return std::ranges::count_if(finds, isHere) > 1 &&
           std::ranges::any_of(KickStarter::settingsManager().players, isPlayedHere);
}

/// What one player holds doesn't count for another.
void tellOfDividedFinds(const Story& story) {
    if (!Vek::SettingsManager::InventoryIsPerPlayer()) return;
    for (const auto& [scene, from] : story.Scenes()) {
        const std::set<Moment> around = story.Around(from);
        for (const Vek::Objective& quest : KickStarter::inventoryManager().objectives)
            if (canBeDivided(CountedFor(quest.ID), around, story))
                Mistake::Tell(
                    Vek::VekDebug::PlaceOf(&KickStarter::settingsManager()),
                    NameOf({Thing::Quest, quest.ID}) +
                        ", is never complete if one player finds a part of it and another one the rest, for "
                        "it lacks \"shareInventory\": true");
    }
}

bool isOverAtOnce(int quest) {
    const Vek::Objective* objective = KickStarter::inventoryManager().GetObjective(quest);
    return objective && Vek::QuestSystem::IsQuest(*objective) && CountedFor(quest).empty();
}

}

void MistakesInQuests::Tell(const Story& story) const {
    tellOfDividedFinds(story);
    // Both checks below share this, so a quest is told of once, at the first place found for it.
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
        // With two quests begun here it would be open which of them the end in the next scene is
        // for, so only a single one is followed.
        if (begun.size() != 1 || !isOverAtOnce(*begun.begin())) continue;
        // A next scene that directly begins a quest itself is passed over.
        for (const Moment next : story.ScenesAfter(from))  // to which players bring it along
            if (const auto end = ends.find(story[next].name);
                end != ends.end() && questsBegunAt(story.DirectlyAfter(next), story).empty())
                tell(end->second, *begun.begin(), "as soon as players come here from " + scene);
    }
}
