#include "game/hud/WithoutMenu.h"

#include <utility>

#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

void WithoutMenu::onEnabled() {
    // They were locked here before the game was saved.
    hear(Vek::EventManager::OnFinishLoading, [this] { locked = menuNames; });
}

void WithoutMenu::onStart() {
    for (const std::string& name : menuNames)
        if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(name)) {
            menu->ForceOff(false);
            if (!std::exchange(menu->isLocked, true)) locked.push_back(name);
        }
}

void WithoutMenu::onDisabled() {
    for (const std::string& name : std::exchange(locked, {}))
        if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(name)) menu->isLocked = false;
}
