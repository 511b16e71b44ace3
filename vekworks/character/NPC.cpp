/*
 * Makes a character follow somebody, walk to spots, make room and look at a nearby player.
 * UpdateNPC decides each frame, before the base class's update: first what a standing character
 * does, then whether to follow, and last it moves along the path. Walks that it starts itself go
 * through Begin, which stores their reason with the walk's number in begun. Once another path is
 * set the numbers differ and WhyItWalks answers Sent, so that following doesn't end or redirect
 * walks that others ordered.
 */
#include "vekworks/character/NPC.h"

#include "engine/frame/Time.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

// ---- Orders

void NPC::onCreated() {
    if (isStartFollowPlayer) turn2DCharactersIn3DSpace = true;
    Char::onCreated();
    // An order that is already there takes precedence over the one for the start.
    if (!isStartFollowPlayer || GetFollowTarget()) return;
    const float distance = isOnlyTurnFace ? 10000 : 100;  // it never gets farther away than 10000
    // Running starts beyond twice the distance: 200 for the usual 100.
    static_cast<FollowOrder&>(*this) = {.followTargetIsPlayer = true,
                                        .followFaceWhenIdle = true,
                                        .followFrequency = 1,
                                        .followDistance = distance,
                                        .followDistanceMax = distance * 2,
                                        .followUpdateTimer = 2};
}

void NPC::FollowAssign(Char* target, bool targetIsPlayer, float frequency, float distance, float distanceMax,
                       bool faceWhenIdle, bool randomDirection, bool acrossScenes) {
    if (targetIsPlayer) target = KickStarter::player();
    const char* obstacle = !target            ? "no target was set."
                           : frequency <= 0   ? "frequency was zero."
                           : distance <= 0    ? "distance was zero."
                           : distanceMax <= 0 ? "max distance was zero."
                                              : nullptr;
    if (obstacle) {
        // An unusable order also ends the one before it, so the character doesn't go on following
        // its old target.
        StopFollowing();
        VekDebug::LogWarning("NPC " + object().name() + " cannot follow because " + obstacle, this);
        return;
    }
    const Player* self = dynamic_cast<Player*>(this);
    // Only the order is replaced. A following walk that is under way goes on and is judged by the
    // new distances from the next frame.
    static_cast<FollowOrder&>(*this) = {
        .followTarget = target,
        .followTargetIsPlayer = targetIsPlayer,
        .followFaceWhenIdle = faceWhenIdle,
        .followRandomDirection = randomDirection,
        .followAcrossScenes = acrossScenes && target->IsActivePlayer() && self && self->ID >= -1,
        .followFrequency = frequency,
        .followDistance = distance,
        .followDistanceMax = distanceMax,
        .followUpdateTimer = frequency};
}

void NPC::StopFollowing() {
    FollowStop();
    static_cast<FollowOrder&>(*this) = {};
}

void NPC::FollowStop() {
    const Reason reason = WhyItWalks();
    // A walk that a list has ordered goes on. After a walk to a spot begun keeps its reason, so
    // that UpdateNPC still calls ArriveAtSpot and the hotspot comes back on.
    if (IsPathfinding() && (reason == Reason::Follows || reason == Reason::GoesToSpot)) EndPath();
}

Char* NPC::GetFollowTarget() const {
    return followTargetIsPlayer ? KickStarter::player() : followTarget.get();
}

// ---- The frame

void NPC::_Update() {
    UpdateNPC();
    Char::_Update();
}

void NPC::UpdateNPC() {
    // Tests the reason without the walk's number: even if another path has replaced the walk to
    // the spot, the hotspot is turned on once no path is left.
    if (isWalkingTarget() && !activePath) ArriveAtSpot();
    const bool isStanding = charState == CharState::Idle && !IsMovingAlongPath() &&
                            !ActiveCharacterAnimation2DShot();  // else a timeline moves it
    if (isStanding) {
        if (isEvadingPlayer()) {
            LookAtPlayer();
            // Otherwise isEvadingPlayer would stay true until another walk is set, and would keep
            // FollowCheckDistance from turning the face.
            begun = {};
        }
        if (NeedsRoom()) MakeRoom();
        if (looksAtPlayerWithin > 0 && KickStarter::stateHandler().IsInGameplay()) NoticePlayer();
    } else if (NeedsRoom() && IsPathfinding() && WhyItWalks() == Reason::Sent && IsPlaceTaken()) {
        EndPath();
    }
    if (GetFollowTarget()) {
        followUpdateTimer -= Engine::Time::delta();
        if (followUpdateTimer <= 0) FollowUpdate();
        // Checked in every frame, not just when the timer runs out, so that the character stops or
        // changes pace in time.
        if (IsPathfinding() && WhyItWalks() == Reason::Follows) FollowCheckDistanceMax();
    }
    // Asked again, because the steps above may have begun or ended a path.
    if (IsMovingAlongPath()) FollowPath();
}

/// Walks there for that reason, until somebody sets another path.
void NPC::Begin(Reason reason, const std::vector<Vector3>& way, bool run) {
    MoveAlongPoints(way, run, true);
    // Set after MoveAlongPoints, so that the number belongs to the new path and not to the one it
    // replaces.
    begun = {reason, walk};
}

/// In a 2D scene, depth only tells who is in front.
Vector3 NPC::AtOwnDepth(Vector3 place) const {
    if (SceneSettings::IsEngine2D()) place.z = transform().position().z;
    return place;
}

Vector3 NPC::WayTowards(const Char& other) const {
    return AtOwnDepth(other.transform().position()) - transform().position();
}

// ---- Following

