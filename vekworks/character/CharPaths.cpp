/*
 * Walks a character along paths, from node to node. MoveToPoint and MoveAlongPoints build its own
 * path, and the SetPath overloads lead to the one that enters a path and announces it. UpdatePath
 * then steers to the target node, ReachNode deals with what happens there, and SetNextNodes takes
 * the next node or ends the path. Event listeners can stop or redirect the character in between,
 * so several steps compare activePath or the walk number after such a call before they go on.
 * lastWalked receives the number of a walk that got to its end.
 */
#include "engine/frame/Time.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

// ---- Paths

void Char::MoveToPoint(Vector3 point, bool run, bool usePathfinding) {
    MoveAlongPoints(usePathfinding ? NavigationManager::WayFor(*this, point) : std::vector{point}, run,
                    usePathfinding);
}

void Char::MoveAlongPoints(const std::vector<Vector3>& points, bool run, bool allowUpdating) {
    if (points.empty()) return;
    if (!ownPath) {
        VekDebug::LogWarning(object().name() + " cannot pathfind without a Paths component", this);
        return;
    }
    ownPath->BuildNavPath(points);
    if (ownPath->nodes.size() < 2 && activePath) return EndPath();  // it has already arrived
    SetPath(ownPath, run ? PathSpeed::Run : PathSpeed::Walk);
    // UpdatePath counts this down only while it is above zero, so a frequency of 0 and the -1 both
    // mean that the way is not found again.
    pathfindUpdateTime =
        allowUpdating ? std::max(KickStarter::settingsManager().pathfindUpdateFrequency, 0.0f) : -1;
}

void Char::RecalculateActivePathfind() {
    if (!IsPathfinding() || pause.IsOn() || ownPath->nodes.empty()) return;
    // A recalculated path counts as the same walk. If present is 7 and the new path makes it 8, it
    // goes back to 7, so code that compares walk numbers sees no change. A number that has moved
    // further is left alone. The destination is passed by value, because MoveAlongPoints rebuilds
    // the nodes it comes from.
    const int present = walk;
    MoveToPoint(ownPath->nodes.back(), isRunning, true);
    if (!activePath)
        lastWalked = present;  // the path is already finished
    else if (IsPathfinding() && walk == present + 1)
        walk = present;
}

void Char::SetPath(Paths* path) {
    if (!path) return;
    const bool isReverse = path->pathType == Vek_PathType::ReverseOnly;
    const int last = std::max(int(path->nodes.size()) - 1, 0);  // its own path begins where it stands
    // With four nodes, a reverse-only path starts at node 3, its own path at node 1 and another
    // path at node 0. The limit to last keeps a single-node path at node 0.
    SetPath(path, path->pathSpeed, isReverse ? last : std::min(path == ownPath ? 1 : 0, last), 0);
}

