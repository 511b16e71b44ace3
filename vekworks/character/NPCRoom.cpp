// Where a character can stand without being in anybody's way.
#include "engine/frame/Time.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

using Way = std::vector<Vector3>;  // empty if there is no room

// All are parts of minPlayerDistance.
constexpr float step = 1.0f / 6;    // between two places that are tried
constexpr float beside = 1 + step;  // the nearest place next to somebody
constexpr float there = 1.0f / 3;   // as good as at a place
constexpr float nearby = 1.7f;      // one more step would lead past them
constexpr float farthest = 4;       // that somebody goes to make room

/// In a 2D scene, whoever stands behind somebody else is still covered.
bool areTooClose(const NPC& figure, Vector3 one, Vector3 other) {
    const Vector3 scale = SceneSettings::IsEngine2D() ? Vector3(1, 0.3f, 0) : Vector3(1);
    return glm::length((other - one) * scale) < figure.minPlayerDistance;
}

/// What leads elsewhere doesn't count.
Way wayTo(NPC& figure, Vector3 place) {
    Way way = NavigationManager::WayFor(figure, place);
    const bool isGood = !way.empty() && glm::distance(way.back(), place) < there * figure.minPlayerDistance &&
                        figure.HasRoom(way.back());
    return isGood ? way : Way();
}

/// To the nearest free place next to somebody, on this side sooner than on the other one.
Way wayBeside(NPC& figure, Vector3 taken, Vector3 side, float end) {
    const float distance = figure.minPlayerDistance;
    if (distance <= 0) return {};
    for (float away = beside * distance; away < end; away += step * distance) {
        Way way = wayTo(figure, taken + side * away);
        if (way.empty() && away > (beside + 1) * distance) way = wayTo(figure, taken - side * (away - distance));
        if (!way.empty()) return way;
    }
    return {};
}

/// Out of the way of somebody who comes to this place. Who stands right there goes on ahead, not past them.
Way wayAside(NPC& figure, Vector3 taken, Vector3 coming) {
    const bool is2D = SceneSettings::IsEngine2D();
    const Vector3 here = figure.transform().position();
    const float aside = std::abs(here.x - taken.x);
    const bool isThere = aside < there * figure.minPlayerDistance && aside < std::abs(coming.x);
    const Vector3 away = isThere ? coming : here - taken;
    const Vector3 up = is2D ? Vector3(0, 0, 1) : Vector3(0, 1, 0);  // from the ground
    for (const Vector3 direction : {away, glm::cross(away, up), glm::cross(up, away)})
        if (Way way = figure.TryNavPoint(direction); !way.empty()) return way;
    const Vector3 side = is2D ? Vector3(away.x < 0 ? -1 : 1, 0, 0) : Engine::unitOf(away);
    return wayBeside(figure, taken, side, farthest * figure.minPlayerDistance);
}

/// What the player is on the way to; null for nothing.
const Hotspot* usedByPlayer() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return interaction ? interaction->GetHotspotMovingTo() : nullptr;
}

/// True while the player comes to this character, or while nobody knows yet where they will stand.
bool isAwaited(const NPC& figure, const Player& player) {
    const Hotspot* goal = usedByPlayer();
    return (player.isSteered && player.IsMovingAlongPath()) ||
           (goal && goal == figure.object().getBelow<Hotspot>(true));
}

}

bool NPC::HasRoom(Vector3 place) const {
    const auto isNear = [&](Vector3 other) { return areTooClose(*this, place, other); };
    for (const Char* other : KickStarter::stateHandler().characters)
        if (other != this && isNear(other->GetTargetPosition(true))) return false;
    const Hotspot* used = IsActivePlayer() ? nullptr : usedByPlayer();
    if (used && !used->object().isPartOf(object()) && isNear(used->GetFacingPosition())) return false;
    return std::ranges::none_of(keepsFree, [&](const Engine::Ref<Engine::Transform>& thing) {
        return thing && thing->object().isActive() && isNear(thing->position());
    });
}

std::vector<Vector3> NPC::TryNavPoint(Vector3 direction) {
    if (glm::length(direction) < 1e-5f) direction = {1, 0, 0};
    return wayTo(*this, transform().position() + glm::normalize(direction) * minPlayerDistance);
}

/// For who follows somebody. Empty also if it is there.
std::vector<Vector3> NPC::WayNear(Vector3 taken) {
    const Vector3 side = transform().position() - taken;
    const float length = glm::length(side);
    // Around a corner, it first has to come nearer. FollowUpdate asks again meanwhile.
    Way direct = NavigationManager::WayFor(*this, taken);
    float detour = -length;
    Vector3 at = transform().position();
    for (const Vector3 next : direct) detour += glm::distance(std::exchange(at, next), next);
    if (detour > minPlayerDistance) return direct;
    return wayBeside(*this, taken, side / length, length - step * minPlayerDistance);
}

void NPC::ArriveBeside(const Char& other) {
    const Vector3 taken = AtOwnDepth(other.transform().position());
    if (!areTooClose(*this, transform().position(), taken)) return;
    const Vector3 behind = Engine::unitOf(-AsLook(other.TransformForward()));
    const Vector3 side = behind == Vector3(0) ? Vector3(1, 0, 0) : behind;
    const Way way = wayBeside(*this, taken, side, farthest * minPlayerDistance);
    if (!way.empty()) Teleport(way.back());
}

/// Where the player is going to stand.
void NPC::MakeRoom() {
    const Player* player = KickStarter::player();
    if (!player || player == this || isAwaited(*this, *player)) return;
    // In space, characters have bodies, so it would also stop whoever only passes.
    const Vector3 from = AtOwnDepth(player->transform().position());
    const Vector3 taken = SceneSettings::IsEngine2D() ? AtOwnDepth(player->GetTargetPosition(true)) : from;
    if (!areTooClose(*this, transform().position(), taken) || Engine::Time::now() < looksForRoomAt) return;
    constexpr float pause = 0.25f;  // each look around can take 30 ways
    const Way way = wayAside(*this, taken, taken - from);
    if (way.empty())
        looksForRoomAt = Engine::Time::now() + pause;
    else
        Begin(Reason::MakesRoom, way, player->isRunning);
}

/// The player stands where it is going to, and it is already beside them. It would only have to turn back there. A
/// player whom a timeline moves makes room.
bool NPC::IsPlaceTaken() const {
    const Player* player = KickStarter::player();
    if (!player || player == this || player->charState != CharState::Idle ||
        player->ActiveCharacterAnimation2DShot())
        return false;
    const Vector3 taken = AtOwnDepth(player->transform().position()), goal = GetTargetPosition(true) - taken,
                  here = transform().position() - taken;
    const float distance = glm::length(here);
    const bool isBeyond = glm::dot(goal, here) < -there * minPlayerDistance * distance;
    return distance < nearby * minPlayerDistance && !isBeyond && areTooClose(*this, goal + taken, taken);
}

void NPC::HideFromView(Char* player) {
    if (!player) return;
    Halt();
    const Vector3 behind = player->TransformForward() * -minPlayerDistance;
    Teleport(player->transform().position() + behind);
}

}
