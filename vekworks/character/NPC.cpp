#include "vekworks/character/NPC.h"

#include <utility>

#include "engine/frame/Time.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

constexpr std::string_view followSoon = "FollowSoon";

}

// ---- Target

void NPC::onCreated() {
    if (isStartFollowPlayer) turn2DCharactersIn3DSpace = true;
    Char::onCreated();
}

void NPC::onStart() {
    Char::onStart();
    if (isStartFollowPlayer && !hasOrders) startRoutine(FollowPlayerSoon(), followSoon);
}

Engine::Routine NPC::FollowPlayerSoon() {
    isAboutToFollow = true;
    co_await Engine::seconds(1);
    FollowPlayer();
}

void NPC::FollowPlayer() {
    const float distance = isOnlyTurnFace ? 10000 : 100;  // it never gets farther away than 10000
    FollowAssign(nullptr, true, 1, distance, distance * 2, true);
}

void NPC::TakeOrders() {
    hasOrders = true;
    isAboutToFollow = false;
    stopRoutines(followSoon);
}

void NPC::FollowAssign(Char* target, bool targetIsPlayer, float frequency, float distance, float distanceMax,
                       bool faceWhenIdle, bool randomDirection, bool acrossScenes) {
    TakeOrders();
    if (targetIsPlayer) target = KickStarter::player();
    const auto refuse = [&](const char* why) {
        FollowStop();
        ClearFollow();
        VekDebug::LogWarning("NPC " + object().name() + " cannot follow because " + why, this);
    };
    if (!target) return refuse("no target was set.");
    if (frequency <= 0) return refuse("frequency was zero.");
    if (distance <= 0) return refuse("distance was zero.");
    if (distanceMax <= 0) return refuse("max distance was zero.");
    followTarget = target;
    followTargetIsPlayer = targetIsPlayer;
    followFrequency = followUpdateTimer = frequency;
    followDistance = distance;
    followDistanceMax = distanceMax;
    followFaceWhenIdle = faceWhenIdle;
    followRandomDirection = randomDirection;
    const Player* self = dynamic_cast<Player*>(this);
    followAcrossScenes = acrossScenes && target->IsActivePlayer() && self && self->ID >= -1;
}

void NPC::StopFollowing() {
    TakeOrders();
    FollowStop();
    ClearFollow();
}

void NPC::ClearFollow() {
    followTarget = nullptr;
    followTargetIsPlayer = followAcrossScenes = false;
    followFrequency = followDistance = 0;
}

void NPC::FollowStop() {
    if (IsOnWayToTarget()) EndPath();
}

Char* NPC::GetFollowTarget() const {
    return followTargetIsPlayer ? KickStarter::player() : followTarget.get();
}

// ---- Following

void NPC::_Update() {
    UpdateNPC();
    Char::_Update();
}

void NPC::UpdateNPC() {
    const bool isStanding = charState == CharState::Idle && !IsMovingAlongPath() &&
                            !ActiveCharacterAnimation2DShot();  // else a timeline moves it
    if (moveOutOfPlayersWay && isStanding) {
        if (std::exchange(isEvadingPlayer, false)) LookAtPlayer();
        KeepAway();
    } else if (moveOutOfPlayersWay && IsPathfinding() && !GetFollowTarget() && IsPlaceTaken()) {
        EndPath();
    }
    if (looksAtPlayerWithin > 0 && isStanding && KickStarter::stateHandler().IsInGameplay()) NoticePlayer();
    if (GetFollowTarget()) {
        followUpdateTimer -= Engine::Time::delta();
        if (followUpdateTimer <= 0) FollowUpdate();
        if (IsOnWayToTarget() && !isWalkingTarget) FollowCheckDistanceMax();
    }
    if (IsMovingAlongPath()) FollowPath();
    if (!activePath && isWalkingTarget) {
        isWalkingTarget = false;
        if (Hotspot* hotspot = object().getBelow<Hotspot>(true); hotspot && keepsHotspotsOff && keepsHotspotsOff())
            hotspot->SetOutOfView(true);
        TurnHotspot(true);
    }
}

float NPC::FollowCheckDistance() {
    const Char* target = GetFollowTarget();
    const Vector3 way = target->transform().position() - transform().position();
    const float distance = glm::length(way);
    if (distance < followDistance && !isEvadingPlayer && !activePath && followFaceWhenIdle)
        SetLookDirection(way, false);
    return distance;
}

