/*
 * Adds to an NPC what it needs to be steered by the user, and lets it go back to being an NPC when
 * another player becomes active. In each frame, the active player handles its camera, jump,
 * hotspot detector and path, while an inactive one runs as an NPC; both end in Char's frame.
 * Direct control can be locked to a path: SetLockedPath remembers the path's type, which then
 * serves as the current direction until ForgetLockedPath puts it back. Spawning, removal,
 * inventory and the tilt of a first-person camera are handled here too.
 */
#include "vekworks/character/Player.h"

#include "engine/bodies/CharacterBody.h"
#include "engine/bodies/RigidBody.h"
#include "engine/frame/Time.h"
#include "engine/picture/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/shapes/TouchShape.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/InvCollection.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/speech/Dialog.h"

namespace Vek {

using Engine::Vector3;

// ---- Identity

void Player::setID(int newID) {
    ID = newID;
    if (IsLocalPlayer() && SettingsManager::CanSwitchPlayers())
        VekDebug::LogWarning(
            "The use of 'in-scene' local Players is not recommended when Player-switching is enabled - consider "
            "using the 'Player: Switch' Action to change Player instead.",
            this);
    KickStarter::saveSystem().AssignPlayerData(this);
}

// With player switching, only the active player's items are in the runtime inventory, and those of
// the others come from the save system by ID.
std::shared_ptr<InvCollection> Player::Inventory() const {
    if (SettingsManager::CanSwitchPlayers() && !IsActivePlayer())
        return KickStarter::saveSystem().GetItemsFromPlayer(ID);
    return KickStarter::runtimeInventory().PlayerInvCollection()->shared_from_this();
}

Player* Player::SpawnFromPrefab(int spawnID) {
    Engine::SceneObject& made = Engine::SceneObject::copy(object());
    made.setName(object().name());
    Player* player = made.get<Player>();
    player->setID(spawnID);
    VekDebug::Log("Spawned instance of Player '" + player->GetName(0) +
                      (spawnID >= 0 ? "' into scene " + made.scene().name() + "." : "'."),
                  player);
    // Comes after setID, so that listeners meet a player who already has an ID.
    EventManager::Call_OnPlayerSpawn(player);
    return player;
}

// Listeners hear of it first, while the player is still whole. Then renderers go off and shapes
// become triggers, so that the player neither shows nor blocks anybody until the deletion.
void Player::RemoveFromScene() {
    EventManager::Call_OnPlayerRemove(this);
    if (Dialog* dialog = KickStarter::dialog()) dialog->EndSpeechByCharacter(this);
    // Who is elsewhere in a loaded game, or stays behind in another scene, still has them there.
    if (KickStarter::saveSystem().loadingGame() == LoadingGame::No) ReleaseHeldObjects();
    for (auto* renderer : object().getAllBelow<Engine::Renderer>(true)) renderer->setEnabled(false);
    for (auto* shape : object().getAllBelow<Engine::TouchShape>(true)) shape->trigger = true;
    for (auto* collider : object().getAllBelow<Engine::Collider3D>(true)) collider->trigger = true;
    if (KickStarter::hasSceneChanger())
        KickStarter::sceneChanger().ScheduleForDeletion(&object());
    else
        Engine::destroy(&object());
    object().setActive(false);  // whoever looks for this player from now on doesn't find them here
}

void Player::SetVisible(bool on) {
    LimitVisibility::Show(object(), true, on);
}

void Player::onCreated() {
    firstPersonCamera = object().getBelow<FirstPersonCamera>(true);
    if (firstPersonCamera)
        firstPersonCameraTransform = &firstPersonCamera->transform();
    else if (KickStarter::settingsManager().movementMethod == MovementMethod::FirstPerson)
        VekDebug::LogWarning(
            "Could not find a FirstPersonCamera script on the Player - one is necessary for first-person movement.",
            this);
    NPC::onCreated();

    // The root object doesn't turn, so a detector there would always face the same way.
    if (!hotspotDetector || !SceneSettings::IsEngine2D() || turn2DCharactersIn3DSpace) return;
    const Engine::SceneObject& detector = hotspotDetector->object();
    const bool isOnRoot = &detector == &object();
    if (isOnRoot || (detector.parent() == &object() && &detector.transform() != spriteChild))
        VekDebug::LogWarning(
            "The Player '" + object().name() + "' has a Hotspot Detector assigned, but it is " +
                (isOnRoot ? "on the root." : "a direct child of a 2D root.") +
                "  Either parent it to the 'sprite child' instead, or check 'Turn root object in 3D "
                "space?' in the Player Inspector.",
            this);
}

void Player::onEnabled() {
    NPC::onEnabled();
    hear(EventManager::OnSetPlayer, &Player::OnSetPlayer);
    hear(EventManager::OnInitialiseScene, &Player::OnEnterScene);
}

/// Resets changes that the previous scene made to the character's appearance. Not in its first scene, where it
/// looks as authored.
void Player::OnEnterScene() {
    if (std::exchange(hasScene, true)) OnInitialiseScene();
}

// Each player hears this and checks for itself whether it is the active one, so the parameter
// isn't needed.
void Player::OnSetPlayer(Player* /*player*/) {
    if (!IsActivePlayer()) {  // nobody steers it any more
        isSteered = false;
        // Without a path there is no destination that would end the movement, so it has to slow
        // down now.
        if (!activePath && charState == CharState::Move) StartDecelerating();
    }
    if (autoSyncHotspotState) TurnHotspot(!IsActivePlayer());
}

// ---- The frame

void Player::_Update() {
    if (IsActivePlayer())
        UpdateActivePlayer();
    else
        UpdateNPC();
    // Just after a jump has begun, the feet can still be on the ground. Without the check for a
    // coming leap, it would count as landed at once.
    if (isJumping && !body.IsAboutToLeap() && IsGrounded()) isJumping = false;
    Char::_Update();
}

void Player::UpdateActivePlayer() {
    if (firstPersonCamera) firstPersonCamera->_UpdateFPCamera();
    const StateHandler& state = KickStarter::stateHandler();
    const PlayerInput* input = KickStarter::playerInput();
    if (body.IsInSpace() && motionControl == MotionControl::Automatic && !jumpingLocked && state.IsInGameplay() &&
        input && input->InputGetButtonDown("Jump"))
        Jump();
    if (hotspotDetector) hotspotDetector->_Update();
    if (IsMovingAlongPath()) {
        if (IsTurningBeforeWalking() || MovesAlongPath()) FollowPath();
    } else if (!activePath && charState == CharState::Move) {
        if (!state.IsInGameplay() && !state.IsPaused()) StartDecelerating();
    }
}

void Player::Jump() {
    if (isJumping || !IsGrounded(true)) return;
    // A jump that the body refuses must not set isJumping, or it would count as one in progress.
    if (!body.Jump(jumpSpeed)) return;
    isJumping = true;
    EventManager::Call_OnPlayerJump(this);
}

bool Player::MovesAlongPath() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    // In a cutscene, or on the way to a hotspot, the path is followed whatever the movement method
    // is. The cutscene alone isn't enough for a player who is locked to a path.
    if ((Present::state() == GameState::Cutscene && !IsLockedToPath()) || IsMovingToHotspot()) return true;
    switch (settings.movementMethod) {
        case MovementMethod::PointAndClick:
        case MovementMethod::None:
            return true;
        case MovementMethod::StraightToCursor:
            return settings.singleTapStraight || settings.pathfindUpdateFrequency > 0;
        default:
            return false;
    }
}

