/*
 * Carries out the actions that animate a character, change its rendering, portrait or name, and
 * make it hold something or follow another. AssignValues has to come before Run, because Run works
 * on the runtime references and not on the objects set in the fields. Animation, rendering and
 * holding depend on the character's AnimEngine, while portrait and name can go to a PlayerData
 * record instead of a character in the scene. Where an action can last, GoesOn supplies a test for
 * whether it is still running and a way to end it.
 */
#include "vekworks/actions/CharacterActions.h"

#include "engine/core/ClassOf.h"
#include "engine/motion/Animator.h"
#include "engine/picture/Texture.h"
#include "vekworks/character/Player.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/records/PlayerData.h"

namespace Vek {

// ---- ActionCharAnim

std::shared_ptr<ActionCharAnim> ActionCharAnim::CreateNew_PlayCustom(Char* character, const std::string& clip2D,
                                                                     bool includeDirection, int layerInt,
                                                                     float fadeTime, bool waitUntilFinish,
                                                                     bool idleAfter) {
    auto made = std::make_shared<ActionCharAnim>();
    made->animChar = character;
    // The field method already defaults to PlayCustom, so only its counterpart for
    // parameter-driven animators needs setting.
    made->controllerMethod = CharControllerMethod::PlayCustom;
    made->clip2D = clip2D;
    made->includeDirection = includeDirection;
    made->layerInt = layerInt;
    made->fadeTime = fadeTime;
    made->willWait = waitUntilFinish;
    made->idleAfter = idleAfter;
    return made;
}

std::shared_ptr<ActionCharAnim> ActionCharAnim::CreateNew_SetStandard(Char* character, AnimStandard standard,
                                                                      const std::string& clip2D) {
    auto made = std::make_shared<ActionCharAnim>();
    made->animChar = character;
    // The choice is stored in both method and controllerMethod, because the character's engine
    // decides which of them applies.
    made->method = AnimMethodChar::SetStandard;
    made->controllerMethod = CharControllerMethod::SetStandard;
    made->standard = standard;
    made->clip2D = clip2D;
    return made;
}

std::shared_ptr<ActionCharAnim> ActionCharAnim::CreateNew_ResetToIdle(Char* character) {
    auto made = std::make_shared<ActionCharAnim>();
    made->animChar = character;
    made->method = AnimMethodChar::ResetToIdle;
    return made;
}

void ActionCharAnim::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // The engine comes after the base call, so it works on values that have already been assigned.
    // Without a character or an engine this step is skipped.
    if (AnimEngine* engine = runtimeAnimChar ? runtimeAnimChar->GetAnimEngine() : nullptr)
        engine->ActionCharAnimAssignValues(*this, parameters);
}

// Returns null after one warning if either the character or its engine is missing. Run then ends
// the action through Done().
AnimEngine* ActionCharAnim::Animation() {
    AnimEngine* engine = runtimeAnimChar ? runtimeAnimChar->GetAnimEngine() : nullptr;
    if (!runtimeAnimChar)
        LogWarning("Could not create animation engine!");
    else if (!engine)
        LogWarning("Could not create animation engine for " + runtimeAnimChar->object().name(), runtimeAnimChar);
    return engine;
}

float ActionCharAnim::Run() {
    AnimEngine* engine = Animation();
    return engine ? engine->ActionCharAnimRun(*this) : Done();
}

// doLoop wins over both play modes. Otherwise the layer picks the field: with layer Base,
// playModeBase PlayOnceAndClamp and playMode Loop, the result is PlayOnceAndClamp, since playMode
// counts only for parts of the body.
AnimPlayMode ActionCharAnim::ClipPlayMode() const {
    if (doLoop) return AnimPlayMode::Loop;
    if (layer != AnimLayer::Base) return playMode;
    return playModeBase == AnimPlayModeBase::Loop ? AnimPlayMode::Loop : AnimPlayMode::PlayOnceAndClamp;
}

