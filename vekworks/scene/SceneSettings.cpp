#include "vekworks/scene/SceneSettings.h"

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/navigation/NavigationManager.h"

namespace Vek {

void SceneSettings::OnInitGameEngine() {
    if (KickStarter::navigationManager()) KickStarter::navigationManager()->OnAwake(navMesh);
}

void SceneSettings::OnStart() {
    PlayStartCutscene();
}

void SceneSettings::PlayStartCutscene() {
    if (KickStarter::stateHandler()) KickStarter::stateHandler()->PlayGlobalOnStart();
    if (KickStarter::eventManager()) KickStarter::eventManager()->Call_OnStartScene();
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

// ---- 2D or 3D

bool SceneSettings::OverridesCameraPerspective() const {
    const SettingsManager* settings = KickStarter::settingsManager();
    if (!overrideCameraPerspective || !settings) return false;
    if (cameraPerspective != settings->cameraPerspective) return true;
    return cameraPerspective == Vek::CameraPerspective::TwoD && movingTurning != settings->movingTurning;
}

namespace {

struct Perspective {
    CameraPerspective cameraPerspective = CameraPerspective::ThreeD;
    MovingTurning movingTurning = MovingTurning::WorldSpace;

    bool is2D(MovingTurning way) const {
        return cameraPerspective == CameraPerspective::TwoD && movingTurning == way;
    }
};

Perspective present() {
    const SceneSettings* scene = KickStarter::sceneSettings();
    if (scene && scene->overrideCameraPerspective) return {scene->cameraPerspective, scene->movingTurning};
    const SettingsManager* settings = KickStarter::settingsManager();
    return settings ? Perspective{settings->cameraPerspective, settings->movingTurning} : Perspective();
}

}

CameraPerspective SceneSettings::CameraPerspective() {
    return present().cameraPerspective;
}
bool SceneSettings::IsEngine2D() {
    return present().is2D(MovingTurning::Engine2D);
}
bool SceneSettings::IsTopDown() {
    return present().is2D(MovingTurning::TopDown);
}
bool SceneSettings::ActInScreenSpace() {
    return present().is2D(MovingTurning::ScreenSpace) || IsEngine2D();
}

}
