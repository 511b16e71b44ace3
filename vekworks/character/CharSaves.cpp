/*
 * Copies a character's state into an NPCData record and restores it from there. Save and Load
 * handle the simple values themselves and have a pair of helpers each for the path, the sorting
 * and the head. Objects in the scene are stored as constant IDs and looked up again on loading,
 * while the character's own path is stored as path data. Load first stops the character, then
 * restores the path, and sets a custom state last, because these steps would undo each other in
 * another order.
 */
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
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

namespace {

// The sprite child's renderer comes first, since that is where a 2D character is drawn. The result
// is null if neither object has one.
Engine::Renderer* shownRenderer(const Char& figure) {
    Engine::Renderer* own = figure.spriteChild ? figure.spriteChild->get<Engine::Renderer>() : nullptr;
    return own ? own : figure.get<Engine::Renderer>();
}

/// Returns 0, with a warning, if the object has no constant ID and so can't be found again when loading.
int numberOf(const Engine::Component& saved, const char* what, const Char& figure) {
    const int constantID = Serializer::GetConstantID(&saved.object(), false);
    if (!constantID)
        VekDebug::LogWarning(std::string("The ") + (figure.IsPlayer() ? "Player" : "NPC") + "'s " + what + ", " +
                                 saved.object().name() + ", was not saved because it has no Constant ID",
                             const_cast<Engine::Component*>(&saved));
    return constantID;
}

}

void Char::Save(NPCData& data) {
    // A custom state is recorded only if the animator's object has a Remember component. Otherwise
    // the character is not put back into that state on loading.
    data.inCustomCharState = charState == CharState::Custom && GetAnimator() && GetAnimator()->get<Remember>();
    data.walkSpeed = walkSpeedScale;
    data.runSpeed = runSpeedScale;
    data.walkSound = AssetLoader::GetAssetInstanceID(walkSound);
    data.runSound = AssetLoader::GetAssetInstanceID(runSound);
    data.portraitGraphic = AssetLoader::GetAssetInstanceID(portraitIcon.texture);
    // Asks for language 0 rather than the language in use, since Load passes this text to SetName
    // as the label itself. Without a label this is the object's name.
    data.speechLabel = GetName(0);
    data.displayLineID = displayLineID;
    data.lockDirection = lockDirection;
    data.lockScale = lockScale;
    data.spriteDirection = GetSpriteDirectionToSave();
    data.spriteScale = spriteScale;
    data.spriteDirectionData = spriteDirectionData().SaveData();
    SavePath(data);
    SaveSorting(data);
    SaveHead(data);
    data.leftHandIKState = LeftHandIKController().CreateSaveData();
    data.rightHandIKState = RightHandIKController().CreateSaveData();
}

void Char::Load(const NPCData& data) {
    walkSpeedScale = data.walkSpeed;
    runSpeedScale = data.runSpeed;
    walkSound = AssetLoader::Restore(walkSound, data.walkSound);
    runSound = AssetLoader::Restore(runSound, data.runSound);
    portraitIcon.texture = AssetLoader::Restore(portraitIcon.texture, data.portraitGraphic);
    SetName(data.speechLabel, data.displayLineID);

    lockDirection = data.lockDirection;
    lockScale = data.lockScale;
    // Values that aren't locked are not restored.
    if (lockDirection) spriteDirection = data.spriteDirection.text();
    if (lockScale) spriteScale = data.spriteScale;

    // Has to come before LoadPath, because Halt would take the character off the path just
    // restored.
    Halt();
    ForceIdle();
    LoadPath(data);
    LoadHead(data);
    LeftHandIKController().LoadData(data.leftHandIKState.text());
    RightHandIKController().LoadData(data.rightHandIKState.text());
    LoadSorting(data);
    spriteDirectionData().LoadData(data.spriteDirectionData);
    // Has to come after LoadPath, because SetPath turns Custom into Idle, and after ForceIdle.
    if (data.inCustomCharState) charState = CharState::Custom;
}

// ---- Paths

void Char::SavePath(NPCData& data) const {
    const Nodes rest = RestOfPath();
    // On a forward path with nodes 0 to 2, a pause that has begun at node 2 leaves {-1, 2}. No
    // present path is saved then: this one goes into the last path, with target -1 and previous
    // node 2, so the pause doesn't start again on loading.
    const bool isOver = activePath && rest.target < 0;  // it pauses at the end
    const Paths* present = isOver ? nullptr : activePath.get();
    const Paths* last = isOver ? activePath.get() : GetLastPath();
    if (present) {
        data.targetNode = rest.target;
        data.prevNode = rest.prev;
        data.isRunning = isRunning;
        data.pathAffectY = present->affectY;
    }
    const bool isOwn = present && present == ownPath;
    // Either pathData or pathID describes the present path, never both. LoadPath tries pathData
    // first.
    data.pathData = isOwn ? Serializer::CreatePathData(*present) : "";
    data.pathID = present && !isOwn ? Serializer::GetConstantID(&present->object()) : 0;
    data.lastPathID = last ? Serializer::GetConstantID(&last->object()) : 0;
    data.lastTargetNode = isOver ? rest.target : GetLastTargetNode();
    data.lastPrevNode = isOver ? rest.prev : GetLastPrevNode();
}

