/*
 * Moves the Player to a scene from the story's table and fades canvas groups in or out. For a
 * scene, the number is turned into a file name and an ActionScene does the switch. For a fade,
 * AssignValues settles the time first, Run starts the tween, and GoesOn lets the list follow that
 * same tween after Run has returned.
 */
#include "game/actions/ScreenActions.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tweens.h"
#include "game/common/InPauses.h"
#include "game/data/Entity_SceneData.h"
#include "vekworks/actions/SceneActions.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"

namespace Vek {

float ActionSceneObject::Run() {
    if (sceneID < 0) return 0;
    const Entity_SceneData* table = Entity_SceneData::Load();
    // A table that can't be had becomes an empty list, so that this case and an unknown number end
    // in the same warning. A negative number has already left without one.
    const auto rows = table ? table->InOrder() : std::vector<const Entity_SceneData::Param*>();
    const auto row = std::ranges::find(rows, sceneID, &Entity_SceneData::Param::ID);
    if (row == rows.end()) {
        LogWarning("There is no scene " + std::to_string(sceneID) + " in the table of scenes");
        return 0;
    }
    const auto change = ActionScene::CreateNew_Switch((*row)->filename, forceReload, assignScreenOverlay);
    change->AssignParentList(parentList);
    change->onlyPreload = onlyPreload;
    change->relativePosition = relativePosition;
    change->runtimeRelativeMarker = runtimeRelativeMarker;
    return change->Run();
}

std::shared_ptr<ActionCanvasGroupFade> ActionCanvasGroupFade::CreateNew(Engine::CanvasGroup* canvasGroup,
                                                                        FadeType fadeType, float transitionTime,
                                                                        bool waitUntilFinish) {
    auto made = std::make_shared<ActionCanvasGroupFade>();
    made->canvasGroupFader = canvasGroup;
    made->fadeType = fadeType;
    made->fadeSpeed = transitionTime;
    made->willWait = waitUntilFinish;
    return made;
}

void ActionCanvasGroupFade::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    const int id = AssignVariableID(parameters, parameterID, variableID);
    const GVar* variable = nullptr;
    if (getVarMethod == GetVarMethod::GlobalVariable)
        variable = GlobalVariables::GetVariable(id, true);
    else if (getVarMethod == GetVarMethod::LocalVariable && !isAssetFile)
        variable = LocalVariables::GetVariable(id, localVariables());
    // A variable that was found replaces fadeSpeed even if its value is 0. Run then returns
    // without a wait, although willWait is set.
    _fadeSpeed = variable ? variable->FloatValue() : fadeSpeed;
}

float ActionCanvasGroupFade::Run() {
    if (isRunning || !runtimeCanvasGroup) return Done();
    Engine::Ref<Engine::Animator> waiting;
    if (isAnimationChange) waiting = runtimeCanvasGroup->object().getBelow<Engine::Animator>(true);
    if (waiting) {
        waiting->speed = 0;
        waiting->play(animationState, -1, 0);
    }
    // AlsoInPauses comes first and onEnd is set on its result, so the tween kept in fade is both
    // the one that frees the animator and the one that GoesOn watches.
    fade = AlsoInPauses(Engine::fadeTo(*runtimeCanvasGroup, fadeType == FadeType::fadeIn ? 1 : 0, _fadeSpeed));
    fade.onEnd([waiting] {
        if (waiting) waiting->speed = 1;
    });
    return willWait && _fadeSpeed > 0 ? Again(_fadeSpeed) : 0;
}

Ongoing ActionCanvasGroupFade::GoesOn() const {
    return {runtimeCanvasGroup.get(), [fade = fade](Engine::CanvasGroup&) { return fade.isPlaying(); },
            [fade = fade](Engine::CanvasGroup&) { fade.complete(); }};
}

}
