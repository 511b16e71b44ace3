/*
 * Sets up a scene when it is entered and answers questions about settings that a scene may
 * override. A normal entry runs OnStart, which places the player before any start list can run,
 * while a loaded game runs OnLoad, which starts the load list and leaves the player alone. The
 * setters for the navigation mesh, sorting map and tint map store the new reference and also
 * update what depends on it. The static perspective queries share one helper, which reads either
 * the current scene's override or the game's settings.
 */
#include "vekworks/scene/SceneSettings.h"

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/FollowSortingMap.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationManager.h"
#include "vekworks/navigation/SortingMap.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/sound/Sound.h"

namespace Vek {

void SceneSettings::OnInitGameEngine() {
    if (KickStarter::navigationManager()) KickStarter::navigationManager()->OnAwake(navMesh);
}

void SceneSettings::OnStart() {
    AssignPlayerStart();
    PlayStartCutscene();
}

// The order is fixed: the game's own list, then the event, then this scene's list. Listeners of
// the event therefore run before this scene's list begins.
void SceneSettings::PlayStartCutscene() {
    KickStarter::stateHandler().PlayGlobalOnStart();
    EventManager::Call_OnStartScene();
    RunStartCutscene();
}

// The source decides which field counts. With InScene and no cutscene assigned nothing runs, even
// if an asset is assigned.
void SceneSettings::RunStartCutscene() {
    if (actionListSource == ActionListSource::InScene) {
        if (cutsceneOnStart) cutsceneOnStart->Interact();
    } else if (actionListAssetOnStart) {
        actionListAssetOnStart->Interact();
    }
}

void SceneSettings::OnLoad() {
    if (actionListSource == ActionListSource::InScene) {
        if (cutsceneOnLoad) cutsceneOnLoad->Interact();
    } else if (actionListAssetOnLoad) {
        actionListAssetOnLoad->Interact();
    }
}

bool SceneSettings::IsBringingBack() const {
    return actionListSource == ActionListSource::InScene
               ? cutsceneOnLoad && cutsceneOnLoad->IsRunning()
               : KickStarter::actionListAssetManager().IsListRunning(actionListAssetOnLoad.get());
}

// ---- Player start

void SceneSettings::AssignPlayerStart() {
    // Finding no start is reported only if there is a player, since a scene without one has nobody
    // to place.
    if (PlayerStart* start = GetPlayerStart(KickStarter::saveSystem().CurrentPlayerID()))
        start->PlacePlayerAt();
    else if (KickStarter::player())
        VekDebug::LogWarning(
            "No default PlayerStart was found.  The Player and camera may not be set up correctly until one is "
            "defined in the Scene Manager.",
            this);
}

// The default start is left out of the search, so another start that matches the previous scene
// wins over it. The result is null if none matches and no default is assigned.
PlayerStart* SceneSettings::GetPlayerStart(int playerID) const {
    for (PlayerStart* start : Engine::Scenes::findAll<PlayerStart>())
        if (start != defaultPlayerStart && start->MatchesPreviousScene(playerID)) return start;
    return defaultPlayerStart;
}

// ---- Run-time changes

void SceneSettings::SetNavMesh(NavigationMesh& newNavMesh) {
    // The old mesh is turned off before the new one is turned on, so that the two don't overlap.
    // Passing the present mesh again is fine: it ends up turned on.
    if (navMesh) navMesh->TurnOff();
    newNavMesh.TurnOn();
    navMesh = &newNavMesh;
    newNavMesh.TurnOff();  // again, because a navigation engine may read the setting when the mesh turns on
    newNavMesh.TurnOn();
}

// The field is set before the followers are told, so that one that reads it finds the new map.
// Null is stored like any other value, and the followers are still told.
void SceneSettings::SetSortingMap(SortingMap* newSortingMap) {
    sortingMap = newSortingMap;
    for (FollowSortingMap* follower : KickStarter::stateHandler().followSortingMaps) follower->UpdateSortingMap();
}

void SceneSettings::SetTintMap(TintMap* newTintMap) {
    tintMap = newTintMap;
    for (FollowTintMap* follower : Engine::Scenes::findAll<FollowTintMap>()) follower->ResetTintMap();
}

void SceneSettings::PlayDefaultSound(Engine::AudioClip* audioClip, bool doLoop, bool avoidRestarting) {
    if (!audioClip) return;
    Engine::AudioSource* source = defaultSound ? defaultSound->audioSource() : nullptr;
    if (!source) {
        VekDebug::Log(
            "Cannot play audio '" + audioClip->name() +
                "' since no Default Sound is defined in the scene - please assign one in the Scene Manager.",
            this);
        return;
    }
    if (KickStarter::stateHandler().IsPaused() && !defaultSound->playWhilePaused)
        VekDebug::LogWarning("Cannot play audio '" + audioClip->name() + "' on Sound '" +
                                 defaultSound->object().name() +
                                 "' while the game is paused - check 'Play while game paused?' on the Sound "
                                 "component's Inspector.",
                             defaultSound);
    // A plain one-shot goes through playOnce and leaves the source's clip as it is. Other requests
    // replace the clip and use Play. With doLoop false and avoidRestarting true, a clip that is
    // already playing on the source meets neither condition and simply continues.
    if (!doLoop && !avoidRestarting) {
        defaultSound->SetMaxVolume();
        source->playOnce(audioClip);
    } else if (doLoop || source->clip != audioClip || !defaultSound->IsPlaying()) {
        source->clip = audioClip;
        defaultSound->Play(doLoop);
    }
}

float SceneSettings::GetVerticalReductionFactor() const {
    return overrideVerticalReductionFactor ? verticalReductionFactor
                                           : KickStarter::settingsManager().verticalReductionFactor;
}

// Negative IDs stand for no attribute and give null without a search.
InvVar* SceneSettings::GetAttribute(int ID) {
    return ID < 0 ? nullptr : firstWith(attributes, ID, &InvVar::id);
}

// ---- Camera perspective

bool SceneSettings::OverridesCameraPerspective() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!overrideCameraPerspective) return false;
    // Ticking the override is not enough, a value must differ too. movingTurning is compared only
    // in 2D: if scene and game are both ThreeD, different values there still give false.
    if (cameraPerspective != settings.cameraPerspective) return true;
    return cameraPerspective == Vek::CameraPerspective::TwoD && movingTurning != settings.movingTurning;
}

