// With `patience`, a play acts only once the game is ready for it.
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/input/Pads.h"
#include "engine/play/Look.h"
#include "engine/play/Named.h"
#include "engine/play/Play.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Selectable.h"

namespace Engine {

using Named::number;

namespace {

using Steps = std::set<std::string, std::less<>>;
const Steps aimed{"tap", "point", "click", "rightclick"},
    presses{"tap", "point", "click", "rightclick", "drag", "key", "pad"}, sights{"expect", "skip", "shot", "texts"};

/// A button or stick that was held. Players can do that at any time.
bool letsGo(const Play::Words& step) {
    if (step[0] != "pad" || step.size() != 3) return false;
    return step[2] == "up" || (Pad::axisOf(step[1]) >= 0 && numberOfText<float>(step[2]) == 0.0f);
}

/// What lies there in front of a thing in the room, and takes its press; null for nothing.
const SceneObject* coverOf(const SceneObject& thing, Vector2 place) {
    const EventSystem* events = EventSystem::current();
    const std::vector<Hit> hits = events ? events->hits(place) : std::vector<Hit>();
    if (!hits.empty()) return hits[0].object;
    const SceneObject* pressed = Named::thingAt ? Named::thingAt(place) : nullptr;
    const bool isMeant =
        !pressed || pressed->name() == thing.name() || pressed->isPartOf(thing) || thing.isPartOf(*pressed);
    return isMeant ? nullptr : pressed;
}

}

/// The object that is tapped by name or text; null if a place is given.
SceneObject* Play::tapped(const Words& words) {
    if (words.size() == 2) return &Named::touchable(words[1]);
    return words.size() == 3 && words[1] == "text" ? &Named::label(words[2]) : nullptr;
}

std::string Play::nameOfTarget(const Words& words) {
    const bool isPlace = words[1] == "at" && words.size() > 3;
    return "\"" + (isPlace ? words[2] + " " + words[3] : words.back()) + "\"";
}

/// Nullopt if it isn't on the screen.
std::optional<Vector2> Play::placeToTap(const Words& words) {
    if (const SceneObject* object = tapped(words)) return Look::placeOnScreen(*object);
    if (words.size() == 3) return Vector2(number(words[1]), number(words[2]));
    if (words[1] != "at") throw std::runtime_error("tap at X Y [DEPTH] is expected");
    const float depth = words.size() > 4 ? number(words[4]) : 0;
    return Look::placeOnScreen(Vector3(number(words[2]), number(words[3]), depth));
}

/// Why the step must still wait; "" if it needn't. `aim` is updated, to notice whether the target moves.
std::string Play::whyNotTap(const Words& words, Aim& aim) {
    constexpr float still = 2;  // pixels per frame
    try {
        const SceneObject* object = tapped(words);
        const bool isInRoom = object && !Canvas::around(object);
        const Aim before =
            std::exchange(aim, {placeToTap(words), object ? object->transform().position() : Vector3(0)});
        const std::string name = nameOfTarget(words);
        if (!aim.place) return name + " is not on the screen";
        const bool walks = isInRoom && aim.position != before.position;  // some people never stand still
        if (before.place && !walks && glm::distance(*aim.place, *before.place) > still) return name + " moves";
        const Selectable* control = object ? object->getAbove<Selectable>() : nullptr;
        if (control && !Look::isWithinReach(*control)) return "no finger reaches " + name;
        const SceneObject* cover = isInRoom ? coverOf(*object, *aim.place) : nullptr;
        return cover ? "no finger reaches " + name + " behind \"" + cover->path() + "\"" : "";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
}

/// The game must stay ready for a moment, so that a short gap, such as that between two lines of speech, doesn't
/// count.
Routine Play::becomeReady(const Words& step, float most) {
    constexpr double moment = 0.5;
    const double latest = Time::real() + most;
    Aim aim;
    for (double since = Time::real(); Time::real() < since + moment; co_await nextFrame()) {
        std::string why = seenInsteadOf({"ready"});
        if (why.empty() && aimed.contains(step[0])) why = whyNotTap(step, aim);
        if (why.empty()) continue;
        since = Time::real();
        if (since > latest) throw std::runtime_error(why + ", after " + textOfNumber(most) + " s");
    }
}

Routine Play::awaitReady() {
    const Words step{"use"};
    if (patience > 0) co_await becomeReady(step, patience);
}

/// Consecutive checks look at the same moment, so only the first one waits.
Routine Play::awaitTurn(const Words& step) {
    const bool isLook = sights.contains(step[0]);
    if (patience > 0 && ((presses.contains(step[0]) && !letsGo(step)) || (isLook && !hasLooked)))
        co_await becomeReady(step, patience);
    hasLooked = isLook;
}

}