bool NPC::WantsToRun(float distance) const {
    return distance > followDistanceMax || (isRunning && distance >= (followDistance + followDistanceMax) / 2);
}

void NPC::FollowCheckDistanceMax() {
    const Vector3 here = transform().position();
    const float distance = glm::distance(GetFollowTarget()->transform().position(), here);
    const bool isPlaceTaken = moveOutOfPlayersWay && !followRandomDirection && !HasRoom(GetTargetPosition(true));
    if (distance < followDistance && !followRandomDirection &&
        (!moveOutOfPlayersWay || isPlaceTaken || HasRoom(here)))
        EndPath();  // stops next to the target, or makes room for whoever comes
    else if ((isRunning || isWalking) && WantsToRun(distance) != isRunning)
        FollowUpdate();
}

void NPC::FollowUpdate() {
    followUpdateTimer = followFrequency;
    const float distance = FollowCheckDistance();
    if (distance <= followDistance) return;
    if (!ownPath) {
        VekDebug::LogWarning("Cannot move a character with no Paths component", this);
        return;
    }
    ownPath->pathType = Vek_PathType::ForwardOnly;
    ownPath->affectY = true;
    if (isWalkingTarget) return;

    Vector3 goal = GetFollowTarget()->transform().position();
    if (SceneSettings::ActInScreenSpace()) goal = AdvGame::GetScreenNavMesh(goal);
    if (partnerMarkerTransform) {
        const std::optional<Vector3> spot = NearestSpot(goal);
        goal = spot.value_or(Vector3(0));  // on purpose: without spots it walks to the origin
        isWalkingTarget = glm::distance(goal, transform().position()) > 0.5f;
        if (!isWalkingTarget) return;
        TurnHotspot(false);
    }
    const NavigationManager* navigation = KickStarter::navigationManager();
    if (followRandomDirection && navigation && navigation->navigationEngine)
        goal = navigation->navigationEngine->GetPointNear(goal, followDistance, followDistanceMax);
    const bool isFree = !moveOutOfPlayersWay || followRandomDirection || partnerMarkerTransform;
    const std::vector<Vector3> way = isFree ? NavigationManager::WayFor(*this, goal) : WayBeside(goal);
    if (way.empty()) return;
    MoveAlongPoints(way, WantsToRun(distance), true);
    followWalk = walk;
    isEvadingPlayer = false;
}

std::optional<Vector3> NPC::NearestSpot(Vector3 place) const {
    std::optional<Vector3> nearest;
    for (const Engine::SceneObject* spot : partnerMarkerTransform->object().children()) {
        const Vector3 there = spot->transform().position();
        if (!nearest || glm::distance(there, place) < glm::distance(*nearest, place)) nearest = there;
    }
    return nearest;
}

// ---- Out of the way

