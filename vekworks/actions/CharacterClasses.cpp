/*
 * Registers the character actions as one group; registerActions calls it after the sounds and
 * before the saves.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/CharacterActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerCharacterActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionCharAnim, ActionCharRender, ActionCharFollow, ActionCharHold, ActionCharPortrait,
                             ActionCharRename>(classes);
}

}