bool Player::IsMovingToHotspot() const {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return interaction && interaction->GetHotspotMovingTo();
}

void Player::Accelerate() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    // Hides the member of the same name. It is true if the speed should depend on how far the
    // stick is pushed.
    const bool isSteered = IsActivePlayer() && settings.magnitudeAffectsDirect &&
                           settings.movementMethod == MovementMethod::Direct &&
                           KickStarter::stateHandler().IsInGameplay() && input && !IsMovingToHotspot();
    if (!isSteered || exactDestination()) return Char::Accelerate();
    const float push = std::min(glm::length(input->GetMoveKeys()), 1.0f);  // a stick can be pushed partway
    // If TargetSpeed gives 1, a stick pushed halfway leads to 0.75, and a full push to 1.
    ApproachSpeed(TargetSpeed() - 0.5f * (1 - push), acceleration);
}

// ---- Locked path

bool Player::IsLockedToPathNow() const {
    return IsLockedToPath() && IsActivePlayer() && KickStarter::stateHandler().IsInGameplay();
}

void Player::EndPath() {
    ForgetLockedPath();
    Char::EndPath();
}

void Player::ReleaseLockedPath() {
    if (IsLockedToPath())
        EndPath();
    else
        ForgetLockedPath();
}

// While the path is locked, its pathType may have been changed to a mere direction. Whoever uses
// the path later would inherit that if it weren't put back.
void Player::ForgetLockedPath() {
    if (lockedPath) lockedPath->pathType = lockedPathType;
    lockedPath = nullptr;
}

void Player::ReverseDirectPathDirection() {
    if (!lockedPathCanReverse || !activePath || activePath != lockedPath) return;
    // A loop also becomes ReverseOnly at first, and ForwardOnly at the next reversal. It still
    // wraps around, because GetNextNode goes by lockedPathType for that.
    activePath->pathType =
        activePath->pathType == Vek_PathType::ReverseOnly ? Vek_PathType::ForwardOnly : Vek_PathType::ReverseOnly;
    ReverseDirection();
}

