/*
 * Finds rooms that nothing leads to or out of. The steps in TellOfMissingDoors build on each
 * other: ways to scenes that don't exist are led on, the doors are noted, scenes without an
 * entrance are linked to the start, and only after LeadBack are the exits judged, as a way back
 * may be the only one.
 */
#include "game/mistakes/story/MistakesInDoors.h"

#include <algorithm>

#include "engine/core/Similar.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/SceneNames.h"

using Moment = Story::Moment;

namespace {

/// That they aren't there is told already. Others may be meant, or any.
void readMissingScenes(Story& story, const std::set<std::string>& scenes) {
    // Goes through a copy, so that calls that change the story can't disturb the loop. Without a
    // similar name the missing scene leads anywhere, which shuts off nothing behind it.
    for (const auto& [missing, begin] : std::map(story.Scenes())) {
        if (scenes.contains(missing)) continue;
        Engine::Similar similar(missing);
        for (const std::string& other : scenes) similar.add(other);
        story.Lead(begin, similar.name().empty() ? Story::anywhere : story.Scene(similar.name()));
    }
}

std::set<Moment> scenesEntered(const Story& story, const Doors& doors) {
    std::set<Moment> entered = story.ScenesAfter(Story::always);
    entered.merge(story.ScenesAfter(Story::start));
    for (const auto& [scene, next] : doors) entered.insert(next.begin(), next.end());
    return entered;
}

/// To another scene, or to the end. Menus can lead to other rooms from everywhere.
bool leadsOut(Moment scene, const Story& story) {
    if (!story.ScenesAfter(scene).empty()) return true;
    const std::set<Moment> around = story.Around(scene), fromMenus = story.ScenesAfter(Story::always);
    // A menu that only leads back to this same room is no way out.
    const auto isOtherRoom = [&](Moment other) {
        return other != scene && InGameHints::AppearIn(story[other].name);
    };
    return std::ranges::any_of(story.Ends(), [&](Moment end) { return around.contains(end); }) ||
           std::ranges::any_of(fromMenus, isOtherRoom);
}

}

Doors TellOfMissingDoors(Story& story, const std::set<std::string>& scenes) {
    readMissingScenes(story, scenes);
    Doors doors;
    // Noted before the start and the ways back are linked, so that neither gets into the result.
    for (const std::string& scene : scenes) doors[scene] = story.ScenesAfter(story.Scene(scene));
    const std::set<Moment> entered = scenesEntered(story, doors);
    const bool hasJustBegun = std::ranges::count_if(scenes, InGameHints::AppearIn) < 2;  // the case
    for (const std::string& scene : scenes) {
        const Moment begin = story.Scene(scene);
        if (entered.contains(begin)) continue;
        story.Lead(Story::start, begin);  // the game opens those that aren't rooms
        if (InGameHints::AppearIn(scene) && !hasJustBegun)
            Mistake::Tell(FileOf(scene), "nobody gets here, for no ActionScene leads to it");
    }
    story.LeadBack();
    for (const std::string& scene : scenes) {
        const Moment begin = story.Scene(scene);
        // The set entered is older than the links from the start made above, so a page that only
        // these lead to isn't judged.
        const bool isPageOfPhone = scene.find("SNS") != scene.npos && entered.contains(begin);
        if (!hasJustBegun && (InGameHints::AppearIn(scene) || isPageOfPhone) && !leadsOut(begin, story))
            Mistake::Tell(FileOf(scene), "nobody gets out, for it has no ActionScene to another scene");
    }
    return doors;
}
