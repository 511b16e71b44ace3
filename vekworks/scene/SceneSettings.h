#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/inventory/InvVar.h"

namespace Engine {
class AudioClip;
}

namespace Vek {

class ActionListAsset;
class Cutscene;
class ManagerPackage;
class NavigationMesh;
class PlayerStart;
class Sound;
class SortingMap;
class TintMap;

ENUMERATION(Vek_NavigationMethod, EngineNavigation, meshCollider, PolygonCollider, Custom)

/// Settings of a single scene. Belongs on its engine object.
class SceneSettings : public Engine::Component {
public:
    COMPONENT(SceneSettings)

    FIELD(ActionListSource, actionListSource, ActionListSource::InScene);
    FIELD(Engine::Ref<Cutscene>, cutsceneOnStart);
    FIELD(Engine::Ref<Cutscene>, cutsceneOnLoad);
    FIELD(Engine::Ref<Cutscene>, cutsceneOnVarChange);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnStart);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnLoad);
    FIELD(Engine::Ref<ActionListAsset>, actionListAssetOnVarChange);
    FIELD(Engine::Ref<PlayerStart>, defaultPlayerStart);
    FIELD(Vek_NavigationMethod, navigationMethod, Vek_NavigationMethod::PolygonCollider);
    FIELD(std::string, customNavigationClass);  // for Custom
    FIELD(Engine::Ref<NavigationMesh>, navMesh);
    FIELD(Engine::Ref<SortingMap>, sortingMap);
    FIELD(Engine::Ref<Sound>, defaultSound);
    FIELD(Engine::Ref<TintMap>, tintMap);
    FIELD(std::vector<InvVar>, attributes);  // custom properties for the game
    FIELD(Engine::Ref<ManagerPackage>, requiredManagerPackage);
    FIELD(bool, overrideVerticalReductionFactor);  // otherwise the game's settings apply, as for the perspective
    FIELD(float, verticalReductionFactor, 0.7f);   // of the speed up and down the screen
    FIELD(float, sharedLayerSeparationDistance, 0.001f);  // in depth, between characters that are sorted alike
    FIELD(bool, overrideCameraPerspective);
    FIELD(Vek::CameraPerspective, cameraPerspective, Vek::CameraPerspective::TwoD);
    FIELD(MovingTurning, movingTurning, MovingTurning::Engine2D);

    void OnInitGameEngine();
    void OnStart();               // entered normally
    void OnLoad();                // entered by loading a game
    bool IsBringingBack() const;  // the list that OnLoad has started is running
    void RunStartCutscene();      // only that of this scene

    /// The start for the previous scene, otherwise the default one.
    PlayerStart* GetPlayerStart(int playerID) const;
    void SetNavMesh(NavigationMesh& newNavMesh);
    void SetSortingMap(SortingMap* newSortingMap);
    void SetTintMap(TintMap* newTintMap);
    /// Uses the default sound. `avoidRestarting` does nothing if the clip is already playing.
    void PlayDefaultSound(Engine::AudioClip* audioClip, bool doLoop, bool avoidRestarting = false);
    float GetVerticalReductionFactor() const;
    InvVar* GetAttribute(int ID);

    bool OverridesCameraPerspective() const;
    // For the current scene.
    static Vek::CameraPerspective CameraPerspective();
    static bool ActInScreenSpace();
    static bool IsEngine2D();
    static bool IsTopDown();
    /// Without depth in engine 2D, where that only tells which picture is in front.
    static float Distance(Engine::Vector3 from, Engine::Vector3 to);

private:
    void AssignPlayerStart();
    void PlayStartCutscene();  // first the game's start list, if it is due
};

}
