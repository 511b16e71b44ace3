/*
 * Moves and turns characters from action lists. Run is called first with isRunning unset, starts
 * the movement and returns Again() if the list is to wait; later calls only look whether the
 * character is done, gone or switched off, and then return Done(). GoesOn describes the same
 * movement as a character, a test and a way to finish it at once. Positions and directions pass
 * through the scene settings, since some scenes work in screen space. Characters and targets can
 * vanish between calls, so the waiting branches check them again before use.
 */
#include "vekworks/actions/MovementActions.h"

#include "engine/core/Random.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Time.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

/// No list waits for somebody who is switched off.
bool canMove(const Char* character) {
    return character && character->isActive();
}

// The world-space result isn't normalised: from (1, 0, 2) to (4, 0, 2) it is (3, 0, 0). Use it as
// a direction only.
Vector3 directionTo(Vector3 from, Vector3 to) {
    return SceneSettings::ActInScreenSpace() ? AdvGame::GetScreenDirection(from, to) : to - from;
}

// Markers and characters have their own idea of forward, so they are asked first. The plain
// transform is the fallback for other objects.
Vector3 forwardOf(const Engine::SceneObject& object) {
    if (const auto* marker = object.get<Marker>()) return marker->ForwardDirection();
    if (const auto* character = object.get<Char>()) return character->TransformForward();
    return object.transform().forward();
}

// Pairs the test for a walk with the call that completes it. turnOf does the same for a turn on
// the spot.
Ongoing walkOf(Char* character) {
    return {character, &Char::IsArriving, &Char::Arrive};
}

Ongoing turnOf(Char* character) {
    return {character, [](const Char& turning) { return turning.IsStillTurning(); },
            [](Char& turning) { turning.Turn(true); }};
}

/// For a list that doesn't wait for the walk.
Engine::Routine faceOnArrival(Engine::Ref<Char> character, int walk, Vector3 direction) {
    while (character && character->Walk() == walk && character->GetPath()) co_await Engine::nextFrame();
    // The walk number ties this to one walk. If the character starts another, the loop ends and
    // HasWalked decides whether the old walk was completed, so a cancelled walk doesn't turn the
    // character. The reference is tested again because the character may vanish between frames.
    if (character && character->HasWalked(walk)) character->SetLookDirection(direction, false);
}

// A character that is still following somebody would have two sources of movement. Null and
// characters that aren't NPCs are passed over, as is an NPC who is the active player.
void stopFollowing(Char* character) {
    if (auto* npc = dynamic_cast<NPC*>(character); npc && !npc->IsActivePlayer()) npc->StopFollowing();
}

}

// ---- ActionCharPathFind

Vector3 ActionCharPathFind::Target() const {
    // Needs both the character and the marker. The screen-space conversion comes before the depth
    // is replaced, so the character's own z wins in 2D: a marker at z 5 and a character at z 2
    // give a target at z 2.
    Vector3 target = runtimeMarker->Position();
    if (SceneSettings::ActInScreenSpace()) target = AdvGame::GetScreenNavMesh(target);
    if (SceneSettings::IsEngine2D())
        target.z = runtimeChar->transform().position().z;  // characters don't change their depth
    return target;
}

// Without pathfinding the route is the single target point, a straight line.
std::vector<Vector3> ActionCharPathFind::Route() const {
    return pathFind ? NavigationManager::WayFor(*runtimeChar, Target()) : std::vector{Target()};
}

float ActionCharPathFind::Run() {
    if (isRunning) return Continue();
    if (!runtimeChar || !runtimeMarker) return 0;
    auto* path = runtimeChar->get<Paths>();
    if (!path) {
        LogWarning("Cannot move a character with no Paths component", runtimeChar);
        return 0;
    }
    stopFollowing(runtimeChar);
    // ForwardOnly gives the path an end, which the waiting in Continue relies on.
    path->pathType = Vek_PathType::ForwardOnly;
    path->affectY = true;
    path->pathSpeed = speed;
    // Cleared on each start, since the same action can run again and GoesOn would otherwise report
    // a turn while the character walks.
    isFacingAfter = false;
    currentTimer = maxTime;
    const float distance = glm::distance(runtimeChar->transform().position(), Target());
    // A character nearer than the threshold doesn't walk at all and at most turns, which is
    // handled below.
    if (distance >= KickStarter::settingsManager().GetDestinationThreshold(0.1f)) {
        runtimeChar->MoveAlongPoints(Route(), speed == PathSpeed::Run, pathFind);
        if (willWait) return Again();
        // Without waiting, Continue won't be called, so a routine of its own does the turning
        // later. Walk() is read after MoveAlongPoints so that it belongs to the walk just started,
        // and the direction is fixed now, even if the marker turns meanwhile.
        if (faceAfter)
            Engine::Tasks::start(
                faceOnArrival(runtimeChar, runtimeChar->Walk(), runtimeMarker->ForwardDirection()));
        return 0;
    }
    if (runtimeChar->GetPath()) runtimeChar->EndPath();  // it may only pass or pause there
    if (faceAfter) FaceAfter();
    // Already at the target, so the turn is the only thing left to wait for.
    return willWait && faceAfter && runtimeChar->IsStillTurning() ? Again() : 0;
}

