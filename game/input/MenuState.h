#pragma once
#include <string_view>

#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

/// Whether there is such a menu and it is on. For who asks each frame: one that is missing is no news.
inline bool IsMenuOn(std::string_view title) {
    bool isOn = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isOn |= menu.title == title && menu.IsOn(); });
    return isOn;
}

/// Also while it comes or goes.
inline bool IsMenuSeen(std::string_view title) {
    bool isSeen = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isSeen |= menu.title == title && !menu.IsOff(); });
    return isSeen;
}
