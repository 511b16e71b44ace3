/*
 * Registers the action types for menus, templates and hotspots with the ActionsManager, using the
 * caller's class registry. A new action type in these headers has to be added to a Register call
 * here as well.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/actions/HotspotActions.h"
#include "vekworks/actions/MenuActions.h"
#include "vekworks/actions/TemplateActions.h"
#include "vekworks/managers/ActionsManager.h"

namespace Vek {

void registerMenuActions(Engine::Classes& classes) {
    ActionsManager::Register<ActionMenuState, ActionMenuCheck, ActionMenuSelect, ActionMenuSlotCheck,
                             ActionMenuJournal, ActionMenuSetInputBox>(classes);
    ActionsManager::Register<ActionTemplate, ActionCheckTemplate, ActionCheckMultipleTemplate>(classes);
    ActionsManager::Register<ActionHotspotEnable, ActionInteraction, ActionInteractionCheck, ActionRename>(classes);
}

}
