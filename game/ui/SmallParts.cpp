#include "game/ui/SmallParts.h"

#include "engine/frame/Loop.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

void BuildVersion::onStart() {
    if (auto* label = get<Engine::Label>()) label->text = Engine::Loop::version();
}

void UIButtonChoose::show() {
    if (auto* image = button ? button->get<Engine::Image>() : nullptr) image->sprite = isChoosen ? selected : normal;
    if (text) text->colour = isChoosen ? Engine::Colour(0.5f, 0.5f, 0.5f) : Engine::Colour(1, 1, 1);
}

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