namespace {

struct Perspective {
    CameraPerspective cameraPerspective = CameraPerspective::ThreeD;
    MovingTurning movingTurning = MovingTurning::WorldSpace;

    // Both values must fit. A ThreeD scene whose movingTurning is Engine2D gives false for
    // Engine2D.
    bool is2D(MovingTurning way) const {
        return cameraPerspective == CameraPerspective::TwoD && movingTurning == way;
    }
};

// Takes both values from the same source, so a scene's perspective is not combined with the game's
// movingTurning. Without a current scene the game's settings apply.
Perspective present() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (scene && scene->overrideCameraPerspective) return {scene->cameraPerspective, scene->movingTurning};
    const SettingsManager& settings = KickStarter::settingsManager();
    return Perspective{settings.cameraPerspective, settings.movingTurning};
}

}

CameraPerspective SceneSettings::CameraPerspective() {
    return present().cameraPerspective;
}
bool SceneSettings::IsEngine2D() {
    return present().is2D(MovingTurning::Engine2D);
}
float SceneSettings::Distance(Engine::Vector3 from, Engine::Vector3 to) {
    // Copying z removes depth from the result. From (0, 0, 5) to (3, 4, 1) is 5 in engine 2D, but
    // about 6.4 otherwise. The parameter is a copy, so the caller's vector stays unchanged.
    if (IsEngine2D()) from.z = to.z;
    return glm::distance(from, to);
}
bool SceneSettings::IsTopDown() {
    return present().is2D(MovingTurning::TopDown);
}
// Engine 2D counts as screen space here, so of the 2D ways TopDown gives false.
bool SceneSettings::ActInScreenSpace() {
    return present().is2D(MovingTurning::ScreenSpace) || IsEngine2D();
}

}