/// Looks how far away the target is.
float NPC::FollowCheckDistance() {
    // Needs a follow target; UpdateNPC makes sure of one before it calls any of the following
    // methods.
    const Vector3 way = WayTowards(*GetFollowTarget());
    const float distance = glm::length(way);
    if (distance < followDistance && !isEvadingPlayer() && !activePath && followFaceWhenIdle)
        SetLookDirection(way, false);
    return distance;
}

bool NPC::WantsToRun(float distance) const {
    // The lower limit for a character that is already running keeps it from switching to and fro.
    // With distances 2 and 6 it starts to run beyond 6 and walks again below 4.
    return distance > followDistanceMax || (isRunning && distance >= (followDistance + followDistanceMax) / 2);
}

/// It doesn't stop where there is no room, unless there is none at the end either.
bool NPC::IsNearEnough(float distance) const {
    // A random goal lies at a distance from the target anyway, so that walk isn't cut short.
    if (distance >= followDistance || followRandomDirection) return false;
    return !NeedsRoom() || HasRoom(transform().position()) || !HasRoom(GetTargetPosition(true));
}

/// On its way to the target.
void NPC::FollowCheckDistanceMax() {
    // The pace is set when a path begins, so a change between walking and running needs a new path
    // from FollowUpdate.
    const float distance = glm::length(WayTowards(*GetFollowTarget()));
    if (IsNearEnough(distance))
        EndPath();
    else if ((isRunning || isWalking) && WantsToRun(distance) != isRunning)
        FollowUpdate();
}

void NPC::FollowUpdate() {
    // Reset before the early returns, so that a failed attempt also waits a whole interval for the
    // next.
    followUpdateTimer = followFrequency;
    const float distance = FollowCheckDistance();
    if (distance <= followDistance) return;
    if (!ownPath) {
        VekDebug::LogWarning("Cannot move a character with no Paths component", this);
        return;
    }
    // A walk to a spot is finished first, even if the target has moved nearer to another spot.
    if (isWalkingTarget()) return;

    Vector3 goal = AtOwnDepth(GetFollowTarget()->transform().position());
    if (SceneSettings::ActInScreenSpace()) goal = AdvGame::GetScreenNavMesh(goal);
    // Spots take precedence over a random direction, which has no effect with them.
    if (partnerMarkerTransform) return GoToSpot(goal, WantsToRun(distance));
    const NavigationManager* navigation = KickStarter::navigationManager();
    if (followRandomDirection && navigation && navigation->navigationEngine)
        goal = navigation->navigationEngine->GetPointNear(goal, followDistance, followDistanceMax);
    // An exact path leads right to the target and is cut short by IsNearEnough. A character that
    // needs room instead looks for a free place near it.
    const bool isExact = !NeedsRoom() || followRandomDirection;
    const std::vector<Vector3> way = isExact ? NavigationManager::WayFor(*this, goal) : WayNear(goal);
    if (!way.empty()) Begin(Reason::Follows, way, WantsToRun(distance));
}

// ---- Spots

std::optional<Vector3> NPC::NearestSpot(Vector3 place) const {
    std::optional<Vector3> nearest;
    for (const Engine::SceneObject* spot : partnerMarkerTransform->object().children()) {
        const Vector3 there = AtOwnDepth(spot->transform().position());
        // Of equally near spots the first child stays chosen. Without children the result is
        // empty.
        if (!nearest || glm::distance(there, place) < glm::distance(*nearest, place)) nearest = there;
    }
    return nearest;
}

/// On its way there it can't be pointed at.
void NPC::GoToSpot(Vector3 target, bool run) {
    const Vector3 spot =
        NearestSpot(target).value_or(Vector3(0));  // on purpose: without spots it walks to the origin
    if (glm::distance(spot, transform().position()) <= nearSpot) return;
    Begin(Reason::GoesToSpot, NavigationManager::WayFor(*this, spot), run);
    if (activePath)
        TurnHotspot(false);
    else
        begun = {};  // it can't get any nearer
}

void NPC::ArriveAtSpot() {
    // Cleared first, so that one walk leads to one arrival.
    begun = {};
    Hotspot* hotspot = object().getBelow<Hotspot>(true);
    if (hotspot && keepsHotspotsOff && keepsHotspotsOff()) hotspot->SetOutOfView(true);
    TurnHotspot(true);
}

// ---- Looking

void NPC::LookAtPlayer() {
    if (const Player* player = KickStarter::player()) SetLookDirection(WayTowards(*player), false);
}

/// Looks at a player who is near, and then back to where it had looked, or a list has turned it since.
void NPC::NoticePlayer() {
    const Player* player = KickStarter::player();
    const bool isNear = player && glm::length(WayTowards(*player)) <= looksAtPlayerWithin;
    if (!isNear && !ownLook) return;
    // If the direction is no longer the one set here, something else has turned the character, and
    // its present rotation becomes the one to go back to.
    if (!ownLook || lookDirection != lookAtPlayer) ownLook = GetTargetRotation();
    if (isNear) {
        LookAtPlayer();
        // Read back after the turn instead of taken from the way to the player, because the
        // comparison above needs exactly what SetLookDirection has stored.
        lookAtPlayer = lookDirection;
        return;
    }
    // Turns the forward axis by the remembered rotation, since SetLookDirection takes a direction.
    SetLookDirection(*ownLook * Vector3(0, 0, 1), false);
    if (lookDirection == Vector3(0)) SetRotation(*ownLook);  // in a 2D scene it only turns to the sides
    ownLook.reset();
}

// ---- Hotspot

void NPC::TurnHotspot(bool on) {
    // Acts on the Hotspot component, and does nothing if there is none. TurnOn and TurnOff below
    // change the layer of the character's own object instead.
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