void Char::LoadPath(const NPCData& data) {
    Paths* path = Serializer::returnComponent<Paths>(data.pathID);
    if (!data.pathData.empty() && ownPath) {
        // The nodes must be back before SetPath, which ends the present path if it is given an
        // empty one.
        Serializer::RestorePathData(ownPath, data.pathData);
        SetPath(ownPath, data.targetNode, data.prevNode, data.pathAffectY);
    } else if (path && path->HasNode(data.targetNode)) {  // the case may have been updated, and the path shortened
        SetPath(path, data.targetNode, data.prevNode);
    }
    if (activePath) {
        // SetPath has just chosen between running and walking by the path's own speed, so the
        // saved choice has to be set afterwards.
        isRunning = data.isRunning;
        isWalking = !isRunning;
    }
    // Comes after the SetPath calls, so that the saved values stand whatever those calls have
    // changed.
    SetLastPath(Serializer::returnComponent<Paths>(data.lastPathID), data.lastTargetNode, data.lastPrevNode);
}

// ---- Sorting

void Char::SaveSorting(NPCData& data) const {
    const FollowSortingMap* follower = GetFollowSortingMap();
    const Engine::Renderer* renderer = shownRenderer(*this);
    SortedParts::Place place;
    // The follower's sorting goes first. Without a follower or a renderer, the default place is
    // saved.
    if (follower)
        place = follower->Sorting();
    else if (renderer)
        place = {renderer->sortingOrder, renderer->sortingLayer};
    data.lockSorting = follower && follower->lockSorting;
    data.sortingOrder = place.order;
    data.sortingLayer = place.layer.name();

    const SceneSettings* scene = KickStarter::sceneSettings();
    const SortingMap* map = follower ? follower->GetSortingMap() : nullptr;
    // A map counts as the character's own if it isn't the scene's default, and then it needs an ID
    // to be found again.
    const bool isOwnMap = map && !(scene && scene->sortingMap == map);
    data.customSortingMapID = isOwnMap ? numberOf(*map, "SortingMap", *this) : 0;
    // If its own map has no ID, following is saved as off. Otherwise LoadSorting would see ID 0
    // with following on, and give the character the scene's map instead.
    data.followSortingMap = follower && follower->followSortingMap && (!isOwnMap || data.customSortingMapID);
}

void Char::LoadSorting(const NPCData& data) {
    const SortedParts::Place place{data.sortingOrder, Engine::SortingLayer::find(data.sortingLayer.text())};
    FollowSortingMap* follower = GetFollowSortingMap();
    // Without a follower nothing else manages the sorting, so it goes straight to the renderer.
    if (!follower) {
        if (Engine::Renderer* renderer = shownRenderer(*this)) {
            renderer->sortingOrder = place.order;
            renderer->sortingLayer = place.layer;
        }
        return;
    }
    if (data.lockSorting)
        follower->LockSorting(place);
    else
        follower->ReleaseSorting();
    follower->followSortingMap = data.followSortingMap;
    const SceneSettings* scene = KickStarter::sceneSettings();
    // Its own map takes precedence. With no ID and following off, the follower keeps the map it
    // has.
    if (data.customSortingMapID)
        follower->SetSortingMap(Serializer::returnComponent<SortingMap>(data.customSortingMapID));
    else if (scene && data.followSortingMap)
        follower->SetSortingMap(scene->sortingMap);
}

// ---- Head

void Char::SaveHead(NPCData& data) const {
    // Only a target set manually is saved; for other kinds of head facing the record says that the
    // head isn't turning.
    const Engine::Transform* head = headFacing == HeadFacing::Manual ? GetHeadTurnTarget() : nullptr;
    data.headTargetID = head ? numberOf(*head, "head-turning target Transform", *this) : 0;
    // Depends on the ID and not on the target, so a target without an ID is saved as no turning,
    // with a zero offset.
    data.isHeadTurning = data.headTargetID != 0;
    const Vector3 offset = data.isHeadTurning ? HeadTargetOffset() : Vector3(0);
    data.headTargetX = offset.x;
    data.headTargetY = offset.y;
    data.headTargetZ = offset.z;
}

void Char::LoadHead(const NPCData& data) {
    // If the ID no longer leads to an object, the head target is cleared, just as if none had been
    // saved.
    const ConstantID* target = data.isHeadTurning ? ConstantID::GetComponent(data.headTargetID) : nullptr;
    if (target)
        SetHeadTurnTarget(&target->transform(), {data.headTargetX, data.headTargetY, data.headTargetZ}, true);
    else
        ClearHeadTurnTarget(true);
}

}
