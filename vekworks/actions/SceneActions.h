/*
 * Offers list actions that switch the scene, return to the previous one, open or close additional
 * scenes, and branch on a scene or its attributes. Where a scene can be chosen, chooseSceneBy says
 * whether sceneNumber or sceneName counts. An action is made by a static CreateNew function or
 * filled in through its fields. Those derived from Action do their work in Run, those from
 * ActionCheck only answer, through CheckCondition or GetNextOutputIndex.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/Conditions.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scenery/Marker.h"

namespace Engine {
// A declaration suffices, since the event handlers below take the scene by reference.
class Scene;
}

// Actions that switch, open and check scenes.
namespace Vek {

// Does its work in a single call of Run and doesn't wait for the scene. With onlyPreload set,
// forceReload, assignScreenOverlay and relativePosition have no effect.
class ActionScene final : public Action {
public:
    ACTION(
        ActionScene, Scene, "Switch",
        "Moves the Player to a new scene. The current picture can stay on the screen until the new scene appears.")
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    // Read only if chooseSceneBy is Number. A negative value makes Run do nothing.
    INPUT(int, sceneNumber, sceneNumberParameterID);
    // Read only if chooseSceneBy is Name. Its tokens are converted when the action runs, and an
    // empty name makes Run do nothing.
    INPUT(std::string, sceneName, sceneNameParameterID);
    FIELD(bool, assignScreenOverlay);  // the last picture stays until the new scene fades in
    FIELD(bool, onlyPreload);          // loads the scene in advance, for a later switch
    FIELD(bool, relativePosition);     // keeps the player's offset from the marker at the next scene's start
    // GoTo uses runtimeRelativeMarker, not relativeMarker. If it is null, the switch goes ahead
    // without an offset.
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);
    FIELD(bool, forceReload);  // also if the scene is already open

    static std::shared_ptr<ActionScene> CreateNew_Switch(int newSceneIndex, bool forceReload,
                                                         bool overlayCurrentScreen);
    static std::shared_ptr<ActionScene> CreateNew_Switch(const std::string& newSceneName, bool forceReload,
                                                         bool overlayCurrentScreen);
    static std::shared_ptr<ActionScene> CreateNew_PreloadOnly(int preloadSceneIndex);
    static std::shared_ptr<ActionScene> CreateNew_PreloadOnly(const std::string& preloadSceneName);

    /// Changing the scene ends the scene's own lists, so nothing can follow.
    int NumSockets() const override { return onlyPreload || isAssetFile ? 1 : 0; }
    // Follows output 0 if there is one; -1 stands for none. Deriving it from NumSockets keeps the
    // two in step.
    int GetNextOutputIndex() override { return NumSockets() > 0 ? 0 : -1; }
    float Run() override;

private:
    // Scene is a type parameter here, int or std::string, and not Engine::Scene.
    template <class Scene>
    void GoTo(const Scene& scene);
};

// Has no scene to choose: Run asks SceneChanger for the previous one and, if there is none, logs a
// warning and changes nothing.
class ActionSceneSwitchPrevious final : public Action {
public:
    ACTION(
        ActionSceneSwitchPrevious, Scene, "Switch previous",
        "Moves the Player to the previously-loaded scene. By default, the screen will cut to black during the "
        "transition, but the last frame of the current scene can instead be overlayed. This allows for cinematic "
        "effects: if the next scene fades in, it will cause a crossfade effect; if the next scene doesn't fade, it "
        "will cause a straight cut.")
    FIELD(bool, useActivePlayer);  // for player switching: the previous scene of the active player
    FIELD(bool, assignScreenOverlay);
    FIELD(bool, onlyPreload);  // ignored with relativePosition
    // Outweighs onlyPreload: with both set the scene changes, but the marker isn't used.
    FIELD(bool, relativePosition);
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);

    static std::shared_ptr<ActionSceneSwitchPrevious> CreateNew(bool overlayCurrentScreen);

    int NumSockets() const override { return onlyPreload ? 1 : 0; }
    float Run() override;

private:
    template <class Scene>
    void GoTo(const Scene& scene);
};

// Decides which SceneChanger function Change calls and which engine event Await subscribes to.
ENUMERATION(SceneAddRemove, Add, Remove)

/// Opens an additional scene or closes one, and waits until that is done, but at most 50 frames.
class ActionSceneAdd final : public Action {
public:
    ACTION(ActionSceneAdd, Scene, "Add or remove",
           "Adds or removes a scene without affecting any other open scenes.")
    FIELD(SceneAddRemove, sceneAddRemove, SceneAddRemove::Add);
    // The cutscene starts from the load event, even if the list has gone on by then. It has no
    // effect when removing.
    FIELD(bool, runCutsceneOnStart);
    FIELD(bool, runCutsceneIfAlreadyOpen);  // only applies with runCutsceneOnStart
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
    // The handlers call this themselves once their scene is reported, so a subscription serves a
    // single scene.
    void StopListening();
    void OnSceneLoaded(Engine::Scene& scene);
    void OnSceneUnloaded(Engine::Scene& scene);

    // Set by Await and compared with the name of each reported scene.
    std::string awaitedScene;
    // True from Await until the matching event. It stays true past the frame limit, and the next
    // start resets it.
    bool awaitingCallback = false;
    // Counts the calls of Run after the first while the event is awaited. Reaching 50 ends the
    // wait.
    int numIterations = 0;
};

ENUMERATION(SceneToCheck, Current, Previous)

class ActionSceneCheck final : public ActionCheck {
public:
    ACTION(ActionSceneCheck, Scene, "Check", "Queries either the current scene, or the last one visited.")
    FIELD(ChooseSceneBy, chooseSceneBy, ChooseSceneBy::Number);
    FIELD(SceneToCheck, sceneToCheck, SceneToCheck::Current);
    /// With a player, this is used instead: 0 compares the scene's number, 1 its name, 2 checks whether it is the
    /// current scene.
    FIELD(int, chooseSceneByPlayerSwitching, -1);
    INPUT(int, sceneNumber, sceneNumberParameterID);
    INPUT(std::string, sceneName, sceneNameParameterID);       // "" with Previous: true in the first scene
    INPUT(int, playerID, playerParameterID, -1);               // -1 ignores players
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);  // or NotEqualTo

    static std::shared_ptr<ActionSceneCheck> CreateNew(const std::string& sceneName, SceneToCheck sceneToCheck);
    static std::shared_ptr<ActionSceneCheck> CreateNew(int sceneNumber, SceneToCheck sceneToCheck);

    bool CheckCondition() override;

private:
    // Gets both index and name but trusts just the one that the settings use and overwrites the
    // other, which is why name is passed by value.
    bool Compare(int index, std::string name, bool isByName) const;
    // Turns the result round unless equality is asked for: unequal scenes with NotEqualTo give
    // false == false, which is true. A condition other than EqualTo acts like NotEqualTo.
    bool Holds(bool isEqual) const { return isEqual == (intCondition == IntCondition::EqualTo); }
};

// Branches on a single attribute. The attribute's own type selects which of the values and
// conditions below are used; the others are ignored.
class ActionSceneCheckAttribute final : public ActionCheck {
public:
    ACTION(ActionSceneCheckAttribute, Scene, "Check attribute",
           "Queries the value of a scene attribute declared in the Scene Manager.")
    FIELD(int, attributeID, -1);
    FIELD(int, intValue);
    FIELD(float, floatValue);
    // Serves integers, pop-ups and floats alike.
    FIELD(IntCondition, intCondition, IntCondition::EqualTo);
    FIELD(BoolValue, boolValue, BoolValue::True);
    FIELD(BoolCondition, boolCondition, BoolCondition::EqualTo);  // also for texts
    FIELD(std::string, stringValue);
    FIELD(bool, checkCase, true);
    FIELD(Engine::Ref<SceneSettings>, sceneSettings);  // null for the current scene's

    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, bool value);
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, int value,
                                                                IntCondition condition = IntCondition::EqualTo);
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, float value,
                                                                IntCondition condition = IntCondition::EqualTo);
    // Case is ignored by default here, although the checkCase field itself starts as true.
    static std::shared_ptr<ActionSceneCheckAttribute> CreateNew(int attributeID, const std::string& value,
                                                                bool isCaseSensitive = false);

    void AssignParentList(ActionList* list) override;
    int GetNextOutputIndex() override;
    // Takes a parameter and so doesn't override the CheckCondition() that ActionSceneCheck
    // overrides. It is reached through GetNextOutputIndex.
    bool CheckCondition(const InvVar* attribute);
};

}
