#include "vekworks/save/remember/RememberTransform.h"

#include "engine/core/Numbers.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/character/Rotation.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/Serializer.h"

namespace Vek {

using Engine::SceneObject;
using Engine::Vector3;

TransformData RememberTransform::SaveTransformData() const {
    TransformData data;
    data.objectID = constantID;
    data.savePrevented = savePrevented;
    const Engine::Transform& place = transform();
    if (transformSpace == GlobalLocal::Global || transformSpace == GlobalLocal::Local) {
        const bool isGlobal = transformSpace == GlobalLocal::Global;
        const Vector3 position = isGlobal ? place.position() : place.localPosition();
        const Vector3 angles = Engine::eulerOf(RotationOf(object(), isGlobal));
        data.LocX = position.x, data.LocY = position.y, data.LocZ = position.z;
        data.RotX = angles.x, data.RotY = angles.y, data.RotZ = angles.z;
    }
    const Vector3 scale = place.localScale();
    data.ScaleX = scale.x, data.ScaleY = scale.y, data.ScaleZ = scale.z;
    data.bringBack = saveScenePresence;
    data.assetAddress = saveScenePresence ? assetAddress : "";
    data.linkedPrefabID = saveScenePresence ? linkedPrefabID : 0;
    const SceneObject* parent = object().parent();
    if (!saveParent || !parent || SaveHand(data)) return data;
    data.parentID = Serializer::GetConstantID(parent, false);
    if (!data.parentID)
        VekDebug::LogWarning("Could not save " + object().name() + "'s parent since it has no Constant ID", &object());
    return data;
}

/// False for what no hand holds.
bool RememberTransform::SaveHand(TransformData& data) const {
    const SceneObject& hand = *object().parent();
    const Char* holder = hand.parent() ? hand.parent()->getAbove<Char>() : nullptr;
    if (!holder) return false;
    const bool isLeft = holder->leftHandBone && &holder->leftHandBone->object() == &hand;
    if (!isLeft && (!holder->rightHandBone || &holder->rightHandBone->object() != &hand)) return false;
    const int holderID = Serializer::GetConstantID(&holder->object(), false);
    if (const auto* player = dynamic_cast<const Player*>(holder)) {
        const SettingsManager* settings = KickStarter::settingsManager();
        const bool isAnother = settings && settings->playerSwitching == PlayerSwitching::Allow &&
                               player != KickStarter::player();
        data.parentIsPlayer = true;
        if (isAnother) data.parentPlayerID = player->ID;
    } else if (holderID) {
        data.parentIsNPC = true;
        data.parentID = holderID;
    } else {
        return false;
    }
    data.heldHand = isLeft ? Hand::Left : Hand::Right;
    return true;
}

void RememberTransform::LoadTransformData(const TransformData& data) {
    savePrevented = data.savePrevented;
    if (savePrevented) return;
    LoadParent(data);
    const Vector3 position(data.LocX, data.LocY, data.LocZ), angles(data.RotX, data.RotY, data.RotZ);
    if (transformSpace == GlobalLocal::Global) {
        transform().setPosition(position);
        SetRotation(object(), Engine::rotationOf(angles));
    } else if (transformSpace == GlobalLocal::Local) {
        transform().setLocalPosition(position);
        SetRotation(object(), Engine::rotationOf(angles), false);
    }
    transform().setLocalScale({data.ScaleX, data.ScaleY, data.ScaleZ});
}

void RememberTransform::LoadParent(const TransformData& data) {
    const auto giveTo = [&](const Char* holder) {
        if (!holder) return;
        const auto& hand = data.heldHand == Hand::Left ? holder->leftHandBone : holder->rightHandBone;
        if (hand) object().setParent(&hand->object());
    };
    if (data.parentIsPlayer) {
        SettingsManager* settings = KickStarter::settingsManager();
        const PlayerPrefab* other =
            data.parentPlayerID >= 0 && settings ? settings->GetPlayerPrefab(data.parentPlayerID) : nullptr;
        giveTo(data.parentPlayerID < 0 ? KickStarter::player() : other ? other->GetSceneInstance() : nullptr);
    } else if (data.parentID) {
        const ConstantID* parent = ConstantID::GetComponent(data.parentID);
        if (!parent) return;
        if (!data.parentIsNPC)
            object().setParent(&parent->object());
        else
            giveTo(parent->get<NPC>());
    } else if (saveParent) {
        object().setParent(nullptr);
    }
}

void RememberTransform::OnSpawn() {
    if (!linkedPrefabID) return;
    const int id = LevelStorage::UnusedID(instanceID());
    for (ConstantID* one : object().getAll<ConstantID>()) one->constantID = id;
    VekDebug::Log("Spawned new instance of " + object().name() + ", given new ID: " + Engine::textOfNumber(id), this);
}

}
