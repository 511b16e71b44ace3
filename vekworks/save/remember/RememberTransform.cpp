/*
 * Saves where an object is and what it hangs on, and puts it back there. A parent is recorded as a
 * character's hand if possible, otherwise by its constant ID. SaveHand and LoadParent must agree
 * on how the fields are used: parentIsPlayer is checked first, then parentID, with parentIsNPC
 * telling whether that means a hand or the object itself. Loading sets the parent before the
 * placement.
 */
#include "vekworks/save/remember/RememberTransform.h"

#include "engine/core/Numbers.h"
#include "vekworks/character/NPC.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/PlayerPrefab.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/Placement.h"

namespace Vek {

using Engine::SceneObject;

TransformData RememberTransform::SaveTransformData() const {
    TransformData data;
    data.objectID = constantID;
    data.savePrevented = savePrevented;
    savePlacement(data, object(), transformSpace == GlobalLocal::Global);
    data.bringBack = saveScenePresence;
    data.assetAddress = saveScenePresence ? assetAddress : "";
    data.linkedPrefabID = saveScenePresence ? linkedPrefabID : 0;
    const SceneObject* parent = object().parent();
    if (!parent) return data;
    const bool isWithPlayer = object().getAbove<Player>();  // what they hold would be lost otherwise
    const bool isHeld = (saveParent || isWithPlayer) && SaveHand(data);
    // A held object is already fully described by its holder and hand. An object that is with the
    // player but not in a hand gets no parent entry unless saveParent is on.
    if (isHeld || !saveParent) return data;
    data.parentID = Serializer::GetConstantID(parent, false);
    if (!data.parentID)
        VekDebug::LogWarning("Could not save " + object().name() + "'s parent since it has no Constant ID",
                             &object());
    return data;
}

/// False if the object isn't held by a character.
bool RememberTransform::SaveHand(TransformData& data) const {
    // The caller has made sure that there is a parent. The search for the character starts one
    // level above it, so an object attached directly to the character's root doesn't count as held
    // by that character.
    const SceneObject& hand = *object().parent();
    const Char* holder = hand.parent() ? hand.parent()->getAbove<Char>() : nullptr;
    if (!holder) return false;
    const bool isLeft = holder->leftHandBone && &holder->leftHandBone->object() == &hand;
    if (!isLeft && (!holder->rightHandBone || &holder->rightHandBone->object() != &hand)) return false;
    const int holderID = Serializer::GetConstantID(&holder->object(), false);
    if (const auto* player = dynamic_cast<const Player*>(holder)) {
        data.parentIsPlayer = true;
        // The ID is written only for a player other than the current one. LoadParent takes a
        // negative parentPlayerID to mean whoever is the current player when loading.
        if (SettingsManager::CanSwitchPlayers() && player->ID != KickStarter::saveSystem().CurrentPlayerID())
            data.parentPlayerID = player->ID;
    } else if (holderID) {
        data.parentIsNPC = true;
        data.parentID = holderID;
    } else {
        // A holder without a constant ID couldn't be found again, so the caller falls back on the
        // parent's own ID if saveParent is on.
        return false;
    }
    data.heldHand = isLeft ? Hand::Left : Hand::Right;
    return true;
}

void RememberTransform::LoadTransformData(const TransformData& data) {
    savePrevented = data.savePrevented;
    if (savePrevented) return;
    LoadParent(data);
    // Comes after LoadParent because local values are relative to the parent, and a change of
    // parent afterwards could move the object.
    loadPlacement(data, object(), transformSpace == GlobalLocal::Global);
}

/// If the record has none: also what a player has taken since, but not what belongs to their figure.
bool RememberTransform::LeavesParent() const {
    // Being persistent or having its presence saved marks an object as something that can exist
    // apart from the figure. Other parts below a player stay attached unless saveParent is on.
    const bool isTaken = saveScenePresence || SceneObjectExtensions::IsPersistent(&object());
    return saveParent || (isTaken && object().getAbove<Player>());
}

void RememberTransform::LoadParent(const TransformData& data) {
    const auto giveTo = [&](const Char* holder) {
        if (!holder) return;
        // Anything but Left means the right hand. If the character has no such bone, the object
        // keeps its present parent.
        const auto& hand = data.heldHand == Hand::Left ? holder->leftHandBone : holder->rightHandBone;
        if (hand) object().setParent(&hand->object());
    };
    if (data.parentIsPlayer && data.parentPlayerID < 0) {
        giveTo(KickStarter::player());
    } else if (data.parentIsPlayer) {
        const PlayerPrefab* other = KickStarter::settingsManager().GetPlayerPrefab(data.parentPlayerID);
        if (other) giveTo(other->GetSceneInstance());
    } else if (data.parentID) {
        const ConstantID* parent = ConstantID::GetComponent(data.parentID, object().scene(), true);
        // The scene is searched first and the wider search is only the fallback. If that fails
        // too, the parent stays unchanged instead of being cleared.
        if (!parent) parent = Serializer::FindEvenInactive(data.parentID);
        if (!parent) return;
        if (!data.parentIsNPC)
            object().setParent(&parent->object());
        else
            giveTo(parent->get<NPC>());
    } else if (LeavesParent()) {
        object().setParent(nullptr);
    }
}

void RememberTransform::OnSpawn() {
    if (!linkedPrefabID) return;
    const int id = LevelStorage::UnusedID(instanceID());
    // The components on the object get the same new ID, this one included, since it is a
    // ConstantID itself. Copies would otherwise share the template's ID and their records couldn't
    // be told apart.
    for (ConstantID* one : object().getAll<ConstantID>()) one->constantID = id;
    VekDebug::Log("Spawned new instance of " + object().name() + ", given new ID: " + Engine::textOfNumber(id),
                  this);
}

}
