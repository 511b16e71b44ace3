#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/AnimEngine.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationEngine.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

constexpr float endless = std::numeric_limits<float>::infinity();
constexpr std::string_view nodeWait = "NodeWait";

/// From there to here, as a direction to look in: what lies higher on a flat picture lies further back.
Vector3 lookAlong(Vector3 way) {
    return SceneSettings::IsEngine2D() ? Vector3(way.x, 0, way.y) : Vector3(way.x, 0, way.z);
}

/// Through space, as a ladder does; other paths leave the height to the ground.
bool leadsUp(const Paths* path) {
    return path && path->affectY && !SceneSettings::IsEngine2D();
}

}

// ---- Paths

void Char::MoveToPoint(Vector3 point, bool run, bool usePathfinding) {
    NavigationManager* navigation = usePathfinding ? KickStarter::navigationManager() : nullptr;
    if (navigation && navigation->navigationEngine)
        MoveAlongPoints(navigation->navigationEngine->GetPointsArray(transform().position(), point, this), run,
                        true);
    else
        MoveAlongPoints({point}, run, false);
}

void Char::MoveAlongPoints(const std::vector<Vector3>& points, bool run, bool allowUpdating) {
    if (points.empty()) return;
    if (!ownPath) {
        VekDebug::LogWarning(object().name() + " cannot pathfind without a Paths component", this);
        return;
    }
    ownPath->BuildNavPath(points);
    if (ownPath->nodes.size() < 2 && IsPathfinding()) return EndPath();  // it is there already
    SetPath(ownPath, run ? PathSpeed::Run : PathSpeed::Walk);
    const SettingsManager* settings = KickStarter::settingsManager();
    pathfindUpdateTime = allowUpdating && settings ? std::max(settings->pathfindUpdateFrequency, 0.0f) : -1;
}

void Char::RecalculateActivePathfind() {
    if (!IsPathfinding() || pausePath || ownPath->nodes.empty()) return;
    const int present = walk;
    MoveToPoint(ownPath->nodes.back(), isRunning, true);
    if (!activePath)
        lastWalked = present;  // there is nothing left of it
    else if (IsPathfinding() && walk == present + 1)
        walk = present;
}

void Char::SetPath(Paths* path) {
    if (!path) return;
    const bool isReverse = path->pathType == Vek_PathType::ReverseOnly;
    const int last = std::max(int(path->nodes.size()) - 1, 0);
    SetPath(path, path->pathSpeed, isReverse ? last : std::min(path == ownPath ? 1 : 0, last), 0);
}

void Char::SetPath(Paths* path, PathSpeed speed) {
    const bool hasNodes = path && !path->nodes.empty();
    if (hasNodes && path->nodes.size() == 1) {
        const Vector3 way = path->nodes[0] - transform().position();
        if (glm::dot(way, way) < 1e-10f) return;
    }
    SetPath(path, speed, hasNodes && path == ownPath ? 1 : 0, 0);
}

void Char::SetPath(Paths* path, int newTargetNode, int newPrevNode) {
    SetPath(path, path ? path->pathSpeed : PathSpeed::Walk, newTargetNode, newPrevNode);
}

void Char::SetPath(Paths* path, int newTargetNode, int newPrevNode, bool affectY) {
    SetPath(path, newTargetNode, newPrevNode);
    if (path) path->affectY = affectY;
}

void Char::SetPath(Paths* path, PathSpeed speed, int newTargetNode, int newPrevNode) {
    ++walk;
    if (activePath != path) StopWaitingAtNode();
    activePath = path;
    targetNode = newTargetNode;
    prevNode = newPrevNode;
    pathfindUpdateTime = 0;
    exactDestination.reset();
    arrival.reset();
    if (!path) return;
    exactDestination =
        path->pathType == Vek_PathType::ReverseOnly ? path->transform().position() : path->Destination();
    if (CanTurnBeforeMoving()) TurnBeforeWalking();
    isRunning = speed == PathSpeed::Run;
    isWalking = !isRunning;
    if (charState == CharState::Custom) charState = CharState::Idle;
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnCharacterSetPath(this, path);
}

void Char::SetLastPath(Paths* path, int newTargetNode, int newPrevNode) {
    lastPathActivePath = path;
    lastPathTargetNode = newTargetNode;
    lastPathPrevNode = newPrevNode;
}

void Char::ResumeLastPath() {
    if (lastPathActivePath) SetPath(lastPathActivePath, lastPathTargetNode, lastPathPrevNode);
}