void Char::SetPath(Paths* path, PathSpeed speed) {
    const bool hasNodes = path && !path->nodes.empty();
    if (hasNodes && path->nodes.size() == 1) {
        const Vector3 way = path->nodes[0] - transform().position();
        // The limit is squared, like the dot product: a lone node within 0.00001 units needs no
        // walk, and a path that is already active goes on.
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
    if (!path || path->nodes.empty()) return EndPath();
    // Enter comes first, because CanTurnBeforeMoving looks at the active path and its target node.
    // The event comes last, so that listeners find the speed and state already set.
    Enter(path, newTargetNode, newPrevNode);
    stop = {};
    if (CanTurnBeforeMoving()) TurnBeforeWalking();
    isRunning = speed == PathSpeed::Run;
    isWalking = !isRunning;
    if (charState == CharState::Custom) charState = CharState::Idle;
    EventManager::Call_OnCharacterSetPath(this, path);
}

void Char::ResumeLastPath() {
    if (Paths* path = PathToResume()) SetPath(path, GetLastTargetNode(), GetLastPrevNode());
}

void Char::EndPath(Paths* optionalPath, bool stopTurningToo) {
    if (optionalPath && activePath != optionalPath) return;
    if (stopTurningToo) StopTurning();
    const int ended = walk;
    // Sent while activePath is still set, so that listeners can see which path is ending.
    if (activePath) EventManager::Call_OnCharacterEndPath(this, activePath);
    if (walk != ended) return;  // a listener has sent it on
    if (IsPathfinding()) ownPath->nodes.clear();
    Leave(RestOfPath());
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

// Goes through the remaining nodes at once and puts the character at the last. IsArriving() must
// be true: activePath is dereferenced, and the loop needs a path that ends. From (0, 0, 0) over
// (5, 0, 0) and (5, 0, 3) it arrives at (5, 0, 3), facing along (0, 0, 3).
void Char::Arrive() {
    const Paths& path = *activePath;
    Vector3 place = transform().position(), look = lookDirection;
    float least = ArrivalThreshold();  // ignores a node that it has just passed
    while (HasTargetNode()) {
        const Vector3 node = path.nodes[size_t(targetNode)], way = node - place;
        if (glm::length(AsLook(way)) > std::exchange(least, 1e-3f)) look = way;
        place = node;
        prevNode = std::exchange(targetNode, path.GetNextNode(targetNode, prevNode, false, lockedPathType));
    }
    // In a 2D scene it keeps its depth. In 3D it keeps its height if nothing can put it on the ground.
    if (SceneSettings::IsEngine2D() || (!path.affectY && !body.IsInSpace())) place = GetSmartPosition(place);
    lastWalked = walk;
    // EndPath may leave it decelerating, which Halt ends. Halt also resets the look direction to
    // the present facing, so the final one can only be set after it.
    EndPath();
    Halt();
    if (look != Vector3(0)) SetLookDirection(look, true);
    Teleport(place);
}

void Char::Halt(bool haltTurning) {
    Leave(RestOfPath());
    Stand();
    if (haltTurning) StopTurning();
    stop = {};
    EndWalk();
}

void Char::EndWalk() {
    // Other states, such as Custom, stay as they are.
    if (charState == CharState::Move || charState == CharState::Decelerate) charState = CharState::Idle;
}

void Char::StartDecelerating() {
    if (!retroPathfinding) {
        charState = CharState::Decelerate;
        return;
    }
    moveSpeed = 0;
    EndWalk();
}

Vector3 Char::GetTargetPosition(bool wantFinalDestination) const {
    if (wantFinalDestination && activePath && !activePath->nodes.empty()) return activePath->Destination();
    return HasTargetNode() ? activePath->nodes[targetNode] : transform().position();
}

void Char::Teleport(Vector3 position, bool recalculateActivePathFind) {
    transform().setPosition(position);
    // Moved along with the character, so that the jump doesn't show up as a change of height.
    prevHeight = position.y;
    body.Rest();
    stop = {};
    if (recalculateActivePathFind) RecalculateActivePathfind();
    object().send("OnTeleport");
    EventManager::Call_OnCharacterTeleport(this, position, GetTargetRotation());
}

// ---- From node to node

void Char::UpdatePath() {
    if (activePath.isLost()) EndPath();  // it would go straight on for ever
    if (!activePath || activePath->nodes.empty()) return;
    if (pause.IsOn()) {
        if (pause.Update()) SetNextNodes(true);
        return;
    }
    if (!HasTargetNode()) {
        VekDebug::LogWarning("Invalid node target - cannot update pathfinding on " + object().name(), this);
        return;
    }
    if (pathfindUpdateTime > 0) {
        // With 0.5 seconds left and frames of 0.2, the third frame reaches -0.1 and finds the way
        // again. MoveAlongPoints then sets the time for the next round.
        pathfindUpdateTime -= Engine::Time::delta();
        if (pathfindUpdateTime <= 0) {
            pathfindUpdateTime = 0;
            RecalculateActivePathfind();
            if (!activePath) return;
        }
    }

    isReversing = false;  // direct control may have left it walking backwards
    const bool is2D = SceneSettings::IsEngine2D();
    Vector3 way = activePath->nodes[targetNode] - transform().position();
    SetLookDirection(way, false);
    if (is2D) way.z = 0;
    if (is2D || activePath->affectY) {
        SetMoveDirection(way, false);
    } else {
        // Height doesn't count here: a node 3 units away and 4 units higher is at distance 3, but
        // at 5 if the path affects Y.
        way.y = 0;
        SetMoveDirectionAsForward();
    }

    const float distance = glm::length(way);
    // Clearing isRunning also matters to the next line, where ArrivalThreshold then returns the
    // plain threshold without the runner's extra.
    if (distance > 0 && distance < runDistanceThreshold && WillStopAtNextNode()) isRunning = isWalking = false;
    if (distance < ArrivalThreshold()) ReachNode();
}

float Char::ArrivalThreshold() const {
    if (retroPathfinding) return 0.01f;
    const float threshold = KickStarter::settingsManager().GetDestinationThreshold(0.1f);
    if (!isRunning || motionControl != MotionControl::Automatic) return threshold;
    // A runner arrives earlier, the more so the more slowly it can stop.
    const float ratio = RunFactor();
    // With a threshold of 0.1 and a run factor of 2, a deceleration of 10 gives 0.1 * (2 - 0.5) =
    // 0.15. From 20 upwards the factor is 1, the same as for a walker.
    return threshold * (ratio + (1 - ratio) / 20 * std::clamp(DecelerationRate(), 1.0f, 20.0f));
}

void Char::ReachNode() {
    Paths* path = activePath;
    const int node = targetNode, present = walk;
    // Checked after each call that can run other code. If the character has been sent elsewhere or
    // paused meanwhile, this node must not pause it or move it on.
    const auto isStillThere = [&] { return activePath && walk == present && targetNode == node && !pause.IsOn(); };
    EventManager::Call_OnCharacterReachNode(this, path, node);
    if (!isStillThere()) return;
    // There may be fewer commands than nodes; the nodes beyond them have just the pause time.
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

/// -1 if the path ends at the next one.
int Char::NodeAfterNext() const {
    return activePath->GetNextNode(targetNode, prevNode, IsLockedToPathNow(), lockedPathType);
}

/// What happens at a node doesn't happen again once it has begun, so after that the path goes on with the next one.
Route::Nodes Char::RestOfPath() const {
    // On a forward path with target 2 and previous node 1, a pause that has begun gives {3, 2},
    // otherwise it is {2, 1}. At the last node the target becomes -1.
    const bool hasBegun = HasTargetNode() && !IsPathfinding() && pause.IsOn() && !pause.HasToRun();
    return hasBegun ? Nodes{NodeAfterNext(), targetNode} : Nodes{targetNode, prevNode};
}

void Char::SetNextNodes(bool justResumed) {
    pause.End();
    // Read before the step, because without a target node GetTargetPosition returns the
    // character's own position.
    const Vector3 reached = GetTargetPosition();
    // NodeAfterNext() is worked out while both members still hold their old values. Going from 1
    // to 2 on a path to 3 gives previous node 2 and target 3.
    const auto takeNext = [&] { prevNode = std::exchange(targetNode, NodeAfterNext()); };
    takeNext();
    const Paths* path = activePath;
    if (targetNode == 0 && path->pathType == Vek_PathType::Loop && path->teleportToStart &&
        path->nodes.size() > 1) {
        // It faces the second node at once after the jump, so there is no need to turn before
        // walking.
        justResumed = false;
        Teleport(path->transform().position());
        if (activePath == path) SetLookDirection(path->nodes[1] - path->nodes[0], true);
        if (activePath != path) return;  // an event listener has stopped or redirected the character
        takeNext();
    }
    if (targetNode < 0) {
        lastWalked = walk;
        EndPath();
        // Set after EndPath, because Halt clears it, and only if no listener has started another
        // path.
        if (!activePath) stop = {reached};
    } else if (justResumed && turnBeforeWalking) {
        TurnBeforeWalking(targetNode);
    }
}

void Char::PausePath(float pauseTime) {
    StopAtNode(pauseTime);
}

void Char::PausePath(float pauseTime, Cutscene* cutscene) {
    // The list starts when the pause calls this function, not while the pause is being set up.
    StopAtNode(pauseTime, [list = Engine::Ref<Cutscene>(cutscene)]() -> ActionList* {
        if (list) list->Interact();
        return list;
    });
}

void Char::PausePath(float pauseTime, ActionListAsset* actionListAsset) {
    StopAtNode(pauseTime, [list = Engine::Ref<ActionListAsset>(actionListAsset)] {
        return AdvGame::RunActionListAsset(list);
    });
}

void Char::StopAtNode(float seconds, NodePause::List list) {
    if (retroPathfinding)
        StartDecelerating();
    else
        charState = CharState::Decelerate;
    pause.Start(seconds, std::move(list));
}

}