Ongoing ActionCharAnim::GoesOn() const {
    if (!runtimeAnimChar) return {};
    // Only the Legacy engine derives the layer number from the layer field. For other engines
    // layerInt is used and isPart stays false, whatever layer contains.
    const bool isClip = runtimeAnimChar->animationEngine == AnimationEngine::Legacy;
    const bool isPart = isClip && layer != AnimLayer::Base;
    const int number = isClip ? AdvGame::GetAnimLayerInt(layer) : layerInt;
    // A whole-body animation counts as playing only while the character is in the Custom state, so
    // a change of state ends the wait even if the clip is still in its first run. A clip on a part
    // of the body ignores the state, because the rest of the character carries on meanwhile.
    const auto isPlaying = [number, isPart, character = runtimeAnimChar](const Engine::Animator& a) {
        return character && (isPart || character->charState == CharState::Custom) && a.isInFirstRun(number);
    };
    return {runtimeAnimChar->GetAnimator(), isPlaying, [number](Engine::Animator& a) { a.endFirstRun(number); }};
}

// ---- ActionCharRender

float ActionCharRender::Run() {
    if (!runtimeChar) return 0;
    // Sorting is applied directly to the character, so it works even without an engine. With
    // NoChange none of the three branches is taken.
    if (renderLock_sorting == RenderLock::Release)
        runtimeChar->ReleaseSorting();
    else if (renderLock_sorting == RenderLock::Set && mapType == SortingMapType::OrderInLayer)
        runtimeChar->SetSorting(sortingOrder);
    else if (renderLock_sorting == RenderLock::Set)
        runtimeChar->SetSorting(sortingLayer);
    // The engine receives the whole action, and the locks for scale, direction and sorting map are
    // left to it.
    AnimEngine* engine = runtimeChar->GetAnimEngine();
    return engine ? engine->ActionCharRenderRun(*this) : 0;
}

// ---- ActionCharPortrait, ActionCharRename

namespace {

/// The record of a player other than the active one; null for everyone else.
PlayerData* recordOfInactive(bool isPlayer, int playerID) {
    SaveSystem& saves = KickStarter::saveSystem();
    // Suppose player 1 is active: ID 2 leads to that player's record, while 1 and the default -1
    // give null. If players can't be switched, the result is always null.
    const bool isInactive =
        isPlayer && playerID >= 0 && SettingsManager::CanSwitchPlayers() && playerID != saves.CurrentPlayerID();
    return isInactive ? saves.GetPlayerData(playerID) : nullptr;
}

}

void ActionCharPortrait::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Run needs the number itself to find a saved record when the player has no character in the
    // scene, so the parameter is read as an integer here too.
    if (isPlayer) playerID = AssignInteger(parameters, parameterID, playerID);
}

float ActionCharPortrait::Run() {
    if (!newPortraitGraphic) return 0;
    // A character in the scene takes precedence, and the record is changed only without one. The
    // record keeps the asset's ID, not the texture.
    if (runtimeChar)
        runtimeChar->portraitIcon.ReplaceTexture(newPortraitGraphic);
    else if (PlayerData* record = recordOfInactive(isPlayer, playerID))
        record->playerPortraitGraphic = AssetLoader::GetAssetInstanceID(newPortraitGraphic);
    return 0;
}

void ActionCharRename::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // The -1 stands for no parameter: the player comes from playerID alone.
    runtimeChar = isPlayer ? AssignPlayer(playerID, parameters, -1) : AssignFile(_charID, _char.get());
}

float ActionCharRename::Run() {
    if (newName.empty()) return 0;
    if (runtimeChar) runtimeChar->SetName(newName, lineID);
    // Unlike the portrait, the name goes to both places if an inactive player is also in the
    // scene. The line ID is stored along with it, so name and translation stay together.
    if (PlayerData* record = recordOfInactive(isPlayer, playerID)) {
        record->playerSpeechLabel = newName;
        record->playerDisplayLineID = lineID;
    }
    return 0;
}

