#pragma once
#include "engine/scene/SceneReader.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

/// The first such component on the menu's screen. Null if there is no such menu.
template <class Part>
Part* partOf(const char* menuName) {
    const Vek::Menu* menu = Vek::PlayerMenus::GetMenuWithName(menuName);
    return menu && menu->canvas ? menu->canvas->object().getBelow<Part>(true) : nullptr;
}
