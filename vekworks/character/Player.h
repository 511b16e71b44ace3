#pragma once
#include "vekworks/character/NPC.h"

namespace Vek {

class DetectHotspots;
class FirstPersonCamera;
class InvCollection;
class PlayerData;

ENUMERATION(PlayerMoveLock, Free, AlwaysWalk, AlwaysRun, NoChange)
ENUMERATION(PathSnapping, None, SnapToStart, SnapToNode, SnapToNearest)

/// A figure that the player moves. While another one is moved, it behaves like all others.
class Player : public NPC {
public:
    COMPONENT(Player)

    /// 0 and above for those that the settings list, -1 as authored in a scene; -2 and below once it has become
    /// that scene's own player.
    FIELD(int, ID, -1);
    FIELD(Engine::Ref<DetectHotspots>, hotspotDetector);
    FIELD(Engine::Ref<Engine::AnimationClip>, jumpAnim);  // of one that "Legacy" moves
    FIELD(bool, autoSyncHotspotState, true);  // its own hotspot is off while it is the one that is moved
    Engine::Ref<Engine::Transform> firstPersonCameraTransform;
    Engine::Ref<FirstPersonCamera> firstPersonCamera;

    bool IsPlayer() const override { return true; }
    bool IsActivePlayer() const override { return KickStarter::player() == this; }
    bool IsLocalPlayer() const { return ID <= -2; }
    bool IsFollowingActivePlayerAcrossScenes() const { return followAcrossScenes && followTargetIsPlayer; }
    bool IsMovingToHotspot() const;
    void setID(int newID);
    /// What it carries.
    std::shared_ptr<InvCollection> Inventory() const;

    /// Makes one from this template.
    Player* SpawnFromPrefab(int spawnID);
    void RemoveFromScene();
    void Hide() { SetVisible(false); }
    void Show() { SetVisible(true); }

    PlayerData& SaveData(PlayerData& playerData);
    void LoadData(PlayerData& playerData);

    // ---- What holds the player back

    bool upMovementLocked = false, downMovementLocked = false, leftMovementLocked = false,
         rightMovementLocked = false;
    bool freeAimLocked = false, jumpingLocked = false;
    bool lockHotspotHeadTurning = false;
    bool toggleRun = false;
    PlayerMoveLock runningLocked = PlayerMoveLock::Free;

    bool AllDirectionsLocked() const {
        return upMovementLocked && downMovementLocked && leftMovementLocked && rightMovementLocked;
    }
    /// To and fro on this path alone.
    void SetLockedPath(Paths* path, bool canReverse = false, PathSnapping pathSnapping = PathSnapping::SnapToStart,
                       int startingNode = 0);
    bool IsLockedToPath() const { return lockedPath; }
    void ReverseDirectPathDirection();
    void CancelPathfindRecalculations() { pathfindUpdateTime = 0; }

    // ---- Jumping, with a body in space

    FIELD(float, jumpSpeed, 4);  // upwards, a second
    void Jump();

    // ---- Steering it like a tank

    void TankTurnLeft(float intensity = 1) { ForceTurnFloat(-intensity); }
    void TankTurnRight(float intensity = 1) { ForceTurnFloat(intensity); }
    void ForceTurnFloat(float value);
    /// Looks any way, not only to the left or to the right.
    void TurnBy(float degrees);
    void StopTankTurning() override;
    float GetTurnFloat() const override { return tankTurning ? tankTurnFloat : Char::GetTurnFloat(); }

    // ---- Seeing with its eyes

    bool IsTilting() const;
    float GetTilt() const;  // degrees, down from the horizon
    void SetTilt(Engine::Vector3 lookAtPosition, bool isInstant);
    void SetTilt(float pitch, bool isInstant);

    using Char::EndPath;
    void EndPath() override;
    bool CanBeDirectControlled() const override;
    void SetHeadTurnTarget(Engine::Transform* target, Engine::Vector3 targetOffset, bool isInstant,
                           HeadFacing newHeadFacing = HeadFacing::Manual) override;
    void _Update() override;
    void onCreated() override;
    void onEnabled() override;

protected:
    void Accelerate() override;
    bool IsLockedToPathNow() const override;

private:
    std::optional<int> NodeAfter(int node, int count) const;  // on the path that she is locked to
    void UpdateActivePlayer();
    bool MovesAlongPath() const;
    void OnSetPlayer(Player* player);
    void OnEnterScene();
    void SetVisible(bool on);

    bool lockedPath = false, lockedPathCanReverse = false;
    bool hasScene = false;
    bool tankTurning = false;
    float tankTurnFloat = 0;
};

}
