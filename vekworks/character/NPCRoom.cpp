#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

// All are parts of minPlayerDistance.
constexpr float step = 1.0f / 6;    // between two places that it tries
constexpr float beside = 1 + step;  // the nearest place next to somebody
constexpr float there = 1.0f / 3;   // as good as at a place
constexpr float nearby = 1.7f;      // one more step would lead past them
constexpr float farthest = 4;       // that it goes to make room

}

/// In a 2D scene, whoever stands behind somebody else is still covered.
bool NPC::IsInTheWay(Vector3 one, Vector3 other) const {
    const Vector3 scale = SceneSettings::IsEngine2D() ? Vector3(1, 0.3f, 0) : Vector3(1);
    return glm::length((other - one) * scale) < minPlayerDistance;
}

bool NPC::HasRoom(Vector3 place) const {
    const auto isNear = [&](Vector3 other) { return IsInTheWay(place, other); };
    for (const Char* other : KickStarter::stateHandler().characters)
        if (other != this && isNear(other->GetTargetPosition(true))) return false;
    return std::ranges::none_of(keepsFree, [&](const Engine::Ref<Engine::Transform>& thing) {
        return thing && thing->object().isActive() && isNear(thing->position());
    });
}

// ---- Beside somebody

/// From near to far, on this side sooner than on the other one.
std::vector<Vector3> NPC::PlacesBeside(Vector3 taken, Vector3 side, float end) const {
    std::vector<Vector3> places;
    const float distance = minPlayerDistance;
    if (distance <= 0) return places;
    for (float away = beside * distance; away < end; away += step * distance) {
        places.push_back(taken + side * away);
        if (away > (beside + 1) * distance) places.push_back(taken - side * (away - distance));
    }
    return places;
}

/// Empty if it doesn't lead there, or if there is no room.
std::vector<Vector3> NPC::WayTo(Vector3 place) {
    std::vector<Vector3> way = NavigationManager::WayFor(*this, place);
    const bool isGood =
        !way.empty() && glm::distance(way.back(), place) < there * minPlayerDistance && HasRoom(way.back());
    return isGood ? way : std::vector<Vector3>();
}

/// To the nearest free place beside somebody. Empty if it is there.
std::vector<Vector3> NPC::WayBeside(Vector3 taken) {
    const Vector3 side = transform().position() - taken;
    const float length = glm::length(side);
    // Around a corner, it first has to come nearer. FollowUpdate asks again meanwhile.
    std::vector<Vector3> direct = NavigationManager::WayFor(*this, taken);
    float detour = -length;
    Vector3 at = transform().position();
    for (const Vector3 next : direct) detour += glm::distance(std::exchange(at, next), next);
    if (detour > minPlayerDistance) return direct;

    for (const Vector3 place : PlacesBeside(taken, side / length, length - step * minPlayerDistance))
        if (std::vector<Vector3> way = WayTo(place); !way.empty()) return way;
    return {};
}

void NPC::ArriveBeside(const Char& other) {
    const Vector3 taken = AtOwnDepth(other.transform().position());
    if (!IsInTheWay(transform().position(), taken)) return;
    const Vector3 behind = Engine::unitOf(-AsLook(other.TransformForward()));
    const Vector3 side = behind == Vector3(0) ? Vector3(1, 0, 0) : behind;
    for (const Vector3 place : PlacesBeside(taken, side, farthest * minPlayerDistance))
        if (const std::vector<Vector3> way = WayTo(place); !way.empty()) return Teleport(way.back());
}

// ---- Out of the way

/// Makes room where the player is going to stand, but waits for who comes to it.
void NPC::MakeRoom() {
    const Player* player = KickStarter::player();
    if (!player || player == this || (player->isSteered && player->IsMovingAlongPath())) return;
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const Hotspot* goal = interaction ? interaction->GetHotspotMovingTo() : nullptr;
    if (goal && goal == object().getBelow<Hotspot>(true)) return;
    // In space, characters have bodies, so it would also stop whoever only passes.
    const bool is2D = SceneSettings::IsEngine2D();
    const Vector3 here = transform().position(), from = AtOwnDepth(player->transform().position()),
                  taken = is2D ? AtOwnDepth(player->GetTargetPosition(true)) : from, coming = taken - from;
    if (!IsInTheWay(here, taken)) return;
    // Who stands right there goes on ahead, not past the player.
    const float aside = std::abs(here.x - taken.x);
    const bool isThere = aside < there * minPlayerDistance && aside < std::abs(coming.x);
    const Vector3 away = isThere ? coming : here - taken;
    const Vector3 up = is2D ? Vector3(0, 0, 1) : Vector3(0, 1, 0);  // from the ground
    std::vector<Vector3> way;
    for (const Vector3 direction : {away, glm::cross(away, up), glm::cross(up, away)})
        if (way.empty()) way = TryNavPoint(direction);
    const Vector3 side = is2D ? Vector3(away.x < 0 ? -1 : 1, 0, 0) : Engine::unitOf(away);
    for (const Vector3 place : PlacesBeside(taken, side, farthest * minPlayerDistance))
        if (way.empty()) way = WayTo(place);
    if (!way.empty()) Begin(Reason::MakesRoom, way, player->isRunning);
}

std::vector<Vector3> NPC::TryNavPoint(Vector3 direction) {
    if (glm::length(direction) < 1e-5f) direction = {1, 0, 0};
    return WayTo(transform().position() + glm::normalize(direction) * minPlayerDistance);
}

/// The player stands where it is going to, and it is already beside them. It would only have to turn back there. A player
/// whom a timeline moves makes room.
bool NPC::IsPlaceTaken() const {
    const Player* player = KickStarter::player();
    if (!player || player == this || player->charState != CharState::Idle ||
        player->ActiveCharacterAnimation2DShot())
        return false;
    const Vector3 taken = AtOwnDepth(player->transform().position()), goal = GetTargetPosition(true) - taken,
                  here = transform().position() - taken;
    const float distance = glm::length(here);
    const bool isBeyond = glm::dot(goal, here) < -there * minPlayerDistance * distance;
    return distance < nearby * minPlayerDistance && !isBeyond && IsInTheWay(goal + taken, taken);
}

void NPC::HideFromView(Char* player) {
    if (!player) return;
    Halt();
    const Vector3 behind = player->TransformForward() * -minPlayerDistance;
    Teleport(player->transform().position() + behind);
}

}
