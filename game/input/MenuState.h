#pragma once
#include <string_view>

#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

/// Whether there is such a menu in this state. Can be called in every frame: it doesn't warn if the menu is missing.
inline bool IsMenu(std::string_view title, bool (*isSo)(const Vek::Menu&)) {
    bool isFound = false;
    Vek::KickStarter::playerMenus().EachMenu(
        [&](const Vek::Menu& menu) { isFound |= menu.title == title && isSo(menu); });
    return isFound;
}

inline bool IsMenuOn(std::string_view title) {
    return IsMenu(title, [](const Vek::Menu& menu) { return menu.IsOn(); });
}

/// Also true while it fades in.
inline bool IsMenuComing(std::string_view title) {
    return IsMenu(title, [](const Vek::Menu& menu) { return menu.IsOn() || menu.IsFadingIn(); });
}

/// Also true while it fades in or out.
inline bool IsMenuSeen(std::string_view title) {
    return IsMenu(title, [](const Vek::Menu& menu) { return !menu.IsOff(); });
}
