#pragma once
#include <optional>

#include "vekworks/character/Char.h"

namespace Vek {

class Player;

/// An order to follow somebody. A new one replaces all of it.
struct FollowOrder {
    Engine::Ref<Char> followTarget;
    bool followTargetIsPlayer = false;  // whoever that is by then
    bool followFaceWhenIdle = false, followRandomDirection = false, followAcrossScenes = false;
    float followFrequency = 0, followDistance = 0, followDistanceMax = 0;
    float followUpdateTimer = 0;  // seconds until it looks again where the target is
};

/// A character that can follow others and get out of the player's way.
class NPC : public Char, public FollowOrder {
public:
    COMPONENT(NPC)

    FIELD(bool, moveOutOfPlayersWay);                               // and stops beside nobody else when it follows
    FIELD(float, minPlayerDistance, 1);                             // who is closer is in the way; 0: nobody is
    FIELD(std::vector<Engine::Ref<Engine::Transform>>, keepsFree);  // things that it doesn't stop before
    FIELD(float, looksAtPlayerWithin);                              // this distance, while it stands in gameplay
    FIELD(bool, isStartFollowPlayer);                               // starts two seconds after the scene does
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
    /// For who has come along through a door: moves to a free place beside them, unless it has one already.
    void ArriveBeside(const Char& other);
    /// Until it stands again.
    bool isEvadingPlayer() const { return WhyItWalks() == Reason::MakesRoom; }

    NPCData& SaveData(NPCData& npcData);
    void LoadData(const NPCData& npcData);

    /// Set by the game. While it returns true, a character that reaches its spot stays out of view.
    inline static bool (*keepsHotspotsOff)() = nullptr;

    void _Update() override;
    void onCreated() override;

    /// Walking to one of its spots, with its hotspot off.
    bool isWalkingTarget() const { return begun.reason == Reason::GoesToSpot; }

protected:
    void UpdateNPC();
    void TurnHotspot(bool on);

    // Without what only its animation engine knows. Players' records hold the same, mostly under other names.
    void Save(NPCData& data);
    void Load(const NPCData& data, bool followsAcrossScenes = false);

private:
    enum class Reason { Sent, Follows, GoesToSpot, MakesRoom };  // sent: by a list or other code

    void Begin(Reason reason, const std::vector<Engine::Vector3>& way, bool run);
    Reason WhyItWalks() const { return begun.walk == walk ? begun.reason : Reason::Sent; }
    Engine::Vector3 AtOwnDepth(Engine::Vector3 place) const;
    Engine::Vector3 WayTowards(const Char& other) const;

    // Following
    void FollowUpdate();
    float FollowCheckDistance();
    void FollowCheckDistanceMax();
    bool IsNearEnough(float distance) const;
    bool WantsToRun(float distance) const;

    // Spots, if it has any. Then it follows by going to the one nearest to its target
    static constexpr float nearSpot = 0.5f;
    std::optional<Engine::Vector3> NearestSpot(Engine::Vector3 place) const;
    void GoToSpot(Engine::Vector3 target, bool run);
    void ArriveAtSpot();

    // Looking
    void LookAtPlayer();
    void NoticePlayer();

    // Room, in NPCRoom.cpp
    bool NeedsRoom() const { return moveOutOfPlayersWay && minPlayerDistance > 0; }
    void MakeRoom();
    bool IsPlaceTaken() const;
    std::vector<Engine::Vector3> WayNear(Engine::Vector3 taken);  // empty if there is no room

    struct {
        Reason reason = Reason::Sent;
        int walk = 0;
    } begun;                                    // the last walk that it began by itself
    std::optional<Engine::Quaternion> ownLook;  // before it noticed the player
    Engine::Vector3 lookAtPlayer{0};            // since then
    double looksForRoomAt = 0;                  // again, after it has found none
};

}