// Runs in two phases: first until the path is gone, then, with faceAfter, until the turn is over.
// A character who is switched off or a marker that has vanished ends both.
float ActionCharPathFind::Continue() {
    if (!canMove(runtimeChar) || !runtimeMarker) return Done();
    if (runtimeChar->GetPath()) {
        // The timer only runs down with doTimeLimit, and only while the character has a path. With
        // a maxTime of 2 and frames of 0.5 it goes 1.5, 1, 0.5, 0, and the fourth call reaches the
        // limit.
        if (!doTimeLimit || (currentTimer -= Engine::Time::delta()) > 0) return Again();
        if (onReachTimeLimit == OnReachTimeLimit::TeleportToDestination)
            Skip();
        else
            runtimeChar->EndPath();
        // Reaching the limit ends the action here, so after EndPath there is no turn towards the
        // marker's direction.
        return Done();
    }
    if (!faceAfter) return Done();
    // The first call after arrival starts the turn and always waits once more. The flag keeps
    // later calls from starting it again.
    if (!isFacingAfter) {
        FaceAfter();
        return Again();
    }
    return runtimeChar->IsStillTurning() ? Again() : Done();
}

void ActionCharPathFind::FaceAfter() {
    // Also switches GoesOn from the walk to the turn.
    isFacingAfter = true;
    runtimeChar->SetLookDirection(runtimeMarker->ForwardDirection(), false);
}

Ongoing ActionCharPathFind::GoesOn() const {
    return isFacingAfter ? turnOf(runtimeChar) : walkOf(runtimeChar);
}

// ---- ActionCharMove

std::shared_ptr<ActionCharMove> ActionCharMove::CreateNew_ResumeLastPath(Char* characterToMove) {
    auto made = std::make_shared<ActionCharMove>();
    made->movePathMethod = MovePathMethod::ResumeLastSetPath;
    made->charToMove = characterToMove;
    return made;
}

std::shared_ptr<ActionCharMove> ActionCharMove::CreateNew_StopMoving(Char* characterToStop, bool stopInstantly) {
    auto made = std::make_shared<ActionCharMove>();
    made->movePathMethod = MovePathMethod::StopMoving;
    made->charToMove = characterToStop;
    made->stopInstantly = stopInstantly;
    return made;
}

// Returns a node index, or -1 if the path isn't to start at random. Run draws it once and gives it
// to both Prepare and SetPath, because a second draw could teleport the character to one node and
// start the path at another.
int ActionCharMove::RandomStart() const {
    const int count = int(runtimeMovePath->nodes.size());
    return runtimeMovePath->pathType == Vek_PathType::IsRandom && startRandom && count > 1
               ? Engine::Random::range(0, count)
               : -1;
}

void ActionCharMove::FaceAlong(int from, int to) {
    // Turns instantly, as it follows a teleport. Both indices must exist in nodes.
    const auto& nodes = runtimeMovePath->nodes;
    runtimeChar->SetLookDirection(directionTo(nodes[size_t(from)], nodes[size_t(to)]), true);
}