void Char::EndPath(Paths* optionalPath, bool stopTurningToo) {
    if (optionalPath && activePath != optionalPath) return;
    if (stopTurningToo) StopTurning();
    StopWaitingAtNode();
    if (Paths* path = activePath) {
        if (EventManager* events = KickStarter::eventManager()) events->Call_OnCharacterEndPath(this, path);
        if (IsPathfinding())
            ownPath->nodes.clear();
        else
            SetLastPath(path, targetNode, prevNode);
    }
    activePath = nullptr;
    targetNode = 0;
    pathfindUpdateTime = 0;
    if (charState != CharState::Move) return;
    if (retroPathfinding)
        Halt();
    else
        StartDecelerating();
}

bool Char::IsArriving() const {
    if (!activePath || activePath->nodes.empty() || IsLockedToPathNow()) return false;
    return activePath->pathType == Vek_PathType::ForwardOnly || activePath->pathType == Vek_PathType::ReverseOnly;
}

void Char::Arrive() {
    const Paths& path = *activePath;
    Vector3 place = transform().position(), look = lookDirection;
    float least = ArrivalThreshold();  // beside a node that it has just passed
    while (targetNode >= 0 && targetNode < int(path.nodes.size())) {
        const Vector3 node = path.nodes[size_t(targetNode)], way = lookAlong(node - place);
        if (glm::length(AsLook(way)) > std::exchange(least, 1e-3f)) look = way;
        place = node;
        prevNode = std::exchange(targetNode, path.GetNextNode(targetNode, prevNode, false, lockedPathType));
    }
    if (SceneSettings::IsEngine2D())
        place.z = transform().position().z;
    else if (!path.affectY && !characterBody && !rigidBody)
        place.y = transform().position().y;  // nothing lets it down to the ground
    EndPath();
    Halt();
    if (look != Vector3(0)) SetLookDirection(look, true);
    Teleport(place);
}

void Char::Halt(bool haltTurning) {
    StopWaitingAtNode();
    if (activePath && activePath != ownPath) SetLastPath(activePath, targetNode, prevNode);
    activePath = nullptr;
    targetNode = 0;
    moveSpeed = 0;
    moveSpeedLerp.Reset();
    if (haltTurning) StopTurning();
    exactDestination.reset();
    if (charState == CharState::Move || charState == CharState::Decelerate) charState = CharState::Idle;
}

void Char::StartDecelerating() {
    if (!retroPathfinding) {
        charState = CharState::Decelerate;
        return;
    }
    moveSpeed = 0;
    exactDestination.reset();
    if (charState == CharState::Move || charState == CharState::Decelerate) charState = CharState::Idle;
}

void Char::ReverseDirection() {
    std::swap(targetNode, prevNode);
}

Vector3 Char::GetTargetPosition(bool wantFinalDestination) const {
    const int count = activePath ? int(activePath->nodes.size()) : 0;
    if (wantFinalDestination && count) return activePath->nodes.back();
    return targetNode >= 0 && targetNode < count ? activePath->nodes[targetNode] : transform().position();
}

void Char::Teleport(Vector3 position, bool recalculateActivePathFind) {
    transform().setPosition(position);
    prevHeight = position.y;
    verticalSpeed = 0;
    if (rigidBody) rigidBody->velocity = Vector3(0);
    if (recalculateActivePathFind) RecalculateActivePathfind();
    object().send("OnTeleport");
    if (EventManager* events = KickStarter::eventManager())
        events->Call_OnCharacterTeleport(this, position, GetTargetRotation());
}

// ---- From node to node

void Char::UpdatePath() {
    if (!activePath || activePath->nodes.empty()) return;
    if (pausePath) {
        const bool waits = nodeActionList ? nodeActionList->IsRunning()
                                          : !nodeActionList.isLost() && Engine::Time::now() < pausePathTime;
        if (!waits) SetNextNodes(true);
        return;
    }
    if (targetNode < 0 || targetNode >= int(activePath->nodes.size())) {
        VekDebug::LogWarning("Invalid node target - cannot update pathfinding on " + object().name(), this);
        return;
    }
    if (pathfindUpdateTime > 0) {
        pathfindUpdateTime -= Engine::Time::delta();
        if (pathfindUpdateTime <= 0) {
            pathfindUpdateTime = 0;
            RecalculateActivePathfind();
            if (!activePath) return;
        }
    }

    const bool is2D = SceneSettings::IsEngine2D();
    Vector3 way = activePath->nodes[targetNode] - transform().position();
    SetLookDirection(lookAlong(way), false);
    if (is2D) way.z = 0;
    if (is2D || activePath->affectY) {
        SetMoveDirection(way, false);
    } else {
        way.y = 0;
        SetMoveDirectionAsForward();
    }

    const float distance = glm::length(way);
    if (distance > 0 && distance < runDistanceThreshold && WillStopAtNextNode()) isRunning = isWalking = false;
    if (distance < ArrivalThreshold()) ReachNode();
}

