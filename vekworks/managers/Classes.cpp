/*
 * Adds the ten asset classes of the managers, with References and ManagerPackage among them, to
 * the class registry that the caller passes in. The registry takes each class by its type alone,
 * so a new manager class needs its own line here as well as its include.
 */
#include "vekworks/Classes.h"

#include "engine/core/ClassOf.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/References.h"
#include "vekworks/managers/SceneManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/managers/VariablesManager.h"

namespace Vek {

void registerManagers(Engine::Classes& classes) {
    classes.add<ActionsManager>();
    classes.add<CursorManager>();
    classes.add<InventoryManager>();
    classes.add<MenuManager>();
    classes.add<References>();
    classes.add<ManagerPackage>();
    classes.add<SceneManager>();
    classes.add<SettingsManager>();
    classes.add<SpeechManager>();
    classes.add<VariablesManager>();
}

}
