// With `patience`, a play acts only once the game is ready for it.
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/frame/Time.h"
#include "engine/play/Look.h"
#include "engine/play/Named.h"
#include "engine/play/Play.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"

namespace Engine {

using Named::number;

namespace {

using Steps = std::set<std::string, std::less<>>;
const Steps aimed{"tap", "point", "click", "rightclick"},
    presses{"tap", "point", "click", "rightclick", "drag", "key", "pad"}, sights{"expect", "skip", "shot", "texts"};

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

/// Why the step must still wait; "" if it needn't. `place` is updated, to notice whether the target moves.
std::string Play::whyNotTap(const Words& words, std::optional<Vector2>& place) {
    constexpr float still = 2;  // pixels per frame
    try {
        const SceneObject* object = tapped(words);
        const auto before = std::exchange(place, placeToTap(words));
        const std::string name = nameOfTarget(words);
        if (!place) return name + " is not on the screen";
        if (before && glm::distance(*place, *before) > still) return name + " moves";
        const Selectable* control = object ? object->getAbove<Selectable>() : nullptr;
        return control && !Look::isWithinReach(*control) ? "no finger reaches " + name : "";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
}

/// The game must stay ready for a moment, so that a short gap, such as that between two lines of speech, doesn't
/// count.
Routine Play::becomeReady(const Words& step, float most) {
    constexpr double moment = 0.5;
    const double latest = Time::real() + most;
    std::optional<Vector2> place;
    for (double since = Time::real(); Time::real() < since + moment; co_await nextFrame()) {
        std::string why = seenInsteadOf({"ready"});
        if (why.empty() && aimed.contains(step[0])) why = whyNotTap(step, place);
        if (why.empty()) continue;
        since = Time::real();
        if (since > latest) throw std::runtime_error(why + ", after " + textOfNumber(most) + " s");
    }
}

/// Consecutive checks look at the same moment, so only the first one waits.
Routine Play::awaitTurn(const Words& step) {
    const bool isLook = sights.contains(step[0]);
    if (patience > 0 && (presses.contains(step[0]) || (isLook && !hasLooked))) co_await becomeReady(step, patience);
    hasLooked = isLook;
}

}
