#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"

namespace Engine {
class Scene;
}

// Actions that change and open scenes.
namespace Vek {

class ActionScene final : public Action {
public:
    ACTION(
        ActionScene, Scene, "Switch",
        "Moves the Player to a new scene. The current frame can be kept over the screen until the new scene shows.")
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    INPUT(int, sceneNumber, sceneNumberParameterID);
    INPUT(std::string, sceneName, sceneNameParameterID);
    FIELD(bool, assignScreenOverlay);
    FIELD(bool, onlyPreload);
    FIELD(bool, relativePosition);  // the player stands to the next scene's start as it does to the marker now
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);
    FIELD(bool, forceReload);

    static std::shared_ptr<ActionScene> CreateNew_Switch(int newSceneIndex, bool forceReload,
                                                         bool overlayCurrentScreen);
    static std::shared_ptr<ActionScene> CreateNew_Switch(const std::string& newSceneName, bool forceReload,
                                                         bool overlayCurrentScreen);
    static std::shared_ptr<ActionScene> CreateNew_PreloadOnly(int preloadSceneIndex);
    static std::shared_ptr<ActionScene> CreateNew_PreloadOnly(const std::string& preloadSceneName);

    /// A list of a scene ends with its scene.
    int NumSockets() const override { return onlyPreload || isAssetFile ? 1 : 0; }
    int GetNextOutputIndex() override { return NumSockets() > 0 ? 0 : -1; }
    float Run() override;

private:
    template <class Scene>
    void GoTo(const Scene& scene);
};

class ActionSceneSwitchPrevious final : public Action {
public:
    ACTION(
        ActionSceneSwitchPrevious, Scene, "Switch previous",
        "Moves the Player to the previously-loaded scene. By default, the screen will cut to black during the "
        "transition, but the last frame of the current scene can instead be overlayed. This allows for cinematic "
        "effects: if the next scene fades in, it will cause a crossfade effect; if the next scene doesn't fade, it "
        "will cause a straight cut.")
    FIELD(bool, useActivePlayer);  // the one that the player was in, if players can be switched
    FIELD(bool, assignScreenOverlay);
    FIELD(bool, onlyPreload);
    FIELD(bool, relativePosition);
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);

    static std::shared_ptr<ActionSceneSwitchPrevious> CreateNew(bool overlayCurrentScreen);

    int NumSockets() const override { return onlyPreload ? 1 : 0; }
    float Run() override;

private:
    template <class Scene>
    void GoTo(const Scene& scene);
};

ENUMERATION(SceneAddRemove, Add, Remove)

/// Opens a scene beside the present one, or closes one, and waits until that has happened.
class ActionSceneAdd final : public Action {
public:
    ACTION(ActionSceneAdd, Scene, "Add or remove",
           "Adds or removes a scene without affecting any other open scenes.")
    FIELD(SceneAddRemove, sceneAddRemove, SceneAddRemove::Add);
    FIELD(bool, runCutsceneOnStart);
    FIELD(bool, runCutsceneIfAlreadyOpen);  // with runCutsceneOnStart alone
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    INPUT(int, sceneNumber, sceneNumberParameterID);
    INPUT(std::string, sceneName, sceneNameParameterID);

    static std::shared_ptr<ActionSceneAdd> CreateNew_Add(int newSceneIndex, bool runCutsceneOnStart);
    static std::shared_ptr<ActionSceneAdd> CreateNew_Add(const std::string& newSceneName, bool runCutsceneOnStart);
    static std::shared_ptr<ActionSceneAdd> CreateNew_Remove(int removeSceneIndex);
    static std::shared_ptr<ActionSceneAdd> CreateNew_Remove(const std::string& removeSceneName);

    float Run() override;

private:
    template <class Scene>
    void Change(const Scene& scene);
    void Await(const std::string& name);
    void StopListening();
    void OnSceneLoaded(Engine::Scene& scene);
    void OnSceneUnloaded(Engine::Scene& scene);

    std::string awaitedScene;
    bool awaitingCallback = false;
    int numIterations = 0;
};

ENUMERATION(SceneToCheck, Current, Previous)

class ActionSceneCheck final : public ActionCheck {
public:
    ACTION(ActionSceneCheck, Scene, "Check", "Queries either the current scene, or the last one visited.")
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    FIELD(SceneToCheck, sceneToCheck, SceneToCheck::Current);
    /// With a player: 0 by number, 1 by name, 2 whether that is the present scene.
    FIELD(int, chooseSceneByPlayerSwitching, -1);
    INPUT(int, sceneNumber, sceneNumberParameterID);
    INPUT(std::string, sceneName, sceneNameParameterID);       // previous and "": is it the game's first scene?
    INPUT(int, playerID, playerParameterID, -1);               // -1 for the game's scene
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);  // or NotEqualTo

    static std::shared_ptr<ActionSceneCheck> CreateNew(const std::string& sceneName, SceneToCheck sceneToCheck);
    static std::shared_ptr<ActionSceneCheck> CreateNew(int sceneNumber, SceneToCheck sceneToCheck);

    bool CheckCondition() override;
};

class ActionSceneCheckAttribute final : public ActionCheck {
public:
    ACTION(ActionSceneCheckAttribute, Scene, "Check attribute",
           "Queries the value of a scene attribute declared in the Scene Manager.")
    FIELD(int, attributeID, -1);
    FIELD(int, intValue);
    FIELD(float, floatValue);
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FIELD(BoolValue, boolValue, BoolValue::True);
    FIELD(BoolCondition, boolCondition, BoolCondition::EqualTo);  // also of texts
    FIELD(std::string, stringValue);
    FIELD(bool, checkCase, true);
    FIELD(Engine::Ref<SceneSettings>, sceneSettings);  // none for those of the present scene

    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, bool value);
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, int value,
                                                                IntCondition condition = IntCondition::EqualTo);
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, float value,
                                                                IntCondition condition = IntCondition::EqualTo);
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, const std::string& value,
                                                                bool isCaseSensitive = false);

    void AssignParentList(ActionList* list) override;
    int GetNextOutputIndex() override;
    bool CheckCondition(const InvVar* attribute);
};

}