float Char::ArrivalThreshold() const {
    if (retroPathfinding) return 0.01f;
    const SettingsManager* settings = KickStarter::settingsManager();
    const float threshold = settings ? settings->GetDestinationThreshold(0.1f) : 0.1f;
    if (!isRunning || motionControl != MotionControl::Automatic) return threshold;
    const float ratio = RunFactor();
    return threshold * (ratio + (1 - ratio) / 20 * std::clamp(DecelerationRate(), 1.0f, 20.0f));
}

void Char::ReachNode() {
    Paths* path = activePath;
    const int node = targetNode;
    const auto isStillThere = [&] { return activePath == path && targetNode == node && !pausePath; };
    if (EventManager* events = KickStarter::eventManager()) events->Call_OnCharacterReachNode(this, path, node);
    if (!isStillThere()) return;
    if (node < int(path->nodeCommands.size())) {
        const NodeCommand command = path->nodeCommands[node];
        command.SetParameter(path->commandSource, &object());
        if (!isStillThere()) return;
        if (command.pausesCharacter && path->commandSource == ActionListSource::InScene && command.cutscene)
            return PausePath(path->nodePause, command.cutscene);
        if (command.pausesCharacter && path->commandSource == ActionListSource::AssetFile &&
            command.actionListAsset)
            return PausePath(path->nodePause, command.actionListAsset);
    }
    if (path->nodePause > 0)
        PausePath(path->nodePause);
    else
        SetNextNodes(false);
}

void Char::SetNextNodes(bool justResumed) {
    lastDist = endless;
    StopWaitingAtNode();
    const Vector3 reached = GetTargetPosition();
    for (bool goesOn = true; goesOn;) {
        prevNode = std::exchange(
            targetNode, activePath->GetNextNode(targetNode, prevNode, IsLockedToPathNow(), lockedPathType));
        goesOn = targetNode == 0 && activePath->pathType == Vek_PathType::Loop && activePath->teleportToStart &&
                 activePath->nodes.size() > 1;
        if (!goesOn) break;
        justResumed = false;
        Teleport(activePath->transform().position());
        SetLookDirection(lookAlong(activePath->nodes[1] - activePath->nodes[0]), true);
    }
    if (targetNode < 0) {
        lastWalked = walk;
        EndPath();
        if (!activePath) arrival = reached;
    } else if (justResumed && turnBeforeWalking) {
        TurnBeforeWalking();
    }
}

void Char::PausePath(float pauseTime) {
    PauseWalk();
    pausePathTime = Engine::Time::now() + pauseTime;
}

void Char::PausePath(float pauseTime, Cutscene* cutscene) {
    const auto run = [](Cutscene* list) -> ActionList* {
        list->Interact();
        return list;
    };
    PauseAndRun<Cutscene>(pauseTime, cutscene, run);
}

void Char::PausePath(float pauseTime, ActionListAsset* actionListAsset) {
    PauseAndRun<ActionListAsset>(pauseTime, actionListAsset,
                                 [](auto* list) -> ActionList* { return AdvGame::RunActionListAsset(list); });
}

void Char::PauseWalk() {
    StopWaitingAtNode();
    if (retroPathfinding)
        StartDecelerating();
    else
        charState = CharState::Decelerate;
    pausePath = true;
}

template <class List>
void Char::PauseAndRun(float pauseTime, List* list, ActionList* (*run)(List* list)) {
    PauseWalk();
    if (pauseTime > 0) {
        pausePathTime = Engine::Time::now() + pauseTime + 1;  // until then the list has begun
        startRoutine(RunNodeList<List>(pauseTime, list, run), nodeWait);
    } else {
        pausePathTime = 0;
        nodeActionList = run(list);
    }
}

template <class List>
Engine::Routine Char::RunNodeList(float pauseTime, Engine::Ref<List> list, ActionList* (*run)(List* list)) {
    co_await Engine::seconds(pauseTime);
    pausePathTime = 0;
    if (list) nodeActionList = run(list);
}

void Char::StopWaitingAtNode() {
    pausePath = false;
    nodeActionList = nullptr;
    stopRoutines(nodeWait);
}

// ---- Turning before it walks

