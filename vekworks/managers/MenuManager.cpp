/*
 * Converts older menu data once, deriving two keyboard switches from the input method; hasUpgraded
 * stops later calls from overwriting them.
 */
#include "vekworks/managers/MenuManager.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

void MenuManager::Upgrade() {
    if (hasUpgraded) return;
    keyboardControlWhenPaused = keyboardControlWhenDialogOptions =
        KickStarter::settingsManager().inputMethod == InputMethod::KeyboardOrController;
    hasUpgraded = true;
}

}
