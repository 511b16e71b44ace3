/*
 * Starts animations and blend shapes, and tells what is still going on afterwards. ActionAnim
 * leaves the work to an animation engine: AssignValues makes it and finds the targets, then Run
 * hands the action over to it. ActionBlendShape needs no engine and calls the Shapeable directly.
 * In both, AssignValues must come before Run, which works with the runtime fields.
 */
#include "vekworks/actions/AnimationActions.h"

#include "vekworks/character/Player.h"

namespace Vek {

// ---- ActionAnim

std::shared_ptr<ActionAnim> ActionAnim::CreateNew_PlayState(Engine::Transform* spriteObject,
                                                            const std::string& state, int layer, float fadeTime,
                                                            bool waitUntilFinish) {
    auto made = std::make_shared<ActionAnim>();
    made->animationEngine = AnimationEngine::SpritesStandard;
    made->_anim2D = spriteObject;
    made->clip2D = state;
    made->layerInt = layer;
    made->fadeTime = fadeTime;
    made->willWait = waitUntilFinish;
    return made;
}

std::shared_ptr<ActionAnim> ActionAnim::CreateNew_SetParameter(Engine::Animator* animator,
                                                               const std::string& parameterName, ParameterKind type,
                                                               float value) {
    auto made = std::make_shared<ActionAnim>();
    made->animationEngine = AnimationEngine::StateMachineAnimator;
    made->animator = animator;
    made->parameterName = parameterName;
    made->parameterKind = type;
    made->parameterValue = value;
    return made;
}

std::shared_ptr<ActionAnim> ActionAnim::CreateNew_BlendShape(Shapeable* shapeable, int shapeKey, float shapeValue,
                                                             float fadeTime, bool waitUntilFinish) {
    // The animation engine stays at its default, Legacy, for which IsBlendShape reads `method`.
    // With StateMachineAnimator it would read controllerMethod, and this setting would have no
    // effect.
    auto made = std::make_shared<ActionAnim>();
    made->method = AnimMethod::BlendShape;
    made->shapeObject = shapeable;
    made->shapeKey = shapeKey;
    made->shapeValue = shapeValue;
    made->fadeTime = fadeTime;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionAnim::ResetAnimationEngine() {
    // Remembers what the engine was made for, so that AssignValues can tell when a new one is
    // needed.
    madeEngine = animationEngine;
    madeClassName = customClassName;
    animEngine = AnimEngine::Make(animationEngine, customClassName);
}

// Engines with animator parameters keep their choice in controllerMethod, the others in `method`.
// The field that doesn't apply may hold BlendShape without any effect.
bool ActionAnim::IsBlendShape() const {
    const bool hasParameters = animationEngine == AnimationEngine::StateMachineAnimator ||
                               animationEngine == AnimationEngine::SpritesStandardComplex;
    return hasParameters ? controllerMethod == ControllerMethod::BlendShape : method == AnimMethod::BlendShape;
}

void ActionAnim::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // The engine is kept between runs and replaced only if its type or class name has changed. If
    // none could be made, each call tries again.
    if (!animEngine || madeEngine != animationEngine || madeClassName != customClassName) ResetAnimationEngine();
    // Cleared first, so that a target from an earlier run isn't used again when none is found now.
    runtimeAnim = nullptr;
    runtimeShapeObject = nullptr;
    if (IsBlendShape()) {
        // If there is no active player, the shape object stays null, and Run warns about it.
        const Player* player = isPlayer ? KickStarter::player() : nullptr;
        if (!isPlayer) runtimeShapeObject = AssignFile(parameters, parameterID, constantID, shapeObject.get());
        if (player) runtimeShapeObject = player->GetShapeable();
    }
    if (animEngine) animEngine->ActionAnimAssignValues(*this, parameters);
}

AnimEngine* ActionAnim::Animation() {
    if (!animEngine) LogWarning("Could not create animation engine!");
    return animEngine.get();
}

float ActionAnim::Run() {
    if (IsBlendShape() && isPlayer && !runtimeShapeObject)
        LogWarning("Cannot BlendShape Player since cannot find Shapeable script on Player.");
    AnimEngine* engine = Animation();
    // A missing shape object only leads to the warning above; the engine is still called. Without
    // an engine the action is done at once.
    return engine ? engine->ActionAnimRun(*this) : Done();
}

Ongoing ActionAnim::GoesOn() const {
    if (IsBlendShape()) return {runtimeShapeObject.get(), &Shapeable::IsChanging, &Shapeable::EndChanges};
    // The layer is copied into both functions, so they don't depend on this action later.
    return {runtimeAnim.get(), [layer = layerInt](const Engine::Animator& a) { return a.isInFirstRun(layer); },
            [layer = layerInt](Engine::Animator& a) { a.endFirstRun(layer); }};
}

// ---- ActionBlendShape

std::shared_ptr<ActionBlendShape> ActionBlendShape::CreateNew_DisableAllKeys(Shapeable* shapeable, int groupID,
                                                                             float transitionTime,
                                                                             bool waitUntilFinish) {
    // The key and the value are 0 only to fill the arguments: Run reads neither when
    // disableAllKeys is set.
    auto made = CreateNew_SetActiveKey(shapeable, groupID, 0, 0, transitionTime, waitUntilFinish);
    made->disableAllKeys = true;
    return made;
}

void ActionBlendShape::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // With isPlayer, the player's shapes replace whatever was assigned before, even if that leaves
    // null.
    if (!isPlayer) return;
    const Player* player = AssignPlayer(playerID, parameters, playerParameterID);
    runtimeShapeObject = player ? player->GetShapeable() : nullptr;
}

float ActionBlendShape::Run() {
    // The wait lasts exactly fadeTime, so the second call has nothing left to check.
    if (isRunning) return Done();
    if (isPlayer && !runtimeShapeObject)
        LogWarning("Cannot BlendShape Player since cannot find Shapeable script on Player.");
    if (!runtimeShapeObject) return 0;
    if (disableAllKeys)
        runtimeShapeObject->DisableAllKeys(shapeGroupID, fadeTime, moveMethod, timeCurve);
    else
        runtimeShapeObject->SetActiveKey(shapeGroupID, shapeKeyID, shapeValue, fadeTime, moveMethod, timeCurve);
    // A change without a fade is complete at once, so the list goes on even with willWait.
    return willWait && fadeTime > 0 ? Again(fadeTime) : 0;
}

Ongoing ActionBlendShape::GoesOn() const {
    return {runtimeShapeObject.get(), &Shapeable::IsChanging, &Shapeable::EndChanges};
}

}
