#include "game/hud/WithoutMenu.h"

#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

void WithoutMenu::onStart() {
    for (const std::string& name : menuNames)
        if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(name)) {
            menu->ForceOff(false);
            menu->isLocked = true;
        }
}

void WithoutMenu::onDisabled() {
    for (const std::string& name : menuNames)
        if (Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(name)) menu->isLocked = false;
}
