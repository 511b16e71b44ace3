#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/actionlist/Action.h"
#include "vekworks/scenery/Marker.h"

namespace Vek {

class ActionSceneObject final : public Action {
public:
    ACTION(ActionSceneObject, Scene, "Switch Object",
           "Moves the Player to a scene of the story, by its number in the table of scenes.")
    FIELD(int, sceneID, -1);
    FIELD(int, sceneDataParameterID, -1);  // has no effect
    FIELD(bool, assignScreenOverlay);
    FIELD(bool, onlyPreload);
    FIELD(bool, relativePosition);
    OBJECT(Marker, relativeMarker, relativeMarkerID, relativeMarkerParameterID, runtimeRelativeMarker);
    FIELD(bool, forceReload);

    /// A scene's own list ends with its scene, so nothing can follow.
    int NumSockets() const override { return onlyPreload || isAssetFile ? 1 : 0; }
    int GetNextOutputIndex() override { return NumSockets() > 0 ? 0 : -1; }
    float Run() override;
};

class ActionCanvasGroupFade final : public Action {
public:
    ACTION(ActionCanvasGroupFade, Object, "Fade canvasGroup", "Fades a part of a screen in or out.")
    INNER_ENUMERATION(FadeType, fadeIn, fadeOut)
    INNER_ENUMERATION(GetVarMethod, EnteredValue, GlobalVariable, LocalVariable, ComponentVariable)

    OBJECT(Engine::CanvasGroup, canvasGroupFader, constantID, parameterID, runtimeCanvasGroup);
    FIELD(int, parameterMethodID, -1);  // has no effect
    FIELD(FadeType, fadeType, FadeType::fadeIn);
    FIELD(float, fadeSpeed);  // seconds, unless a variable gives the time
    FIELD(GetVarMethod, getVarMethod, GetVarMethod::EnteredValue);
    FIELD(int, variableID);
    FIELD(int, variableNumber);      // has no effect
    FIELD(bool, isAnimationChange);  // an animator in it starts this state and is frozen until the fade is over
    FIELD(std::string, animationState, "idle");

    static std::shared_ptr<ActionCanvasGroupFade> CreateNew(Engine::CanvasGroup* canvasGroup, FadeType fadeType,
                                                            float transitionTime, bool waitUntilFinish = true);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
    bool ChangesScene() const override { return true; }

private:
    float _fadeSpeed = 0;
    Engine::Tween fade;
};

}