/// In a 2D scene, whoever stands behind somebody else is still covered.
bool NPC::IsInTheWay(Vector3 one, Vector3 other) const {
    const Vector3 scale(1, SceneSettings::IsEngine2D() ? 0.3f : 1, 1);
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

/// Empty if it doesn't lead there, or if there is no room.
std::vector<Vector3> NPC::WayTo(Vector3 place) {
    std::vector<Vector3> way = NavigationManager::WayFor(*this, place);
    const bool isGood =
        !way.empty() && glm::distance(way.back(), place) < minPlayerDistance / 2 && HasRoom(way.back());
    return isGood ? way : std::vector<Vector3>();
}

/// To the best place beside somebody: on this side, else on the other one, else farther away. Empty if it is there.
std::vector<Vector3> NPC::WayBeside(Vector3 place) {
    const Vector3 way = transform().position() - place;
    const float step = minPlayerDistance / 6, least = minPlayerDistance + step, length = glm::length(way);
    // Around a corner, it first has to come nearer. FollowUpdate asks again meanwhile.
    std::vector<Vector3> direct = NavigationManager::WayFor(*this, place);
    float detour = -length;
    Vector3 at = transform().position();
    for (const Vector3 next : direct) detour += glm::distance(std::exchange(at, next), next);
    if (detour > minPlayerDistance) return direct;

    std::vector<float> distances;
    for (float away = std::max(followDistance - step, least); away >= least; away -= step)
        distances.push_back(away);
    for (float away = followDistance; away < length; away += step) distances.push_back(away);
    const auto far = std::ranges::find_if(distances, [this](float away) { return away > 1.5f * followDistance; });
    distances.insert(far, -least);
    for (const float away : distances) {
        if (away > length - step && HasRoom(transform().position())) return {};
        if (std::vector<Vector3> found = WayTo(place + way / length * away); !found.empty()) return found;
    }
    return {};
}

/// Makes room where the player is going to stand, but waits for who comes to it.
void NPC::KeepAway() {
    const Player* player = KickStarter::player();
    if (!player || player == this || (player->isSteered && player->IsMovingAlongPath())) return;
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const Hotspot* goal = interaction ? interaction->GetHotspotMovingTo() : nullptr;
    if (goal && goal == object().getBelow<Hotspot>(true)) return;
    // In space, characters have bodies, so it would also stop whoever only passes.
    const Vector3 here = transform().position(),
                  taken = SceneSettings::IsEngine2D() ? player->GetTargetPosition(true)
                                                      : player->transform().position(),
                  coming = taken - player->transform().position();
    if (!IsInTheWay(here, taken)) return;
    // Who stands right there goes on ahead, not past the player.
    const float beside = std::abs(here.x - taken.x);
    const bool isThere = beside < minPlayerDistance / 3 && beside < std::abs(coming.x);
    const Vector3 away = isThere ? coming : here - taken;
    // In a 2D scene the ground is in the picture plane.
    const Vector3 up = SceneSettings::IsEngine2D() ? Vector3(0, 0, 1) : Vector3(0, 1, 0);
    std::vector<Vector3> way;
    for (const Vector3 direction : {away, glm::cross(away, up), glm::cross(up, away)})
        if (way.empty()) way = TryNavPoint(direction);
    const Vector3 aside = SceneSettings::IsEngine2D() ? Vector3(away.x < 0 ? -1 : 1, 0, 0) : Engine::unitOf(away);
    for (float far = 1.2f; far < 4; far += 0.6f)  // just far enough, else on the other side
        for (const float side : {far, -far})
            if (way.empty()) way = WayTo(taken + aside * (side * minPlayerDistance));
    if (way.empty()) return;
    MoveAlongPoints(way, player->isRunning, true);
    isEvadingPlayer = true;
}

/// The player stands where it is going to, and it is already beside them. It would only have to turn back there. A player
/// whom a timeline moves makes room.
bool NPC::IsPlaceTaken() const {
    const Player* player = KickStarter::player();
    if (!player || player == this || player->charState != CharState::Idle ||
        player->ActiveCharacterAnimation2DShot())
        return false;
    const Vector3 taken = player->transform().position(), goal = GetTargetPosition(true) - taken,
                  here = transform().position() - taken;
    const float distance = glm::length(here);
    const bool isBeyond = glm::dot(goal, here) < -minPlayerDistance / 2 * distance;
    return distance < 1.7f * minPlayerDistance && !isBeyond && IsInTheWay(goal + taken, taken);
}

void NPC::LookAtPlayer() {
    if (const Player* player = KickStarter::player())
        SetLookDirection(player->transform().position() - transform().position(), false);
}

/// Looks at a player who is near, and then back to where it, or a list, had turned it.
void NPC::NoticePlayer() {
    const Player* player = KickStarter::player();
    if (lookDirection != lookAtPlayer) ownLook = lookDirection;
    if (!player || glm::distance(player->transform().position(), transform().position()) > looksAtPlayerWithin)
        return SetLookDirection(ownLook, false);
    LookAtPlayer();
    lookAtPlayer = lookDirection;
}

std::vector<Vector3> NPC::TryNavPoint(Vector3 direction) {
    if (glm::length(direction) < 1e-5f) direction = {1, 0, 0};
    return WayTo(transform().position() + glm::normalize(direction) * minPlayerDistance);
}

void NPC::HideFromView(Char* player) {
    if (!player) return;
    Halt();
    const Vector3 behind = player->TransformForward() * -minPlayerDistance;
    Teleport(player->transform().position() + behind);
}

// ---- Hotspot

void NPC::TurnHotspot(bool on) {
    Hotspot* hotspot = object().getBelow<Hotspot>(true);
    if (hotspot && on)
        hotspot->TurnOn();
    else if (hotspot)
        hotspot->TurnOff();
}

void NPC::TurnOn() {
    placeOnLayer(object(), &SettingsManager::hotspotLayer);
}

void NPC::TurnOff() {
    placeOnLayer(object(), &SettingsManager::deactivatedLayer);
}

}
