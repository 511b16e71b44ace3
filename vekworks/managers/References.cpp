/*
 * Copies the managers of a package into the game's shared References asset, and tells whether a
 * package is complete. Both methods expand VEK_MANAGERS, which applies a macro to each manager, so
 * a manager added to that list is covered here too. A package may be partial: an empty entry
 * leaves the present reference as it is.
 */
#include "vekworks/managers/References.h"

#include "vekworks/core/Resource.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SceneManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/managers/VariablesManager.h"

namespace Vek {

void ManagerPackage::AssignManagers() {
    Vek::References* references = Resource::References();
    if (!references) {
        VekDebug::LogError("Can't assign managers - no References file found in Resources folder.");
        return;
    }
    int count = 0;
#define ASSIGN(Type, manager)          \
    if (manager) {                     \
        references->manager = manager; \
        ++count;                       \
    }
    VEK_MANAGERS(ASSIGN)
#undef ASSIGN
    if (count)
        VekDebug::Log(name() + " - (" + std::to_string(count) + ") Manager" + (count > 1 ? "s" : "") + " assigned.",
                      this);
    else
        VekDebug::Log(name() + " No Mangers assigned.");
}

bool ManagerPackage::IsFullyAssigned() const {
#define AND(Type, manager) manager&&
    // Expands to a chain such as a && b && true, where the final true closes the last &&.
    return VEK_MANAGERS(AND) true;
#undef AND
}

}
