#include "engine/motion/Animator.h"
#include "engine/picture/Renderer.h"
#include "engine/picture/Texture.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/records/PlayerData.h"
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

Engine::Renderer* shownRenderer(const Char& figure) {
    Engine::Renderer* own = figure.spriteChild ? figure.spriteChild->get<Engine::Renderer>() : nullptr;
    return own ? own : figure.get<Engine::Renderer>();
}

}

/// The data that players and other characters have in common, although their records use different names.
struct Char::Record {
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

    void SaveSorting(const Char& figure) const;
    void LoadSorting(const Char& figure) const;
    void SavePath(const Char& figure) const;
    void LoadPath(Char& figure) const;
    template <class Data>
    void SaveHead(Data& data, const Char& figure) const;
    template <class Data>
    void SaveSortingMap(Data& data, const Char& figure) const;
    /// 0, with a warning, if the object has no constant ID and so can't be found again when loading.
    int NumberOf(const Engine::Object& saved, const Engine::SceneObject& object, const std::string& what) const;

    static Record of(PlayerData& data) {
        return {.kind = "Player",
                .walkSpeed = data.playerWalkSpeed,
                .runSpeed = data.playerRunSpeed,
                .walkSound = data.playerWalkSound,
                .runSound = data.playerRunSound,
                .portraitGraphic = data.playerPortraitGraphic,
                .speechLabel = data.playerSpeechLabel,
                .displayLineID = data.playerDisplayLineID,
                .lockDirection = data.playerLockDirection,
                .lockScale = data.playerLockScale,
                .lockSorting = data.playerLockSorting,
                .spriteDirection = data.playerSpriteDirection,
                .spriteScale = data.playerSpriteScale,
                .sortingOrder = data.playerSortingOrder,
                .sortingLayer = data.playerSortingLayer,
                .pathID = data.playerActivePath,
                .targetNode = data.playerTargetNode,
                .prevNode = data.playerPrevNode,
                .pathData = data.playerPathData,
                .isRunning = data.playerIsRunning,
                .pathAffectY = data.playerPathAffectY,
                .lastPathID = data.lastPlayerActivePath,
                .lastTargetNode = data.lastPlayerTargetNode,
                .lastPrevNode = data.lastPlayerPrevNode};
    }
    static Record of(NPCData& data) {
        return {.kind = "NPC",
                .walkSpeed = data.walkSpeed,
                .runSpeed = data.runSpeed,
                .walkSound = data.walkSound,
                .runSound = data.runSound,
                .portraitGraphic = data.portraitGraphic,
                .speechLabel = data.speechLabel,
                .displayLineID = data.displayLineID,
                .lockDirection = data.lockDirection,
                .lockScale = data.lockScale,
                .lockSorting = data.lockSorting,
                .spriteDirection = data.spriteDirection,
                .spriteScale = data.spriteScale,
                .sortingOrder = data.sortingOrder,
                .sortingLayer = data.sortingLayer,
                .pathID = data.pathID,
                .targetNode = data.targetNode,
                .prevNode = data.prevNode,
                .pathData = data.pathData,
                .isRunning = data.isRunning,
                .pathAffectY = data.pathAffectY,
                .lastPathID = data.lastPathID,
                .lastTargetNode = data.lastTargetNode,
                .lastPrevNode = data.lastPrevNode};
    }
};

void Char::Record::SavePath(const Char& figure) const {
    struct Stage {
        const Paths* path = nullptr;
        int target = 0, prev = 0;
    };
    Stage present{figure.activePath, figure.targetNode, figure.prevNode};
    Stage last{figure.GetLastPath(), figure.GetLastTargetNode(), figure.GetLastPrevNode()};
    if (present.path && figure.pause.IsOn() && !figure.pause.HasToRun() && !figure.IsPathfinding()) {
        // Once loaded, it would reach the node again, and what happens there would happen again.
        present = {present.path, figure.NodeAfterNext(), present.target};
        if (present.target < 0) last = std::exchange(present, {});
    }
    pathID = lastPathID = 0;
    pathData = "";
    if (present.path) {
        targetNode = present.target;
        prevNode = present.prev;
        isRunning = figure.isRunning;
        pathAffectY = present.path->affectY;
        if (figure.IsPathfinding())
            pathData = Serializer::CreatePathData(*present.path);
        else
            pathID = Serializer::GetConstantID(&present.path->object());
    }
    if (last.path) {
        lastTargetNode = last.target;
        lastPrevNode = last.prev;
        lastPathID = Serializer::GetConstantID(&last.path->object());
    }
}

void Char::Record::LoadPath(Char& figure) const {
    if (!pathData.empty() && figure.ownPath) {
        Serializer::RestorePathData(figure.ownPath, pathData);
        figure.SetPath(figure.ownPath, targetNode, prevNode, pathAffectY);
    } else if (Paths* path = Serializer::returnComponent<Paths>(pathID); path && path->HasNode(targetNode)) {
        figure.SetPath(path, targetNode, prevNode);  // the case may have been updated since, and the path shortened
    }
    if (figure.activePath) {
        figure.isRunning = isRunning;
        figure.isWalking = !isRunning;
    }
    figure.SetLastPath(Serializer::returnComponent<Paths>(lastPathID), lastTargetNode, lastPrevNode);
}