bool Char::CanTurnBeforeMoving() const {
    const SettingsManager* settings = KickStarter::settingsManager();
    return turnBeforeWalking && IsPathfinding() && targetNode <= 1 && activePath->nodes.size() > 1 &&
           (charState != CharState::Move || !settings || settings->pathfindUpdateFrequency <= 0);
}

void Char::TurnBeforeWalking() {
    if (retroPathfinding && (charState == CharState::Move || charState == CharState::Decelerate))
        charState = CharState::Idle;
    const int next = std::min(1, int(activePath->nodes.size()) - 1);
    SetLookDirection(lookAlong(activePath->nodes[next] - transform().position()), false);
    isTurningBeforeWalking = true;
    Turn(false);
}

bool Char::IsTurningBeforeWalking() {
    if (isTurningBeforeWalking && (!IsTurning() || turnSpeed == 0)) isTurningBeforeWalking = false;
    return isTurningBeforeWalking;
}

void Char::FollowPath() {
    if (!IsTurningBeforeWalking())
        charState = CharState::Move;
    else if (charState == CharState::Custom)
        charState = CharState::Idle;
    else if (charState == CharState::Move)
        StartDecelerating();
}

// ---- Speed

float Char::TargetSpeed() const {
    const Engine::Animator* own = GetAnimator();
    if (own && &own->object() == &object()) return isRunning ? runSpeedScale : walkSpeedScale;
    return (activeCharacterAnimation2DShot ? 1 : glm::length(moveDirection)) * RunFactor();
}

float Char::GetMoveSpeed(bool reduceNonFacing) const {
    if (isExactLerping && charState == CharState::Decelerate) return 0;
    if (isReversing) return -moveSpeed * reverseSpeedFactor;
    return moveSpeed * (reduceNonFacing ? nonFacingFactor : 1) * (doWallReduction ? wallReductionFactor : 1);
}

void Char::UpdateSpeed() {
    // On a flat picture it looks to the side however it goes.
    if (!SceneSettings::IsEngine2D()) {
        const Vector3 way = GetSmartPosition(GetTargetPosition()) - transform().position();
        const float length = glm::length(way);
        const float facing = activePath && length > 1e-3f ? glm::dot(TransformForward(), way / length) : 1;
        nonFacingFactor = nonFacingFactorLerp.Update(nonFacingFactor, std::min(facing * facing, 1.0f), 10);
    }
    if (activeCharacterAnimation2DShot) return ApproachSpeed(TargetSpeed(), acceleration);
    switch (charState) {
        case CharState::Idle:
            if (moveSpeed > 0) lastDist = endless;
            moveSpeed = 0;
            moveSpeedLerp.Reset();
            isExactLerping = false;
            break;
        case CharState::Move:
            lastDist = endless;
            arrival.reset();
            Accelerate();
            break;
        case CharState::Custom:
        case CharState::Decelerate:
            Decelerate();
            break;
    }
}

void Char::Accelerate() {
    if (HasExactDestination() && WillStopAtNextNode())
        AccurateAcc(TargetSpeed(), false);
    else
        ApproachSpeed(TargetSpeed(), acceleration);
}

void Char::Decelerate() {
    const float rate = DecelerationRate();
    if (animEngine && animEngine->turningStyle == TurningStyle::Linear) {
        ApproachSpeed(0, rate * 3);
    } else if (HasExactDestination() && !pausePath && !CanBeDirectControlled() &&
               charState == CharState::Decelerate) {
        AccurateAcc(moveSpeed, true);
    } else {
        exactDestination.reset();
        ApproachSpeed(0, rate);
    }
    if (moveSpeed > 0) return;
    moveSpeed = 0;
    if (charState != CharState::Custom) charState = CharState::Idle;
}

bool Char::HasExactDestination() const {
    const SettingsManager* settings = KickStarter::settingsManager();
    return exactDestination && !retroPathfinding && motionControl == MotionControl::Automatic && settings &&
           settings->experimentalAccuracy && settings->destinationAccuracy >= 1 &&
           !(IsPlayer() && settings->movementMethod == MovementMethod::StraightToCursor);
}

Vector3 Char::GetSmartPosition(Vector3 place) const {
    const Vector3 here = transform().position();
    return SceneSettings::IsEngine2D() ? Vector3(place.x, place.y, here.z) : Vector3(place.x, here.y, place.z);
}

