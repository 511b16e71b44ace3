#pragma once
#include <string_view>

#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

/// Whether there is such a menu and it is on. Can be called in every frame: it doesn't warn if the menu is missing.
inline bool IsMenuOn(std::string_view title) {
    bool isOn = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isOn |= menu.title == title && menu.IsOn(); });
    return isOn;
}

/// Also true while it fades in.
inline bool IsMenuComing(std::string_view title) {
    bool isComing = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isComing |= menu.title == title && !menu.IsOff() && !menu.IsFadingOut(); });
    return isComing;
}

/// Also true while it fades in or out.
inline bool IsMenuSeen(std::string_view title) {
    bool isSeen = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isSeen |= menu.title == title && !menu.IsOff(); });
    return isSeen;
}