void Char::Record::SaveSorting(const Char& figure) const {
    const FollowSortingMap* follower = figure.GetFollowSortingMap();
    const Engine::Renderer* renderer = shownRenderer(figure);
    lockSorting = follower && follower->lockSorting;
    FollowSortingMap::Place place;
    if (follower)
        place = follower->Sorting();
    else if (renderer)
        place = {renderer->sortingOrder, renderer->sortingLayer};
    sortingOrder = place.first;
    sortingLayer = place.second.name();
}

void Char::Record::LoadSorting(const Char& figure) const {
    const FollowSortingMap::Place place{sortingOrder, Engine::SortingLayer::find(sortingLayer.text())};
    FollowSortingMap* follower = figure.GetFollowSortingMap();
    if (follower && lockSorting)
        follower->LockSorting(place);
    else if (follower)
        follower->ReleaseSorting();
    else if (Engine::Renderer* renderer = shownRenderer(figure))
        std::tie(renderer->sortingOrder, renderer->sortingLayer) = place;
}

// ---- Saving

int Char::Record::NumberOf(const Engine::Object& saved, const Engine::SceneObject& object,
                           const std::string& what) const {
    const int constantID = Serializer::GetConstantID(&object, false);
    if (!constantID)
        VekDebug::LogWarning("The " + std::string(kind) + "'s " + what + ", " + object.name() +
                                 ", was not saved because it has no Constant ID",
                             const_cast<Engine::Object*>(&saved));
    return constantID;
}

template <class Data>
void Char::Record::SaveHead(Data& data, const Char& figure) const {
    const Engine::Transform* head = figure.headFacing == HeadFacing::Manual ? figure.GetHeadTurnTarget() : nullptr;
    data.headTargetID = head ? NumberOf(*head, head->object(), "head-turning target Transform") : 0;
    data.isHeadTurning = data.headTargetID != 0;
    const Vector3 offset = data.isHeadTurning ? figure.HeadTargetOffset() : Vector3(0);
    data.headTargetX = offset.x;
    data.headTargetY = offset.y;
    data.headTargetZ = offset.z;
}

template <class Data>
void Char::Record::SaveSortingMap(Data& data, const Char& figure) const {
    const FollowSortingMap* follower = figure.GetFollowSortingMap();
    const SceneSettings* scene = KickStarter::sceneSettings();
    const SortingMap* map = follower ? follower->GetSortingMap() : nullptr;
    data.followSortingMap = follower && follower->followSortingMap;
    data.customSortingMapID = 0;
    if (!map || (scene && scene->sortingMap == map)) return;
    data.customSortingMapID = NumberOf(*map, map->object(), "SortingMap");
    if (!data.customSortingMapID) data.followSortingMap = false;
}

template <class Data>
void Char::Save(Data& data) {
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
    record.SavePath(*this);
    record.SaveSorting(*this);
    record.SaveHead(data, *this);
    data.leftHandIKState = LeftHandIKController().CreateSaveData();
    data.rightHandIKState = RightHandIKController().CreateSaveData();
    record.SaveSortingMap(data, *this);
}

// ---- Restoring

template <class Data>
void Char::Load(Data& data) {
    const Record record = Record::of(data);
    walkSpeedScale = record.walkSpeed;
    runSpeedScale = record.runSpeed;
    walkSound = AssetLoader::Restore(walkSound, record.walkSound);
    runSound = AssetLoader::Restore(runSound, record.runSound);
    portraitIcon.texture = AssetLoader::Restore(portraitIcon.texture, record.portraitGraphic);
    SetName(record.speechLabel, record.displayLineID);

    lockDirection = record.lockDirection;
    lockScale = record.lockScale;
    if (lockDirection) {
        spriteDirection = record.spriteDirection.text();
        UpdateFrameFlipping(true);
    }
    if (lockScale) spriteScale = record.spriteScale;
    record.LoadSorting(*this);

    Halt();
    ForceIdle();
    record.LoadPath(*this);

    Engine::Transform* head = nullptr;
    if (const ConstantID* found = data.isHeadTurning ? ConstantID::GetComponent(data.headTargetID) : nullptr)
        head = &found->transform();
    if (head)
        SetHeadTurnTarget(head, {data.headTargetX, data.headTargetY, data.headTargetZ}, true);
    else
        ClearHeadTurnTarget(true);
    LeftHandIKController().LoadData(data.leftHandIKState.text());
    RightHandIKController().LoadData(data.rightHandIKState.text());

    if (FollowSortingMap* follower = GetFollowSortingMap()) {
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

template void Char::Save(NPCData&);
template void Char::Save(PlayerData&);
template void Char::Load(NPCData&);
template void Char::Load(PlayerData&);

}
