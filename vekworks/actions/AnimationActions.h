#pragma once
#include "engine/motion/Animator.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scenery/Shapeable.h"

// Actions that animate objects and change their blend shapes.
namespace Vek {

ENUMERATION(AnimMethod, PlayCustom, StopCustom, BlendShape)
ENUMERATION(WrapMode2D, Once, Loop, PingPong)
ENUMERATION(ControllerMethod, ChangeParameterValue, PlayCustom, BlendShape)

/// Uses an animation engine, as characters do. Which fields apply depends on the engine.
class ActionAnim final : public Action {
public:
    ACTION(ActionAnim, Object, "Animate",
           "Plays or stops an object's animation, sets an animator parameter, or changes a blend shape.")
    FIELD(AnimationEngine, animationEngine, AnimationEngine::Legacy);
    FIELD(std::string, customClassName);  // for the engine "Custom"
    FIELD(int, constantID);               // of whichever object below is used
    FIELD(int, parameterID, -1);
    FIELD(float, fadeTime);  // seconds
    FIELD(int, layerInt);

    // ---- "Legacy" plays a clip; "SpritesStandard" plays an animator state, on the object or one of its children.
    FIELD(AnimMethod, method, AnimMethod::PlayCustom);  // StopCustom resets the animator of "SpritesStandard"
    FIELD(Engine::Ref<Engine::Animator>, _anim);
    INPUT(Engine::Ref<Engine::AnimationClip>, clip, clipParameterID);
    FIELD(AnimPlayMode, playMode, AnimPlayMode::PlayOnce);  // only "PlayOnceAndClamp" holds the last frame
    FIELD(Engine::Ref<Engine::Transform>, _anim2D);
    INPUT(std::string, clip2D, clip2DParameterID);    // the name of a state
    FIELD(WrapMode2D, wrapMode2D, WrapMode2D::Once);  // not used: a state defines itself whether it loops

    // ---- "StateMachineAnimator" and "SpritesStandardComplex" can also play states, and set animator parameters.
    FIELD(ControllerMethod, controllerMethod, ControllerMethod::ChangeParameterValue);
    FIELD(Engine::Ref<Engine::Animator>, animator);
    FIELD(ParameterKind, parameterKind, ParameterKind::Float);
    INPUT(std::string, parameterName, parameterNameID);
    INPUT(float, parameterValue, parameterValueParameterID);  // a Bool is true above 0; a Trigger needs none

    // ---- For blend shapes, with any engine
    FIELD(Engine::Ref<Shapeable>, shapeObject);
    FIELD(bool, isPlayer);     // use the active player's shapes
    FIELD(int, shapeKey);      // index in the mesh
    FIELD(float, shapeValue);  // 0 to 100

    FACTORY(CreateNew_PlayClip, _anim, clip, playMode, fadeTime, willWait)
    static std::shared_ptr<ActionAnim> CreateNew_PlayState(Engine::Transform* spriteObject,
                                                           const std::string& state, int layer = 0,
                                                           float fadeTime = 0, bool waitUntilFinish = false);
    static std::shared_ptr<ActionAnim> CreateNew_SetParameter(Engine::Animator* animator,
                                                              const std::string& parameterName, ParameterKind type,
                                                              float value = 0);
    static std::shared_ptr<ActionAnim> CreateNew_BlendShape(Shapeable* shapeable, int shapeKey, float shapeValue,
                                                            float fadeTime = 0, bool waitUntilFinish = false);

    bool IsBlendShape() const;
    void ResetAnimationEngine();
    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeAnim) || isForgotten(runtimeShapeObject); }
    Ongoing GoesOn() const override;

    Engine::Ref<Engine::Animator> runtimeAnim;  // from whichever field names it
    Engine::Ref<Shapeable> runtimeShapeObject;

private:
    AnimEngine* Animation();

    std::unique_ptr<AnimEngine> animEngine;
    AnimationEngine madeEngine = AnimationEngine::Legacy;
    std::string madeClassName;
};

class ActionBlendShape final : public Action {
public:
    ACTION(ActionBlendShape, Object, "Blend shape",
           "Activates one of an object's blend shapes, such as a smile, or disables all shapes of a group.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Shapeable, shapeObject, constantID, parameterID, runtimeShapeObject);
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    FIELD(int, shapeGroupID);
    FIELD(bool, disableAllKeys);  // of the group; otherwise shapeKeyID gets shapeValue, from 0 to 100
    FIELD(int, shapeKeyID);
    FIELD(float, shapeValue);
    FIELD(float, fadeTime);  // seconds
    FIELD(MoveMethod, moveMethod, MoveMethod::Linear);
    FIELD(Engine::Curve, timeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // for MoveMethod::CustomCurve
    FACTORY(CreateNew_SetActiveKey, shapeObject, shapeGroupID, shapeKeyID, shapeValue, fadeTime, willWait)
    static std::shared_ptr<ActionBlendShape> CreateNew_DisableAllKeys(Shapeable* shapeable, int groupID,
                                                                      float transitionTime = 0,
                                                                      bool waitUntilFinish = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
    bool ChangesScene() const override { return true; }
};

}
