#include "vekworks/managers/MenuManager.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

void MenuManager::Upgrade() {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (hasUpgraded) return;
    keyboardControlWhenPaused = keyboardControlWhenDialogOptions =
        settings.inputMethod == InputMethod::KeyboardOrController;
    hasUpgraded = true;
}

}
