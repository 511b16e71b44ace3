#include "game/ui/SmallParts.h"

#include "engine/frame/Loop.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

void BuildVersion::onStart() {
    if (auto* label = get<Engine::Label>()) label->text = Engine::Loop::version();
}

void UIButtonChoose::show() {
    if (auto* image = button ? button->get<Engine::Image>() : nullptr)
        image->sprite = isChoosen ? selected : normal;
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

void AwayInPause::onEnabled() {
    hear(Vek::EventManager::OnEnterGameState, &AwayInPause::fade);
    if (auto* group = get<Engine::CanvasGroup>())
        group->alpha = Vek::Present::state() == Vek::GameState::Paused ? 0 : 1;
}

void AwayInPause::fade(Vek::GameState state) {
    auto* group = get<Engine::CanvasGroup>();
    if (!group) return;
    Engine::Tweens::kill(group);
    Engine::fadeTo(*group, state == Vek::GameState::Paused ? 0 : 1, 0.15f).unscaled();
}