void ActionCharMove::Prepare(int randomStart) {
    // An empty path is left out, as nodes.back() below would be undefined for it.
    if (!doTeleport || runtimeMovePath->nodes.empty()) return;
    const auto& nodes = runtimeMovePath->nodes;
    const int last = int(nodes.size()) - 1;
    if (randomStart >= 0) {
        runtimeChar->Teleport(nodes[size_t(randomStart)]);
    } else if (runtimeMovePath->pathType == Vek_PathType::ReverseOnly) {
        runtimeChar->Teleport(nodes.back());
        // With three nodes last is 2, so the character at the end faces from node 2 to node 1, the
        // way it is about to walk.
        if (last >= 2) FaceAlong(last, last - 1);  // on purpose not if there are only two nodes
    } else {
        // Starts at the position of the path object itself, while the direction comes from the
        // first two nodes.
        runtimeChar->Teleport(runtimeMovePath->transform().position());
        if (last >= 1) FaceAlong(0, 1);
    }
}

void ActionCharMove::SetPath(int randomStart) {
    // -1 leaves the starting point to the character's own SetPath.
    if (randomStart >= 0)
        runtimeChar->SetPath(runtimeMovePath, randomStart, 0);
    else
        runtimeChar->SetPath(runtimeMovePath);
}

float ActionCharMove::Run() {
    // Tested ahead of isRunning, so it holds for later calls too.
    if (runtimeMovePath && runtimeMovePath->get<Char>()) {
        LogWarning("Can't follow a Path attached to a Character!", runtimeMovePath);
        return 0;
    }
    // Waits only while the character is still on this very path. Being given another path ends the
    // wait just as arriving does.
    if (isRunning)
        return canMove(runtimeChar) && runtimeMovePath && runtimeChar->GetPath() == runtimeMovePath ? Again()
                                                                                                    : Done();
    if (!runtimeChar) return 0;
    stopFollowing(runtimeChar);
    switch (movePathMethod) {
        case MovePathMethod::MoveOnNewPath: {
            if (!runtimeMovePath) return 0;
            const int start = RandomStart();
            Prepare(start);
            // Only these two types come to an end. Waiting for any other would hold the list
            // forever, so willWait is cleared on the action, and the return below then gives 0.
            const bool ends = runtimeMovePath->pathType == Vek_PathType::ForwardOnly ||
                              runtimeMovePath->pathType == Vek_PathType::ReverseOnly;
            if (willWait && !ends) {
                willWait = false;
                LogWarning(  // on purpose the usual text, although it means paths that never end
                    "Cannot pause while character moves along a linear path, as this will create an indefinite "
                    "cutscene.");
            }
            SetPath(start);
            return willWait ? Again() : 0;
        }
        case MovePathMethod::StopMoving:
            runtimeChar->EndPath();
            // The active player may be on the way to a hotspot, and that interaction has to be
            // called off along with the path.
            if (PlayerInteraction* interaction = KickStarter::playerInteraction();
                interaction && runtimeChar->IsActivePlayer())
                interaction->StopMovingToHotspot();
            if (stopInstantly) runtimeChar->Halt();
            return 0;
        case MovePathMethod::ResumeLastSetPath:
            runtimeChar->ResumeLastPath();
            return 0;
    }
    return 0;
}

Ongoing ActionCharMove::GoesOn() const {
    return walkOf(runtimeChar);
}

// ---- ActionCharFace

std::shared_ptr<ActionCharFace> ActionCharFace::CreateNew_HeadTurn(Char* characterToTurn,
                                                                   Engine::SceneObject* objectToFace,
                                                                   bool faceHeadIfCharacter, bool isInstant,
                                                                   bool waitUntilFinish) {
    // The false stands for copyRotation, which has no meaning for a head turn.
    auto made = CreateNew_BodyFace(characterToTurn, objectToFace, false, isInstant, waitUntilFinish);
    made->faceType = CharFaceType::Head;
    made->lookAtHead = faceHeadIfCharacter;
    return made;
}

std::shared_ptr<ActionCharFace> ActionCharFace::CreateNew_HeadStop(Char* characterToTurn, bool isInstant) {
    // No object is needed: Run accepts a null one for the head when stopLooking is set.
    auto made = CreateNew_HeadTurn(characterToTurn, nullptr, false, isInstant);
    made->stopLooking = true;
    return made;
}

void ActionCharFace::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // With facePlayer, the player replaces whatever object the base class assigned. If no player
    // is found the object becomes null and Run finishes without turning.
    if (!facePlayer) return;
    const Player* player = AssignPlayer(facePlayerID, parameters, faceObjectParameterID);
    runtimeFaceObject = player ? &player->object() : nullptr;
}

