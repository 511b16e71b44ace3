#pragma once
#include "vekworks/character/NPC.h"

namespace Vek {

class DetectHotspots;
class FirstPersonCamera;
class PlayerData;

/// A figure that the player moves.
class Player : public NPC {
public:
    COMPONENT(Player)

    /// -1 as authored in a scene; -2 and below once it has become that scene's own player.
    FIELD(int, ID, -1);
    Engine::Ref<DetectHotspots> hotspotDetector;
    Engine::Ref<Engine::Transform> firstPersonCameraTransform;
    Engine::Ref<FirstPersonCamera> firstPersonCamera;

    bool IsPlayer() const override { return true; }
    bool IsLocalPlayer() const { return ID <= -2; }
    /// Makes one from this template.
    Player* SpawnFromPrefab(int spawnID);
    void RemoveFromScene();
    bool IsFollowingActivePlayerAcrossScenes() const { return false; }

    PlayerData& SaveData(PlayerData& playerData);
    void LoadData(PlayerData& playerData);
};

}
