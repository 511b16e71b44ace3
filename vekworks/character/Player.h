#pragma once
#include "vekworks/character/NPC.h"

namespace Vek {

class DetectHotspots;
class FirstPersonCamera;
class InvCollection;
class PlayerData;

ENUMERATION(PlayerMoveLock, Free, AlwaysWalk, AlwaysRun, NoChange)
ENUMERATION(PathSnapping, None, SnapToStart, SnapToNode, SnapToNearest)

/// A character that the player controls. While another one is controlled, it behaves like an NPC.
class Player : public NPC {
public:
    COMPONENT(Player)

    /// 0 and above: listed in the settings. -1: authored in a scene. -2 and below: authored in a scene and since
    /// then made that scene's own player.
    FIELD(int, ID, -1);
    FIELD(Engine::Ref<DetectHotspots>, hotspotDetector);
    FIELD(Engine::Ref<Engine::AnimationClip>, jumpAnim);  // for the "Legacy" engine
    FIELD(bool, autoSyncHotspotState, true);              // turns its own hotspot off while the player controls it
    Engine::Ref<Engine::Transform> firstPersonCameraTransform;
    Engine::Ref<FirstPersonCamera> firstPersonCamera;

    bool IsPlayer() const override { return true; }
    bool IsActivePlayer() const override { return KickStarter::player() == this; }
    bool IsLocalPlayer() const { return ID <= -2; }
    bool IsFollowingActivePlayerAcrossScenes() const { return followAcrossScenes && followTargetIsPlayer; }
    bool IsMovingToHotspot() const;
    void setID(int newID);
    /// The items it carries.
    std::shared_ptr<InvCollection> Inventory() const;

    /// Creates an instance of this template.
    Player* SpawnFromPrefab(int spawnID);
    void RemoveFromScene();
    void Hide() { SetVisible(false); }
    void Show() { SetVisible(true); }

    PlayerData& SaveData(PlayerData& playerData);
    void LoadData(PlayerData& playerData);

    // ---- Movement locks

    bool upMovementLocked = false, downMovementLocked = false, leftMovementLocked = false,
         rightMovementLocked = false;
    bool freeAimLocked = false, jumpingLocked = false;
    bool lockHotspotHeadTurning = false;
    bool toggleRun = false;
    bool isSteered = false;  // by a key or stick that is held, so nobody knows yet where it will stand
    PlayerMoveLock runningLocked = PlayerMoveLock::Free;

    bool AllDirectionsLocked() const {
        return upMovementLocked && downMovementLocked && leftMovementLocked && rightMovementLocked;
    }
    /// Restricts movement to this path until EndPath. Needs direct or first-person control. If a list moves the player
    /// along another path, that counts, and its end is also the end of the lock.
    void SetLockedPath(Paths* path, bool canReverse = false, PathSnapping pathSnapping = PathSnapping::SnapToStart,
                       int startingNode = 0);
    bool IsLockedToPath() const {
        return lockedPath && lockedPath == (activePath ? activePath.get() : PathToResume());
    }
    void ReleaseLockedPath();  // a walk along another path goes on
    void ReverseDirectPathDirection();
    void CancelPathfindRecalculations() { pathfindUpdateTime = 0; }

    // ---- Jumping, for characters with a 3D body

    FIELD(float, jumpSpeed, 4);  // initial upward speed, in units per second
    void Jump();

    // ---- Tank controls. An intensity of 1 turns by 20 times turnSpeed, in degrees per second.

    void TankTurnLeft(float intensity = 1) { ForceTurnFloat(-intensity); }
    void TankTurnRight(float intensity = 1) { ForceTurnFloat(intensity); }
    void ForceTurnFloat(float value);
    /// Turns by any angle, even if the character usually only faces left or right.
    void TurnBy(float degrees);
    void StopTankTurning() override;
    float GetTurnFloat() const override { return tankTurning ? tankTurnFloat : Char::GetTurnFloat(); }

    // ---- First-person view

    bool IsTilting() const;
    float GetTilt() const;  // degrees below the horizon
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
    std::string StartOnPath(Paths& path, int node, bool teleports);
    std::optional<int> NodeAfter(int node, int count) const;  // on the path that it is locked to
    void ForgetLockedPath();
    void UpdateActivePlayer();
    bool MovesAlongPath() const;
    void OnSetPlayer(Player* player);
    void OnEnterScene();
    void SetVisible(bool on);

    Engine::Ref<Paths> lockedPath;
    bool lockedPathCanReverse = false;
    bool hasScene = false;
    bool tankTurning = false;
    float tankTurnFloat = 0;
};

}
