#pragma once
#include <optional>

#include "vekworks/character/Char.h"

namespace Vek {

class NPCData;

/// A character that can follow others and get out of the player's way.
class NPC : public Char {
public:
    COMPONENT(NPC)

    FIELD(bool, moveOutOfPlayersWay);                               // and stops beside nobody else when it follows
    FIELD(float, minPlayerDistance, 1);                             // somebody is in the way if closer than this
    FIELD(std::vector<Engine::Ref<Engine::Transform>>, keepsFree);  // things that it doesn't stop before
    FIELD(float, looksAtPlayerWithin);                              // this distance, while it stands in gameplay
    FIELD(bool, isStartFollowPlayer);                               // starts one second after the scene does
    FIELD(bool, isOnlyTurnFace);  // with isStartFollowPlayer: only looks at the player
    FIELD(Engine::Ref<Engine::Transform>, partnerMarkerTransform);  // its children are the spots it walks to

    /// Every `frequency` seconds it moves closer if it is more than `distance` away, and runs if beyond
    /// `distanceMax`. With `randomDirection` it goes to any point between these distances from the target.
    /// `acrossScenes` only has an effect for a Player that follows the active one.
    void FollowAssign(Char* target, bool targetIsPlayer, float frequency, float distance, float distanceMax,
                      bool faceWhenIdle, bool randomDirection = false, bool acrossScenes = false);
    void StopFollowing();
    /// Only ends the current walk towards the target. The next one may begin soon.
    void FollowStop();
    Char* GetFollowTarget() const;

    /// Sets whether the player can point at it.
    void TurnOn();
    void TurnOff();
    /// Places it behind the player, out of the camera's view.
    void HideFromView(Char* player);
    /// Nobody else stands there or is going to, and it hides nothing.
    bool HasRoom(Engine::Vector3 place) const;
    /// A path in that direction; empty if there is no room.
    std::vector<Engine::Vector3> TryNavPoint(Engine::Vector3 direction);

    NPCData& SaveData(NPCData& npcData);
    void LoadData(const NPCData& npcData);

    /// Set by the game. While it returns true, a character that reaches its spot stays out of view.
    inline static bool (*keepsHotspotsOff)() = nullptr;

    void _Update() override;
    void onCreated() override;
    void onStart() override;

    bool isWalkingTarget = false;  // walking to one of its spots, with its hotspot off
    bool followTargetIsPlayer = false;
    bool followFaceWhenIdle = false, followRandomDirection = false, followAcrossScenes = false;
    float followFrequency = 0, followDistance = 0, followDistanceMax = 0;

protected:
    void UpdateNPC();
    void ClearFollow();
    void TurnHotspot(bool on);
    /// Called for any new instruction, which cancels isStartFollowPlayer.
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
    bool IsPlaceTaken() const;
    void LookAtPlayer();
    void NoticePlayer();
    bool IsInTheWay(Engine::Vector3 one, Engine::Vector3 other) const;
    std::vector<Engine::Vector3> WayTo(Engine::Vector3 place);
    std::vector<Engine::Vector3> WayBeside(Engine::Vector3 place);
    void FollowUpdate();
    float FollowCheckDistance();
    void FollowCheckDistanceMax();
    bool IsOnWayToTarget() const { return IsPathfinding() && followWalk == walk; }
    bool WantsToRun(float distance) const;
    std::optional<Engine::Vector3> NearestSpot(Engine::Vector3 place) const;

    Engine::Ref<Char> followTarget;
    float followUpdateTimer = 0;
    bool isEvadingPlayer = false;
    Engine::Vector3 ownLook{0}, lookAtPlayer{0};  // where it looked before it noticed the player, and since
    bool hasOrders = false;
    int followWalk = 0;  // the last walk started by following
};

}
