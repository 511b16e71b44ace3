/*
 * Carries a character's rotation, and whom it follows, between the live object and its save data.
 * SaveData and LoadData wrap Save and Load and bring in the animation engine, if there is one. The
 * follow target is kept as a flag for the player or as a constant ID for anybody else. Why the
 * character is walking is worked out again after loading, from where its path leads.
 */
#include "engine/motion/Animator.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/NPCData.h"

namespace Vek {

void NPC::Save(NPCData& data) {
    Char::Save(data);
    const bool looksAtPlayer = ownLook && lookDirection == lookAtPlayer && !IsActivePlayer();  // only for now
    // While it only looks at the player, its own look is saved instead, so that a passing turn
    // doesn't become permanent.
    const Engine::Vector3 angles = Engine::eulerOf(looksAtPlayer ? *ownLook : TransformRotation());
    data.RotX = angles.x, data.RotY = angles.y, data.RotZ = angles.z;
    const Char* target = GetFollowTarget();
    data.followTargetIsPlayer = target && followTargetIsPlayer;
    data.followTargetID = 0;
    if (target && !followTargetIsPlayer) {
        data.followTargetID = Serializer::GetConstantID(&target->object(), false);
        if (!data.followTargetID)
            VekDebug::LogWarning("Want to save follow data for " + object().name() + " but " +
                                     target->object().name() + " has no ID!",
                                 this);
    }
    // Without a target that can be found again, the follow settings go out as 0 or false. Load
    // then sees a frequency of 0 and stops the following.
    const bool isSaved = data.followTargetIsPlayer || data.followTargetID;
    data.followFrequency = isSaved ? followFrequency : 0;
    data.followDistance = isSaved ? followDistance : 0;
    data.followDistanceMax = isSaved ? followDistanceMax : 0;
    data.followFaceWhenIdle = isSaved && followFaceWhenIdle;
    data.followRandomDirection = isSaved && followRandomDirection;
}

void NPC::Load(const NPCData& data, bool followsAcrossScenes) {
    Char* target =
        data.followTargetIsPlayer ? KickStarter::player() : Serializer::returnComponent<Char>(data.followTargetID);
    if (target && data.followFrequency > 0)
        FollowAssign(target, data.followTargetIsPlayer, data.followFrequency, data.followDistance,
                     data.followDistanceMax, data.followFaceWhenIdle, data.followRandomDirection,
                     followsAcrossScenes);
    else
        StopFollowing();
    Char::Load(data);
    // What it had begun before the load no longer holds. The checks below need the state that
    // Char::Load leaves.
    begun = {};
    if (!IsPathfinding() || !GetFollowTarget()) return;
    const Engine::Vector3 goal = ownPath->Destination();
    const std::optional<Engine::Vector3> spot = partnerMarkerTransform ? NearestSpot(goal) : std::nullopt;
    if (spot && glm::distance(*spot, goal) < nearSpot)
        begun = {Reason::GoesToSpot, walk};  // where its hotspot must be turned on again
    else if (!IsNearEnough(glm::length(WayTowards(*GetFollowTarget()))))  // otherwise somebody has sent it
        begun = {Reason::Follows, walk};
}

NPCData& NPC::SaveData(NPCData& npcData) {
    Save(npcData);
    if (GetAnimEngine()) GetAnimEngine()->SaveNPCData(npcData);
    return npcData;
}

void NPC::LoadData(const NPCData& npcData) {
    if (GetAnimEngine()) GetAnimEngine()->LoadNPCData(npcData);
    Load(npcData);
    // Lets no time pass, but has the animator take in what was just loaded.
    if (GetAnimator()) GetAnimator()->step(0);
}

}
