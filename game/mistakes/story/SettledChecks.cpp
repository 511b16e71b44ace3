/*
 * Finds conditions whose outcome is fixed from the beginning of the game. It plays the first scene
 * until players can choose, takes the variables that have changed by then and keeps those to which
 * nothing ever gives another value. Ways that ask for one of these are told as always or never
 * true.
 */
#include "game/mistakes/story/SettledChecks.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "game/hud/InGameHints.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/story/NamesInStory.h"
#include "game/mistakes/story/Playthrough.h"

using Moment = Story::Moment;

namespace {

/// Whether nothing ever gives it another value.
bool stays(Thing thing, int value, const Story& story) {
    // Setting the same value again is harmless, but an effect that adds counts as a change,
    // whatever it adds.
    return std::ranges::all_of(story.ChangersOf(thing), [&](Moment at) {
        return std::ranges::all_of(story[at].effects, [&](const Story::Effect& effect) {
            return effect.thing != thing || (!effect.added && effect.value == value);
        });
    });
}

}

void TellOfSettledChecks(const Story& story) {
    const auto scene = story.Scenes().find(Engine::Scenes::nameOf(0));
    // Reads scene only when called; the test for end() in the next line comes first and keeps that
    // valid.
    const auto isOther = [&](Moment one) { return one != scene->second && InGameHints::AppearIn(story[one].name); };
    if (scene == story.Scenes().end() || std::ranges::any_of(story.ScenesAfter(Story::start), isOther)) return;
    // A plain Playthrough leaves out things that don't bear on the way to an end; KnowingAll
    // brings in each one that a way asks for.
    const auto begin = Playthrough(story).KnowingAll().Begin(scene->second);
    if (!begin) return;
    // Checks made directly on entering the first scene may run before the value is set, so they
    // aren't told.
    const std::set<Moment> before = story.DirectlyAfter(scene->second);
    for (const auto& [thing, value] : begin->values) {
        if (thing.kind != Thing::Variable || !value || !stays(thing, *value, story)) continue;
        for (const Story::Way& way : story.Ways())
            if (way.need && way.need->thing == thing && way.need->answer == Need::Answer::Yes &&
                !before.contains(way.from))
                Mistake::Tell(way.place,
                              std::string(way.need->IsMetBy(*value) ? "this is always" : "this is never") +
                                  " true, for " + NameOf(thing) +
                                  ", is set as soon as the game begins; perhaps another one is meant");
    }
}