void Char::AccurateAcc(float targetSpeed, bool canStop) {
    if (IsTurningBeforeWalking()) return;
    const float rate = canStop ? DecelerationRate() : acceleration;
    const float stoppingDistance = 3 * RunFactor() / rate;
    const Vector3 destination = GetSmartPosition(*exactDestination);
    const float distance = glm::distance(transform().position(), destination);
    if (canStop && distance == 0) {
        transform().setPosition(destination);
        moveSpeed = 0;
        charState = CharState::Idle;
        isExactLerping = false;
        exactDestination.reset();
        return;
    }
    isExactLerping = canStop && (distance < stoppingDistance / 4 || distance > lastDist);
    if (isExactLerping)
        transform().setPosition(exactPositionLerp.Update(transform().position(), destination, rate));
    if (distance < lastDist) {
        const bool isNearby = distance < stoppingDistance;
        if (isNearby) isRunning = isWalking = false;
        ApproachSpeed(targetSpeed * (isNearby ? distance / stoppingDistance : 1), rate);
    }
    if (canStop) SetMoveDirection(destination - transform().position(), false);
    lastDist = distance;
}

// ---- Moving on

Vector3 Char::Velocity() const {
    const RootMotionType rootMotion = GetRootMotionType();
    if (Engine::isNear(moveSpeed, 0) || isExactLerping || activeCharacterAnimation2DShot ||
        rootMotion == RootMotionType::ThreeD)
        return Vector3(0);
    Vector3 velocity =
        moveDirection * (moveSpeed * walkSpeedScale * sortingMapScale * (isReversing ? reverseSpeedFactor : 1));
    if (SceneSettings::IsTopDown()) {
    } else if (SceneSettings::IsEngine2D()) {
        velocity.z = 0;
        velocity *= VerticalReduction(velocity);
    } else {
        velocity *= nonFacingFactor * (doWallReduction && !wallReductionOnlyParameter ? wallReductionFactor : 1);
    }
    if (const PlayerInput* input = KickStarter::playerInput()) velocity *= input->GetDragMovementSlowDown();
    if (rootMotion == RootMotionType::TwoD) {
        const std::string suffix = GetSpriteDirectionSuffix();
        if (suffix == "L" || suffix == "R") velocity.x = 0;
        if (suffix == "U" || suffix == "D") velocity.y = 0;
    }
    return velocity;
}

RootMotionType Char::GetRootMotionType() const {
    const Engine::Animator* own = GetAnimator();
    if (!own || !own->rootMotion) return RootMotionType::None;
    return animEngine && !animEngine->isSpriteBased ? RootMotionType::ThreeD : RootMotionType::TwoD;
}

/// Ways to the back look shorter than ways to the side.
float Char::VerticalReduction(Vector3 direction) {
    const float length = glm::length(direction);
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (length <= 0 || !scene) return 1;
    return Engine::lerp(1, scene->GetVerticalReductionFactor(), std::abs(direction.y) / length);
}

Vector3 Char::Step(Vector3 way) const {
    const bool hasNode = activePath && targetNode >= 0 && targetNode < int(activePath->nodes.size());
    if (!hasNode && !(arrival && charState == CharState::Decelerate)) return way;
    const Vector3 there = hasNode ? activePath->nodes[targetNode] : *arrival;
    const Vector3 rest = (leadsUp(activePath) ? there : GetSmartPosition(there)) - transform().position();
    return glm::dot(way, way) < glm::dot(rest, rest) ? way : rest;
}

void Char::Move() {
    Turn(false);
    if (!IsMovedByBody() || !IsMovedBySpaceBody()) DoTurn();
    if (!animEngine || motionControl != MotionControl::Automatic || IsMovedByBody()) return;
    const float seconds = antiGlideMode ? Engine::Time::physicsStep : Engine::Time::delta();
    if (seconds <= 0 || activeCharacterAnimation2DShot) return;
    if (antiGlideMode) {
        const auto* picture = SpriteTransform()->object().getBelow<Engine::SpriteRenderer>();
        if (!picture || std::exchange(shownSprite, picture->sprite.get()) == picture->sprite.get()) return;
    }
    Vector3 way = Velocity() * seconds;
    if (retroPathfinding && IsMovingAlongPath() && charState == CharState::Move) {
        const Vector3 there = GetTargetPosition();
        const Vector3 rest = (leadsUp(activePath) ? there : GetSmartPosition(there)) - transform().position();
        const float length = glm::length(rest);
        if (length > 0) {
            way = rest / length * ((isRunning ? runSpeedScale : walkSpeedScale) * sortingMapScale * seconds);
            if (SceneSettings::IsEngine2D()) way *= VerticalReduction(way);
        }
    }
    Go(Step(way), seconds);
    const MainCamera* camera = antiGlideMode ? KickStarter::mainCamera() : nullptr;
    if (camera && camera->attachedCamera) camera->attachedCamera->_Update();
}

}
