#include "vekworks/interaction/LikeliestHotspot.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/shapes/TouchShape.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

namespace {

/// Who comes along is always near, so they only count while they have something new to say.
bool hasToSay(const Hotspot& person, const HotspotMemory& memory) {
    return !isCompanion(person) || !memory.IsSpent(person);
}

/// Somebody else stands before this person.
bool isBehindOther(const Hotspot& person, const DetectHotspots& detector, const HotspotMemory& memory) {
    const auto* player = detector.object().getAbove<Player>();
    if (!player) return false;
    const auto wayTo = [&](const Hotspot& one) {
        return one.transform().position().x - player->transform().position().x;
    };
    const float way = wayTo(person);
    return std::ranges::any_of(detector.GetAllDetectedHotspots(), [&](const Hotspot* one) {
        return one != &person && one->get<NPC>() && wayTo(*one) / way > 0 && wayTo(*one) / way < 1 &&
               hasToSay(*one, memory);
    });
}

/// What surrounds the player, whose detector lies a little ahead.
struct Reach {
    Engine::Vector2 here, ahead{0};
    Engine::Area figure;  // the player
    Engine::Area hands;   // what the player touches without a step
    Engine::Area view;    // what lies ahead, neither on the ground nor in the sky

    explicit Reach(const DetectHotspots& detector) : here(detector.transform().position()), figure{here, here} {
        if (const auto* player = detector.object().getAbove<Player>()) {
            ahead = here - Engine::Vector2(player->transform().position());
            figure = Engine::areaOf(player->object());
        }
        hands = figure;
        hands.add(Engine::Area{figure.min + ahead, figure.max + ahead});
        view = hands;
        if (ahead.x != 0) view.add(Engine::Vector2(ahead.x * std::numeric_limits<float>::infinity(), here.y));
    }
    bool faces(const Engine::Area& person) const {
        const float back = ahead.x < 0 ? figure.max.x : figure.min.x;
        return (person.centre().x - back) * ahead.x >= 0 || figure.touches(person);
    }
};

/// How it offers itself.
enum class Claim {
    InReach,
    AtHand,    // the player touches it, or faces them
    Revealed,  // only this view shows it
    Awaited    // somebody who hasn't answered yet to what is in hand
};

/// Why one comes before another: the first difference counts, and the greatest wins.
struct Rank {
    bool staysHere = true;  // a way out comes last, unless the player touches it
    bool isBeside = true;   // or the same again: after a look, nobody is led through the room by pressing on
    int looks = 0;          // below 0 once it has been looked at, the later the lower
    Claim claim = Claim::InReach;
    bool isNextToUse = false;  // the others that can be used come behind what is new
    bool isNew = false;
    bool isUsed = false;  // not only looked at
    bool isAhead = false;
    float nearness = 0;

    auto operator<=>(const Rank&) const = default;
};

Rank rankOf(const Hotspot& hotspot, const Reach& reach, const DetectHotspots& detector,
            const HotspotMemory& memory) {
    const Engine::Area area = Engine::areaOf(hotspot.object());
    const auto* person = hotspot.get<NPC>();
    const bool isAhead = person ? reach.faces(area) : reach.view.touches(area);
    const bool isSpent = memory.IsSpent(hotspot);
    const bool isRepeat = isSpent && !memory.IsKnown(hotspot);  // known from elsewhere, or from earlier
    const bool isEntrance = memory.IsEntrance(hotspot);
    const bool isMet = person && isAhead && hasToSay(hotspot, memory) && !isBehindOther(hotspot, detector, memory);
    const bool isInHands = reach.hands.touches(area);
    const bool isTouched = !person && !isRepeat && isInHands;
    Claim claim = Claim::InReach;
    if (isMet || (isTouched && !isEntrance)) claim = Claim::AtHand;
    if (hotspot.isRevealed) claim = Claim::Revealed;
    if (isMet && memory.WantsToSee(hotspot)) claim = Claim::Awaited;
    const int lastLook = claim == Claim::Awaited ? 0 : memory.LastLook(hotspot);
    const bool isCalledFor = claim >= Claim::Revealed && !lastLook;  // by another view, or by what is in hand
    const bool isUsed = person ? isMet : hotspot.isRevealed || !isLook(hotspot.GetFirstUseButton());

    const float from = person ? reach.here.x - reach.ahead.x : reach.here.x;
    const float farSide = std::max(std::abs(area.min.x - from), std::abs(area.max.x - from));
    const float above = std::max({area.min.y - reach.hands.max.y, reach.hands.min.y - area.max.y, 0.0f});
    const float depth = SceneSettings::Distance({0, 0, hotspot.transform().position().z},
                                                {0, 0, detector.transform().position().z});
    return {.staysHere = !hotspot.leadsAway || isTouched,
            .isBeside = hasToSay(hotspot, memory) && (isInHands || isCalledFor || lastLook == memory.Looks()),
            .looks = -lastLook,
            .claim = claim,
            .isNextToUse = isUsed && !isEntrance && !(person && isSpent),
            .isNew = !isSpent,
            .isUsed = isUsed,
            .isAhead = isAhead,
            .nearness = -(farSide + above + depth)};
}

}

Hotspot* likeliestOf(const std::vector<Hotspot*>& hotspots, const DetectHotspots& detector,
                     const HotspotMemory& memory) {
    const Reach reach(detector);
    Hotspot* first = nullptr;
    Rank best;
    for (Hotspot* one : hotspots) {
        const Rank rank = rankOf(*one, reach, detector, memory);
        if (first && rank <= best) continue;
        first = one;
        best = rank;
    }
    return first;
}

}