// Returns the player only if looking up and down is wanted, the game is in first person and the
// character really is a Player; otherwise null, which callers use as a plain no.
Player* ActionCharFace::PlayerWhoTilts() const {
    return lookUpDown && KickStarter::settingsManager().IsInFirstPerson()
               ? dynamic_cast<Player*>(runtimeCharToMove.get())
               : nullptr;
}

void ActionCharFace::Turn(bool instantly) {
    // A gradual turn takes the character off its path first. An instant one leaves the path alone.
    if (!instantly && runtimeCharToMove->IsMovingAlongPath()) runtimeCharToMove->EndPath();
    const Engine::Transform& object = runtimeFaceObject->transform();
    if (Player* player = PlayerWhoTilts()) {
        const auto* other = runtimeFaceObject->get<Char>();
        // Looks at the neck bone of a character that has one, otherwise at the object's own
        // position.
        player->SetTilt((other && other->neckBone ? *other->neckBone : object).position(), instantly);
    }
    // With copyRotation the character takes on the object's own direction instead of looking at
    // it.
    const Vector3 way = copyRotation ? forwardOf(*runtimeFaceObject)
                                     : directionTo(runtimeCharToMove->transform().position(), object.position());
    runtimeCharToMove->SetLookDirection(way, instantly);
}

void ActionCharFace::TurnHead(bool instantly) {
    // Must come first, since runtimeFaceObject may be null when the head is only released.
    if (stopLooking) return runtimeCharToMove->ClearHeadTurnTarget(instantly, HeadFacing::Manual);
    // Stays the target if lookAtHead is off, the object isn't a character or its neck bone isn't
    // set.
    Engine::Transform* target = &runtimeFaceObject->transform();
    if (const auto* other = runtimeFaceObject->get<Char>(); other && lookAtHead) {
        if (other->neckBone)
            target = other->neckBone;
        else
            Log("Cannot look at " + runtimeFaceObject->name() +
                    "'s head as their 'Neck bone' has not been defined.",
                runtimeFaceObject);
    }
    runtimeCharToMove->SetHeadTurnTarget(target, Vector3(0), instantly);
}

float ActionCharFace::Run() {
    const bool isHead = faceType == CharFaceType::Head;
    if (!runtimeCharToMove || (!runtimeFaceObject && !(isHead && stopLooking))) return Done();
    if (isRunning) {
        // Head and body are tracked separately, so each kind of turn is waited for with its own
        // test.
        const bool isBusy = isHead ? runtimeCharToMove->IsMovingHead() : runtimeCharToMove->IsStillTurning();
        if (isBusy && canMove(runtimeCharToMove)) return Again();
        PlayerInput* input = KickStarter::playerInput();
        // Only after a waited body turn that also tilted the view; the free-aim input is cleared
        // once that turn has ended.
        if (!isHead && input && PlayerWhoTilts()) input->ClearFreeAimInput();
        return Done();
    }
    if (isHead)
        TurnHead(isInstant);
    else
        Turn(isInstant);
    // An instant turn is complete by now, so willWait has no effect on it.
    return willWait && !isInstant ? Again() : 0;
}

Ongoing ActionCharFace::GoesOn() const {
    // Head movement has its own test and its own way to finish, so it can't use turnOf.
    if (faceType == CharFaceType::Body) return turnOf(runtimeCharToMove);
    return {runtimeCharToMove.get(), &Char::IsMovingHead, &Char::SnapHeadMovement};
}

// ---- ActionCharFaceDirection

void ActionCharFaceDirection::Turn(bool instantly) {
    // As when facing an object, only a gradual turn ends the current path.
    if (!instantly && runtimeCharToMove->IsMovingAlongPath()) runtimeCharToMove->EndPath();
    // The character is passed on only if the direction is relative to it; null tells
    // GetCharLookVector that it isn't.
    const Char* character = relativeTo == RelativeTo::Character ? runtimeCharToMove.get() : nullptr;
    runtimeCharToMove->SetLookDirection(AdvGame::GetCharLookVector(direction, character), instantly);
}

float ActionCharFaceDirection::Run() {
    if (!runtimeCharToMove) return Done();
    // Someone switched off would never finish turning, so the wait ends for them as well.
    if (isRunning) return canMove(runtimeCharToMove) && runtimeCharToMove->IsStillTurning() ? Again() : Done();
    Turn(isInstant);
    return willWait && !isInstant ? Again() : 0;
}

Ongoing ActionCharFaceDirection::GoesOn() const {
    return turnOf(runtimeCharToMove);
}

}
