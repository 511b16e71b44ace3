#include <algorithm>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void PlayerMenus::RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff) {
    if (!menu) return;
    if (std::ranges::find(customMenus, menu) != customMenus.end()) {
        VekDebug::LogWarning("Already registed custom menu '" + menu->title + "'");
        return;
    }
    customMenus.push_back(menu);
    menu->deleteUIWhenTurnOff = deleteWhenTurnOff;
    menu->id = -(menu->id + 100 * int(customMenus.size() - 1));
    VekDebug::Log("Registered custom menu '" + menu->title + "'");
}

void PlayerMenus::UnregisterCustomMenu(const Menu* menu, bool showError) {
    if (!menu) return;
    const auto found = std::ranges::find(customMenus, menu, [](const auto& entry) { return entry.get(); });
    if (found == customMenus.end()) {
        if (showError) VekDebug::LogWarning("Custom menu '" + menu->title + "' is not registered.");
        return;
    }
    retired.push_back(*found);
    customMenus.erase(found);
    VekDebug::Log("Unregistered custom menu '" + menu->title + "'");
}

std::vector<Menu*> PlayerMenus::GetRegisteredCustomMenus() const {
    std::vector<Menu*> found;
    for (const auto& menu : customMenus) found.push_back(menu.get());
    return found;
}

void PlayerMenus::DestroyCustomMenus() {
    for (const auto& menu : customMenus)
        if (menu->runtimeCanvas) Engine::destroy(&menu->runtimeCanvas->object());
    retired.insert(retired.end(), customMenus.begin(), customMenus.end());
    customMenus.clear();
    UpdatePauseMenusRecord();
}

}
