#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/actionlist/Action.h"

namespace Vek {

// Each is in a file of its own, GROUPClasses.cpp, so that a changed header only compiles its group again.
void registerListActions(Engine::Classes& classes);
void registerInventoryActions(Engine::Classes& classes);
void registerMenuActions(Engine::Classes& classes);
void registerSceneActions(Engine::Classes& classes);
void registerSpeechActions(Engine::Classes& classes);
void registerMovementActions(Engine::Classes& classes);
void registerSoundActions(Engine::Classes& classes);
void registerCharacterActions(Engine::Classes& classes);
void registerSaveActions(Engine::Classes& classes);
void registerCameraActions(Engine::Classes& classes);
void registerObjectActions(Engine::Classes& classes);

// In the order in which authors see the actions.
void registerActions(Engine::Classes& classes) {
    classes.add<Action>();
    registerListActions(classes);
    registerInventoryActions(classes);
    registerMenuActions(classes);
    registerSceneActions(classes);
    registerSpeechActions(classes);
    registerMovementActions(classes);
    registerSoundActions(classes);
    registerCharacterActions(classes);
    registerSaveActions(classes);
    registerCameraActions(classes);
    registerObjectActions(classes);
}

}