// ---- ActionCharHold

void ActionCharHold::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    runtimeChar =
        isPlayer ? AssignPlayer(playerID, parameters, playerParameterID) : AssignFile(_charID, _char.get());
}

float ActionCharHold::Run() {
    if (!runtimeChar) {
        LogWarning("No character assigned!");
        return 0;
    }
    const AnimEngine* engine = runtimeChar->GetAnimEngine();
    if (!engine || !engine->ActionCharHoldPossible()) return 0;
    if (charHoldMethod == CharHoldMethod::ParentObjectToHand) {
        // Local angles are relative to the parent, so they are set only after HoldObject has
        // reported success.
        if (runtimeChar->HoldObject(loadedObject, hand)) loadedObject->transform().setLocalEuler(localEulerAngles);
    } else if (engine->IKEnabled()) {
        IKLimbController& limb = runtimeChar->HandIKController(hand);
        // Both kinds of release work without an object, and only ReleaseInstantly passes true to
        // Clear. SetTarget does nothing if no object was found.
        if (ikHoldMethod != IKHoldMethod::SetTarget)
            limb.Clear(ikHoldMethod == IKHoldMethod::ReleaseInstantly);
        else if (loadedObject)
            limb.AddTarget(&loadedObject->transform(), ikTransitionCurve, false);
    }
    return 0;
}

Ongoing ActionCharHold::GoesOn() const {
    // Parenting is complete when Run returns, so there is nothing to wait for. Only a hand moved
    // by IK has a transition, and the lambdas copy hand so that they don't depend on this action.
    if (charHoldMethod == CharHoldMethod::ParentObjectToHand) return {};
    return {runtimeChar.get(), [hand = hand](Char& c) { return c.HandIKController(hand).IsInTransition(); },
            [hand = hand](Char& c) { c.HandIKController(hand).EndTransition(); }};
}

// ---- ActionCharFollow

std::shared_ptr<ActionCharFollow> ActionCharFollow::CreateNew_Stop(NPC* npcToMove) {
    auto made = std::make_shared<ActionCharFollow>();
    made->npcToMove = npcToMove;
    made->followType = FollowType::StopFollowing;
    return made;
}

void ActionCharFollow::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // If players can't be switched, movePlayer is ignored and runtimeNpcToMove keeps the value it
    // had. Both player IDs come straight from the fields, as no parameters are passed on.
    if (movePlayer && SettingsManager::CanSwitchPlayers())
        runtimeNpcToMove = AssignPlayer(movePlayerID, nullptr, -1);
    if (followPlayer) runtimeCharToFollow = AssignPlayer(followPlayerID, nullptr, -1);
    // Stopping needs no target, so the checks below apply only to starting.
    if (!runtimeNpcToMove || followType == FollowType::StopFollowing) return;
    if (runtimeNpcToMove == runtimeCharToFollow)
        LogWarning("The character " + runtimeNpcToMove->object().name() + " cannot follow themselves!",
                   runtimeNpcToMove);
    else if (runtimeNpcToMove->IsActivePlayer())
        LogWarning("The active Player cannot follow another character.", runtimeNpcToMove);
    else
        return;
    // Reached only after one of the two warnings. Clearing the reference makes Run do nothing, and
    // it has to come last because the warnings still use the character's name.
    runtimeNpcToMove = nullptr;
}

float ActionCharFollow::Run() {
    if (!runtimeNpcToMove) return 0;
    if (followType == FollowType::StopFollowing)
        runtimeNpcToMove->StopFollowing();
    else if (runtimeCharToFollow)
        runtimeNpcToMove->FollowAssign(runtimeCharToFollow, runtimeCharToFollow->IsActivePlayer(), updateFrequency,
                                       followDistance, followDistanceMax, faceWhenIdle, randomDirection,
                                       followAcrossScenes);
    return 0;
}

}
