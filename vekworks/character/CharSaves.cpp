#include "engine/motion/Animator.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

/// What the records of players and of all others hold alike, but under names of their own.
struct NPC::Record {
    std::string_view kind;
    float &walkSpeed, &runSpeed;
    SavedText &walkSound, &runSound, &portraitGraphic, &speechLabel;
    int& displayLineID;
    bool &lockDirection, &lockScale, &lockSorting;
    SavedText& spriteDirection;
    float& spriteScale;
    int& sortingOrder;
    SavedText& sortingLayer;
    int &pathID, &targetNode, &prevNode;
    SavedText& pathData;
    bool &isRunning, &pathAffectY;
    int &lastPathID, &lastTargetNode, &lastPrevNode;

    static Record of(PlayerData& data) {
        return {"Player",
                data.playerWalkSpeed,
                data.playerRunSpeed,
                data.playerWalkSound,
                data.playerRunSound,
                data.playerPortraitGraphic,
                data.playerSpeechLabel,
                data.playerDisplayLineID,
                data.playerLockDirection,
                data.playerLockScale,
                data.playerLockSorting,
                data.playerSpriteDirection,
                data.playerSpriteScale,
                data.playerSortingOrder,
                data.playerSortingLayer,
                data.playerActivePath,
                data.playerTargetNode,
                data.playerPrevNode,
                data.playerPathData,
                data.playerIsRunning,
                data.playerPathAffectY,
                data.lastPlayerActivePath,
                data.lastPlayerTargetNode,
                data.lastPlayerPrevNode};
    }
    static Record of(NPCData& data) {
        return {"NPC",
                data.walkSpeed,
                data.runSpeed,
                data.walkSound,
                data.runSound,
                data.portraitGraphic,
                data.speechLabel,
                data.displayLineID,
                data.lockDirection,
                data.lockScale,
                data.lockSorting,
                data.spriteDirection,
                data.spriteScale,
                data.sortingOrder,
                data.sortingLayer,
                data.pathID,
                data.targetNode,
                data.prevNode,
                data.pathData,
                data.isRunning,
                data.pathAffectY,
                data.lastPathID,
                data.lastTargetNode,
                data.lastPrevNode};
    }
};

// ---- Saving

template <class Data>
void NPC::Save(Data& data) {
    const Record record = Record::of(data);
    data.inCustomCharState = charState == CharState::Custom && GetAnimator() && GetAnimator()->get<Remember>();
    record.walkSpeed = walkSpeedScale;
    record.runSpeed = runSpeedScale;
    record.walkSound = AssetLoader::GetAssetInstanceID(walkSound);
    record.runSound = AssetLoader::GetAssetInstanceID(runSound);
    record.portraitGraphic = AssetLoader::GetAssetInstanceID(portraitIcon.texture);
    record.speechLabel = GetName(0);
    record.displayLineID = displayLineID;
    record.lockDirection = lockDirection;
    record.lockScale = lockScale;
    record.spriteDirection = GetSpriteDirectionToSave();
    record.spriteScale = spriteScale;
    data.spriteDirectionData = spriteDirectionData().SaveData();
    SaveSorting(record);
    SavePath(record);

    // Without a number nothing can be found again.
    const auto numberOf = [&](const Engine::Object& saved, const Engine::SceneObject& object,
                              const std::string& what) {
        const int constantID = Serializer::GetConstantID(&object, false);
        if (!constantID)
            VekDebug::LogWarning("The " + std::string(record.kind) + "'s " + what + ", " + object.name() +
                                     ", was not saved because it has no Constant ID",
                                 const_cast<Engine::Object*>(&saved));
        return constantID;
    };
    const Engine::Transform* head = headFacing == HeadFacing::Manual ? GetHeadTurnTarget() : nullptr;
    data.headTargetID = head ? numberOf(*head, head->object(), "head-turning target Transform") : 0;
    data.isHeadTurning = data.headTargetID != 0;
    data.leftHandIKState = LeftHandIKController().CreateSaveData();
    data.rightHandIKState = RightHandIKController().CreateSaveData();
    const Vector3 offset = data.isHeadTurning ? headTurn.TargetOffset() : Vector3(0);
    data.headTargetX = offset.x;
    data.headTargetY = offset.y;
    data.headTargetZ = offset.z;

    const FollowSortingMap* follower = GetFollowSortingMap();
    const SceneSettings* scene = KickStarter::sceneSettings();
    const SortingMap* map = follower ? follower->GetSortingMap() : nullptr;
    data.followSortingMap = follower && follower->followSortingMap;
    data.customSortingMapID = 0;
    if (map && (!scene || scene->sortingMap != map)) {
        data.customSortingMapID = numberOf(*map, map->object(), "SortingMap");
        if (!data.customSortingMapID) data.followSortingMap = false;
    }
    SaveFollow(data);
}

