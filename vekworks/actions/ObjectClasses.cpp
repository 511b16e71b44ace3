/*
 * Registers the actions that act on objects, from visibility and transforms to tracks and
 * animation, with the given class registry. The lists draw on several headers, so an action
 * declared in one of those has to be added to a Register() call here as well.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/AnimationActions.h"
#include "vekworks/actions/CameraActions.h"
#include "vekworks/actions/ObjectActions.h"
#include "vekworks/actions/TrackActions.h"
#include "vekworks/actions/TransformActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerObjectActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionVisible, ActionVisibleCheck, ActionSpriteFade, ActionTintMap, ActionHighlight,
                             ActionChangeMaterial, ActionSendMessage, ActionObjectCheck, ActionTagCheck>(classes);
    ActionsManager::Register<ActionTransform, ActionTransformRecord, ActionTeleport, ActionParent,
                             ActionInstantiate>(classes);
    ActionsManager::Register<ActionMoveableCheck, ActionTrackCheck, ActionTrackRegion, ActionTrackSet>(classes);
    ActionsManager::Register<ActionAnim, ActionBlendShape>(classes);
}

}