void Player::SetLockedPath(Paths* path, bool canReverse, PathSnapping pathSnapping, int startingNode) {
    const MovementMethod method = KickStarter::settingsManager().movementMethod;
    if (!path) return;
    if (method != MovementMethod::Direct && method != MovementMethod::FirstPerson) {
        VekDebug::LogWarning("Path-constrained player movement is only available with Direct control.", this);
        return;
    }
    // Has to come before the type is read: if the same path is locked again, its pathType may
    // still be a mere direction, which would then be remembered as the original.
    if (lockedPath) EndPath();
    lockedPath = path;
    lockedPathType = path->pathType;
    lockedPathCanReverse = canReverse && method == MovementMethod::Direct;

    int node = path->GetNearestNode(transform().position());
    if (pathSnapping == PathSnapping::SnapToStart) node = 0;
    if (pathSnapping == PathSnapping::SnapToNode) node = startingNode;
    const std::string obstacle = StartOnPath(*path, node, pathSnapping != PathSnapping::None);
    if (obstacle.empty()) return;
    // StartOnPath changes the path's type only once nothing can prevent the start any more, so
    // there is none to restore here.
    lockedPath = nullptr;
    VekDebug::LogWarning("Cannot lock Player to path '" + path->object().name() + "' - " + obstacle, this);
}

/// Returns what prevents it, or "".
std::string Player::StartOnPath(Paths& path, int node, bool teleports) {
    const int count = int(path.nodes.size());
    if (node < 0 || node >= count) return "invalid node index " + std::to_string(node);
    if (teleports) Teleport(path.affectY ? path.nodes[node] : GetSmartPosition(path.nodes[node]));

    const std::optional<int> target = NodeAfter(node, count);
    // Without a way on, the player gets no path but still looks along the stretch that leads to
    // this node.
    if (!target) {
        if (node > 0) SetLookDirection(path.nodes[node] - path.nodes[node - 1], true);
        activePath = nullptr;
        return "node index " + std::to_string(node) +
               " is the end of the path, and bi-directional movement is disabled.";
    }
    // From node 3 of 4 back to 2, the path has to run in reverse. A loop goes from 3 to 0, which
    // is a lower index too, but still forwards.
    if (*target < node && lockedPathType != Vek_PathType::Loop) path.pathType = Vek_PathType::ReverseOnly;
    SetPath(&path, path.pathSpeed, *target, node);
    SetLookDirection(path.nodes[*target] - transform().position(), true);
    charState = CharState::Idle;
    return "";
}

/// nullopt at an end of the path, if it neither loops nor can be reversed.
std::optional<int> Player::NodeAfter(int node, int count) const {
    // For node 3 of 4, the answer is 0 in a loop, 2 if the path can be reversed, and otherwise
    // nothing.
    if (node + 1 < count) return node + 1;
    if (count > 1 && lockedPathType == Vek_PathType::Loop) return 0;
    if (count > 1 && lockedPathCanReverse) return node - 1;
    return std::nullopt;
}

// ---- Direct control

bool Player::CanBeDirectControlled() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    // A player on a locked path has an activePath, so this is false for them.
    return IsActivePlayer() && KickStarter::stateHandler().IsInGameplay() && !activePath &&
           (settings.movementMethod == MovementMethod::Direct ||
            settings.movementMethod == MovementMethod::FirstPerson);
}

// It turns by one frame's share, so it has to be called in each frame of the turn, with
// StopTankTurning at the end. A value of 0.5 with a turnSpeed of 5 makes 50 degrees a second.
void Player::ForceTurnFloat(float value) {
    tankTurning = true;
    tankTurnFloat = value;
    TurnBy(value * turnSpeed * 20 * Engine::Time::delta());
}

// Rotation, newRotation and lookDirection change together, so that none of them still points the
// old way. Multiplied from the left, the turn goes around the vertical axis of the world, even if
// the character leans.
void Player::TurnBy(float degrees) {
    newRotation = Engine::rotationOf({0, degrees, 0}) * TransformRotation();
    setTransformRotation(newRotation);
    lookDirection = TransformForward();
}

void Player::StopTankTurning() {
    tankTurning = false;
    tankTurnFloat = 0;
}

bool Player::IsTilting() const {
    return firstPersonCamera && firstPersonCamera->IsTilting();
}

float Player::GetTilt() const {
    return firstPersonCamera ? firstPersonCamera->GetTilt() : 0;
}

void Player::SetTilt(Vector3 lookAtPosition, bool isInstant) {
    if (!firstPersonCamera) return;
    const Vector3 way = lookAtPosition - firstPersonCamera->transform().position();
    // Pitch is negative upwards: something 1 unit higher and 1 unit away along the ground gives
    // -45 degrees. Only the pitch changes, so hypot reduces the way along the ground to its
    // length.
    SetTilt(-glm::degrees(std::atan2(way.y, std::hypot(way.x, way.z))), isInstant);
}

void Player::SetTilt(float pitch, bool isInstant) {
    if (firstPersonCamera) firstPersonCamera->SetPitch(pitch, isInstant);
}

void Player::SetHeadTurnTarget(Engine::Transform* target, Vector3 targetOffset, bool isInstant,
                               HeadFacing newHeadFacing) {
    // While turning to hotspots is locked, a request to face one clears the hotspot target instead
    // of setting a new one.
    if (newHeadFacing == HeadFacing::Hotspot && lockHotspotHeadTurning)
        ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    else
        NPC::SetHeadTurnTarget(target, targetOffset, isInstant, newHeadFacing);
}

}