void NPC::SaveSorting(const Record& record) const {
    const FollowSortingMap* follower = GetFollowSortingMap();
    record.lockSorting = follower && follower->lockSorting;
    if (const auto* renderer = ShownRenderer()) {
        record.sortingOrder = renderer->sortingOrder;
        record.sortingLayer = renderer->sortingLayer.name();
    }
}

Engine::Renderer* NPC::ShownRenderer() const {
    Engine::Renderer* own = spriteChild ? spriteChild->get<Engine::Renderer>() : nullptr;
    return own ? own : get<Engine::Renderer>();
}

void NPC::SavePath(const Record& record) const {
    record.pathID = record.lastPathID = 0;
    record.pathData = "";
    if (activePath) {
        record.targetNode = targetNode;
        record.prevNode = prevNode;
        record.isRunning = isRunning;
        record.pathAffectY = activePath->affectY;
        if (IsPathfinding())
            record.pathData = Serializer::CreatePathData(*ownPath);
        else
            record.pathID = Serializer::GetConstantID(&activePath->object());
    }
    if (const Paths* last = GetLastPath()) {
        record.lastTargetNode = GetLastTargetNode();
        record.lastPrevNode = GetLastPrevNode();
        record.lastPathID = Serializer::GetConstantID(&last->object());
    }
}

template <class Data>
void NPC::SaveFollow(Data& data) {
    if (isAboutToFollow) FollowPlayer();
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
    const bool isSaved = data.followTargetIsPlayer || data.followTargetID;
    data.followFrequency = isSaved ? followFrequency : 0;
    data.followDistance = isSaved ? followDistance : 0;
    data.followDistanceMax = isSaved ? followDistanceMax : 0;
    data.followFaceWhenIdle = isSaved && followFaceWhenIdle;
    data.followRandomDirection = isSaved && followRandomDirection;
    if constexpr (requires { data.followAcrossScenes; })
        data.followAcrossScenes = data.followTargetIsPlayer && followAcrossScenes;
}

// ---- Restoring

template <class Data>
void NPC::Load(Data& data) {
    const Record record = Record::of(data);
    walkSpeedScale = record.walkSpeed;
    runSpeedScale = record.runSpeed;
    walkSound = AssetLoader::Restore(walkSound, record.walkSound);
    runSound = AssetLoader::Restore(runSound, record.runSound);
    portraitIcon.texture = AssetLoader::Restore(portraitIcon.texture, record.portraitGraphic);
    SetName(record.speechLabel, record.displayLineID);

    lockDirection = record.lockDirection;
    lockScale = record.lockScale;
    FollowSortingMap* follower = GetFollowSortingMap();
    if (follower) follower->lockSorting = record.lockSorting;
    if (lockDirection) {
        spriteDirection = record.spriteDirection.text();
        UpdateFrameFlipping(true);
    }
    if (lockScale) spriteScale = record.spriteScale;
    if (auto* renderer = ShownRenderer(); renderer && record.lockSorting) {
        renderer->sortingOrder = record.sortingOrder;
        renderer->sortingLayer = Engine::SortingLayer::find(record.sortingLayer.text());
    }

    TakeOrders();
    Char* target =
        data.followTargetIsPlayer ? KickStarter::player() : Serializer::returnComponent<Char>(data.followTargetID);
    if (target && data.followFrequency > 0) {
        bool isAcrossScenes = false;
        if constexpr (requires { data.followAcrossScenes; }) isAcrossScenes = data.followAcrossScenes;
        FollowAssign(target, data.followTargetIsPlayer, data.followFrequency, data.followDistance,
                     data.followDistanceMax, data.followFaceWhenIdle, data.followRandomDirection, isAcrossScenes);
    } else {
        FollowStop();
        ClearFollow();
    }
    Halt();
    ForceIdle();
    LoadPath(record);

    Engine::Transform* head = nullptr;
    if (const ConstantID* found = data.isHeadTurning ? ConstantID::GetComponent(data.headTargetID) : nullptr)
        head = &found->transform();
    if (head)
        SetHeadTurnTarget(head, {data.headTargetX, data.headTargetY, data.headTargetZ}, true);
    else
        ClearHeadTurnTarget(true);
    LeftHandIKController().LoadData(data.leftHandIKState.text());
    RightHandIKController().LoadData(data.rightHandIKState.text());

    if (follower) {
        follower->followSortingMap = data.followSortingMap;
        const SceneSettings* scene = KickStarter::sceneSettings();
        if (data.customSortingMapID)
            follower->SetSortingMap(Serializer::returnComponent<SortingMap>(data.customSortingMapID));
        else if (scene && data.followSortingMap)
            follower->SetSortingMap(scene->sortingMap);
    }
    spriteDirectionData().LoadData(data.spriteDirectionData);
    if (data.inCustomCharState) charState = CharState::Custom;
}

