#include "vekworks/menu/MenuList.h"

#include <algorithm>

#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

// ---- Lookup

namespace {

/// True if there are authored menus but they haven't been created yet.
bool isTooEarly(const auto& menus, const std::string& operation) {
    if (!menus.empty() || KickStarter::menuManager().menus.empty()) return false;
    VekDebug::LogError("A custom script is calling 'PlayerMenus." + operation +
                       " ()' before the Menus have been initialised - consider adjusting your script's Script "
                       "Execution Order.");
    return true;
}

}

Menu* MenuList::GetMenuWithName(const std::string& menuName) {
    const std::string name = AdvGame::ConvertTokens(menuName);
    const MenuList& all = KickStarter::playerMenus();
    if (isTooEarly(all.menus, "GetMenuWithName")) return nullptr;
    for (const auto& menu : all.menus)
        if (menu->title == name) return menu.get();
    VekDebug::LogWarning("Couldn't find menu with the name '" + name + "'");
    return nullptr;
}

MenuElement* MenuList::GetElementWithName(const std::string& menuName, const std::string& menuElementName) {
    const std::string name = AdvGame::ConvertTokens(menuName);
    const std::string elementName = AdvGame::ConvertTokens(menuElementName);
    const MenuList& all = KickStarter::playerMenus();
    if (isTooEarly(all.menus, "GetElementWithName")) return nullptr;
    for (const auto& menu : all.menus)
        if (menu->title == name)
            if (MenuElement* found = menu->GetElementWithName(elementName)) return found;
    VekDebug::LogWarning("Couldn't find menu element '" + elementName + "' in a menu named '" + name + "'");
    return nullptr;
}

std::vector<Menu*> MenuList::GetMenus(bool includeDuplicatesAndCustom) {
    std::vector<Menu*> found;
    const MenuList& all = KickStarter::playerMenus();
    if (all.menus.empty() && !KickStarter::menuManager().menus.empty()) {
        VekDebug::LogError(
            "A script is calling 'PlayerMenus.GetMenus ()' before the Menus have been initialised - if this is a "
            "custom script, consider adjusting it's Script Execution Order.");
        return found;
    }
    const auto add = [&](Menu& menu) { found.push_back(&menu); };
    if (includeDuplicatesAndCustom)
        all.EachMenu(add);
    else
        all.EachWrittenMenu(add);
    return found;
}

Menu* MenuList::GetMenuWithCanvas(const Engine::Canvas* canvas) const {
    if (!canvas) return nullptr;
    for (const Menus* list : {&dupSpeechMenus, &menus, &customMenus})
        for (const auto& menu : *list)
            if (menu->runtimeCanvas == canvas) return menu.get();
    return nullptr;
}

// ---- Menus created by code

void MenuList::RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff) {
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

void MenuList::UnregisterCustomMenu(const Menu* menu, bool showError) {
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

std::vector<Menu*> MenuList::GetRegisteredCustomMenus() const {
    std::vector<Menu*> found;
    for (const auto& menu : customMenus) found.push_back(menu.get());
    return found;
}

void MenuList::DestroyCustomMenus() {
    for (const auto& menu : customMenus)
        if (menu->runtimeCanvas) Engine::destroy(&menu->runtimeCanvas->object());
    retired.insert(retired.end(), customMenus.begin(), customMenus.end());
    customMenus.clear();
    KickStarter::playerMenus().UpdatePauseMenusRecord();
}

}
