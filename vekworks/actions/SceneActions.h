#pragma once
#include "vekworks/actionlist/Action.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/scene/Marker.h"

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

}