void NPC::LoadPath(const Record& record) {
    isWalkingTarget = false;
    if (!record.pathData.empty() && ownPath) {
        Serializer::RestorePathData(ownPath, record.pathData);
        SetPath(ownPath, record.targetNode, record.prevNode, record.pathAffectY);
        if (GetFollowTarget()) followWalk = walk;
        // To one of its spots, where it can be pointed at again.
        if (partnerMarkerTransform && GetFollowTarget()) {
            const std::optional<Vector3> spot = NearestSpot(ownPath->Destination());
            isWalkingTarget = spot && glm::distance(*spot, ownPath->Destination()) < 0.5f;
        }
    } else if (Paths* path = Serializer::returnComponent<Paths>(record.pathID)) {
        SetPath(path, record.targetNode, record.prevNode);
    }
    if (activePath) {
        isRunning = record.isRunning;
        isWalking = !isRunning;
    }
    SetLastPath(Serializer::returnComponent<Paths>(record.lastPathID), record.lastTargetNode, record.lastPrevNode);
}

// ---- Others than players

NPCData& NPC::SaveData(NPCData& npcData) {
    Save(npcData);
    if (GetAnimEngine()) GetAnimEngine()->SaveNPCData(npcData);
    return npcData;
}

void NPC::LoadData(const NPCData& npcData) {
    if (GetAnimEngine()) GetAnimEngine()->LoadNPCData(npcData);
    NPCData data = npcData;
    Load(data);
    if (GetAnimator()) GetAnimator()->step(0);
}

// ---- Players

PlayerData& Player::SaveData(PlayerData& playerData) {
    Save(playerData);
    if (GetAnimEngine()) GetAnimEngine()->SavePlayerData(playerData);
    playerData.playerID = ID;
    const Vector3 place = transform().position();
    playerData.playerLocX = place.x;
    playerData.playerLocY = place.y;
    playerData.playerLocZ = place.z;
    playerData.playerRotY = Engine::eulerOf(TransformRotation()).y;
    playerData.playerUpLock = upMovementLocked;
    playerData.playerDownLock = downMovementLocked;
    playerData.playerLeftlock = leftMovementLocked;
    playerData.playerRightLock = rightMovementLocked;
    playerData.playerRunLock = int(runningLocked);
    playerData.playerFreeAimLock = freeAimLocked;
    playerData.playerIgnoreGravity = ignoreGravity;
    playerData.playerLockHotspotHeadTurning = lockHotspotHeadTurning;
    const bool isLocked = lockedPath && activePath && !IsPathfinding();
    playerData.playerLockedPath = isLocked;
    playerData.playerLockedPathReversing = isLocked && lockedPathCanReverse;
    playerData.playerLockedPathType = isLocked ? int(lockedPathType) : 0;
    return object().isActive() ? KickStarter::levelStorage().SavePlayerData(this, playerData) : playerData;
}

void Player::LoadData(PlayerData& playerData) {
    upMovementLocked = playerData.playerUpLock;
    downMovementLocked = playerData.playerDownLock;
    leftMovementLocked = playerData.playerLeftlock;
    rightMovementLocked = playerData.playerRightLock;
    runningLocked = PlayerMoveLock(std::clamp(playerData.playerRunLock, 0, int(PlayerMoveLock::NoChange)));
    freeAimLocked = playerData.playerFreeAimLock;
    if (lockedPath) EndPath();

    playerData.UpdateFromTempPosition(this);
    Teleport(playerData.PlayerPosition());
    SetRotation(playerData.playerRotY);
    SetMoveDirectionAsForward();
    if (GetAnimEngine()) GetAnimEngine()->LoadPlayerData(playerData);
    lockHotspotHeadTurning = playerData.playerLockHotspotHeadTurning;
    ignoreGravity = playerData.playerIgnoreGravity;
    Load(playerData);
    if (playerData.playerLockedPath && activePath && !IsPathfinding()) {
        lockedPath = true;
        lockedPathCanReverse = playerData.playerLockedPathReversing;
        lockedPathType = Vek_PathType(playerData.playerLockedPathType);
    }
    if (ID >= -1) KickStarter::levelStorage().LoadPlayerData(this, playerData);
    if (GetAnimator()) GetAnimator()->step(0);
}

}
