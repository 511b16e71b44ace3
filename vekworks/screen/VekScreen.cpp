/*
 * Reports the screen size and its usable part, which depends on the settings and the game's
 * margins.
 */
#include "vekworks/screen/VekScreen.h"

#include "engine/platform/Screen.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"

namespace Vek {

int VekScreen::width() {
    return Engine::Screen::width();
}
int VekScreen::height() {
    return Engine::Screen::height();
}

Engine::Rect VekScreen::safeArea() {
    if (!KickStarter::settingsManager().relyOnSafeArea) return {0, 0, float(width()), float(height())};
    Engine::Rect area = Engine::Screen::safeArea();
    if (safeAreaSizeOffsetEnabled) {
        area.x += safeAreaSizeOffsetMin.x;
        area.y += safeAreaSizeOffsetMin.y;
        // Both margins come off, as x has moved: with 20 and 30, x 0 and width 1000 become 20 and
        // 950.
        area.width -= safeAreaSizeOffsetMin.x + safeAreaSizeOffsetMax.x;
        area.height -= safeAreaSizeOffsetMin.y + safeAreaSizeOffsetMax.y;
    }
    return area;
}

}
