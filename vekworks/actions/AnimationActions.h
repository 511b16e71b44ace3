#pragma once
#include "engine/motion/Animator.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/character/engines/AnimEngine.h"
#include "vekworks/scenery/Shapeable.h"

// Actions that play the animations of objects, and that change their shapes.
namespace Vek {

ENUMERATION(AnimMethod, PlayCustom, StopCustom, BlendShape)
ENUMERATION(WrapMode2D, Once, Loop, PingPong)
ENUMERATION(ControllerMethod, ChangeParameterValue, PlayCustom, BlendShape)

/// An animation engine does the work, as for figures. Which fields count depends on it.
class ActionAnim final : public Action {
public:
    ACTION(ActionAnim, Object, "Animate",
           "Plays or stops an object's animation, tells its animator something, or changes a blend shape.")
    FIELD(AnimationEngine, animationEngine, AnimationEngine::Legacy);
    FIELD(std::string, customClassName);  // of the engine "Custom"
    FIELD(int, constantID);               // of any of the objects below
    FIELD(int, parameterID, -1);
    FIELD(float, fadeTime);  // seconds
    FIELD(int, layerInt);

    // ---- "Legacy" plays a clip, "SpritesStandard" a state of the animator on or below an object.
    FIELD(AnimMethod, method, AnimMethod::PlayCustom);
    FIELD(Engine::Ref<Engine::Animator>, _anim);
    INPUT(Engine::Ref<Engine::AnimationClip>, clip, clipParameterID);
    FIELD(AnimPlayMode, playMode, AnimPlayMode::PlayOnce);  // its end stays with "PlayOnceAndClamp" alone
    FIELD(Engine::Ref<Engine::Transform>, _anim2D);
    INPUT(std::string, clip2D, clip2DParameterID);    // a state
    FIELD(WrapMode2D, wrapMode2D, WrapMode2D::Once);  // a note to authors: a state knows by itself whether it loops

    // ---- "StateMachineAnimator" and "SpritesStandardComplex" play states too, and set parameters.
    FIELD(ControllerMethod, controllerMethod, ControllerMethod::ChangeParameterValue);
    FIELD(Engine::Ref<Engine::Animator>, animator);
    FIELD(ParameterKind, parameterKind, ParameterKind::Float);
    INPUT(std::string, parameterName, parameterNameID);
    INPUT(float, parameterValue, parameterValueParameterID);

    // ---- All of them change blend shapes.
    FIELD(Engine::Ref<Shapeable>, shapeObject);
    FIELD(bool, isPlayer);     // the player's shapes
    FIELD(int, shapeKey);      // its number in the mesh
    FIELD(float, shapeValue);  // 100 in full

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
    Ongoing GoesOn() const override;

    Engine::Ref<Engine::Animator> runtimeAnim;  // whichever way it was named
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
           "Shows one key of an object's shapes, a face's smile for one, or none of a group's keys.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Shapeable, shapeObject, constantID, parameterID, runtimeShapeObject);
    FIELD(bool, isPlayer);
    FIELD(int, playerID, -1);
    FIELD(int, shapeGroupID);
    FIELD(int, shapeKeyID);
    FIELD(float, shapeValue);  // 100 in full
    FIELD(bool, disableAllKeys);
    FIELD(float, fadeTime);  // seconds
    FIELD(MoveMethod, moveMethod, MoveMethod::Linear);
    FIELD(Engine::Curve, timeCurve, {0, 0, 1, 1}, {1, 1, 1, 1});  // of the custom method
    FACTORY(CreateNew_SetActiveKey, shapeObject, shapeGroupID, shapeKeyID, shapeValue, fadeTime, willWait)
    static std::shared_ptr<ActionBlendShape> CreateNew_DisableAllKeys(Shapeable* shapeable, int groupID,
                                                                      float transitionTime = 0,
                                                                      bool waitUntilFinish = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
};

}
