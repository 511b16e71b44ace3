#pragma once
#include <optional>

#include "vekworks/character/Char.h"

namespace Vek {

class NPCData;

/// A figure that follows others and keeps out of the player's way by itself.
class NPC : public Char {
public:
    COMPONENT(NPC)

    FIELD(bool, moveOutOfPlayersWay);
    FIELD(float, minPlayerDistance, 1);                             // nearer than this the player is in its way
    FIELD(bool, isStartFollowPlayer);                               // from the first second on
    FIELD(bool, isOnlyTurnFace);                                    // then it only looks at the player
    FIELD(Engine::Ref<Engine::Transform>, partnerMarkerTransform);  // what lies below are the spots it walks to

    /// Each `frequency` seconds it comes nearer if it is more than `distance` away, running beyond `distanceMax`.
    void FollowAssign(Char* target, bool targetIsPlayer, float frequency, float distance, float distanceMax,
                      bool faceWhenIdle, bool randomDirection = false, bool acrossScenes = false);
    void StopFollowing();
    /// Ends the walk that following began.
    void FollowStop();
    Char* GetFollowTarget() const;

    /// The player can point at it, or not.
    void TurnOn();
    void TurnOff();
    /// Puts it behind the player, where the camera doesn't see it.
    void HideFromView(Char* player);
    /// A way towards there; none if there is no ground.
    std::vector<Engine::Vector3> TryNavPoint(Engine::Vector3 direction);

    NPCData& SaveData(NPCData& npcData);
    void LoadData(const NPCData& npcData);

    /// The game's say in it: while this is true, whoever arrives at a spot stays out of view.
    inline static bool (*keepsHotspotsOff)() = nullptr;

    void _Update() override;
    void onCreated() override;
    void onStart() override;

    bool isWalkingTarget = false;  // on the way to one of its spots, where nobody can point at it
    bool followTargetIsPlayer = false;
    bool followFaceWhenIdle = false, followRandomDirection = false, followAcrossScenes = false;
    float followFrequency = 0, followDistance = 0, followDistanceMax = 0;

protected:
    void UpdateNPC();
    void ClearFollow();
    void TurnHotspot(bool on);
    /// It no longer does what it was made to do from the start.
    void TakeOrders();
    void FollowPlayer();
    bool isAboutToFollow = false;

    template <class Data>
    void Save(Data& data);
    template <class Data>
    void Load(Data& data);

private:
    Engine::Routine FollowPlayerSoon();
    void KeepAway();
    void FollowUpdate();
    float FollowCheckDistance();
    void FollowCheckDistanceMax();
    bool IsOnWayToTarget() const { return IsPathfinding() && followWalk == walk; }
    bool WantsToRun(float distance) const;
    std::optional<Engine::Vector3> NearestSpot(Engine::Vector3 place) const;

    Engine::Ref<Char> followTarget;
    float followUpdateTimer = 0;
    bool isEvadingPlayer = false;
    bool hasOrders = false;
    int followWalk = 0;  // the last one that following began
};

}
