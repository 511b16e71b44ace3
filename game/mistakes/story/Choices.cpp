/*
 * Enters into the story what players can choose among the given components: hotspots and answers
 * as choices, conversations as moments. The values they begin with depend on what the action lists
 * can switch on, so the lists are gathered in a Course first. The maps use the components'
 * addresses as keys, so they are of use only while those components exist.
 */
#include "game/mistakes/story/Choices.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/mistakes/reading/Course.h"
#include "game/mistakes/reading/Hotspots.h"
#include "game/mistakes/reading/Talks.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/speech/Conversation.h"

namespace {

/// Whether players can touch it at first; nothing if that isn't known.
std::optional<int> firstValueOf(const Vek::Hotspot& hotspot, const Course& course) {
    const bool isOff = BeginsOff(hotspot);
    const bool isThere = !isOff && &hotspot.object().scene() == &Engine::Scenes::active();
    if (isOff && !course.Enables(hotspot)) return {};  // that nothing switches it on is told elsewhere
    // Nothing is returned here instead of 0, for a hotspot below a Player that isn't there yet.
    if (!isThere && hotspot.object().getAbove<Vek::Player>()) return {};
    return isThere;
}

std::optional<int> firstValueOf(const Vek::ButtonDialog& answer, const Vek::Conversation& talk,
                                const Course& course) {
    const auto isChanged = [&](const Vek::Action* action) { return Shows(*action, answer, talk).has_value(); };
    // An answer for which IsResult holds begins with 1 even if it is off.
    if (answer.isOn || IsResult(answer)) return 1;
    if (std::ranges::none_of(course.Actions(), isChanged)) return {};  // told elsewhere, too
    return 0;
}

}

Choices::Choices(const Components& components, Story& story) {
    // All lists must be followed before the first value is asked for, or a hotspot enabled by a
    // later list would seem never to be switched on.
    Course course;
    for (const Vek::ActionList* list : AllOf<Vek::ActionList>(components)) course.Follow(*list);
    for (const Vek::Hotspot* hotspot : AllOf<Vek::Hotspot>(components))
        hotspots.emplace(hotspot, story.AddChoice(firstValueOf(*hotspot, course)));
    for (const Vek::Conversation* talk : AllOf<Vek::Conversation>(components)) {
        talks.emplace(talk, story.Add());
        for (const Vek::ButtonDialog& answer : talk->options)
            answers.emplace(std::pair(talk, &answer), story.AddChoice(firstValueOf(answer, *talk, course)));
    }
}
