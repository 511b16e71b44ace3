#include "vekworks/menu/FrontScreen.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Canvas, Engine::SceneObject;

namespace {

SceneObject& screenOf(SceneObject& object) {
    const Canvas* canvas = Canvas::around(&object);
    return canvas ? canvas->root().object() : object;
}

int placeOf(const SceneObject& screen) {
    const auto* canvas = screen.get<Canvas>();
    return canvas ? canvas->sortingOrder : -1;
}

}

/// A menu that is hidden for a save's screenshot still counts as open. Background speech doesn't take input from
/// other screens.
bool FrontScreen::Screen::IsUsed() {
    const auto* canvas = object->get<Canvas>();
    if (canvas && (!menu || menu->runtimeCanvas != canvas))
        menu = KickStarter::playerMenus().GetMenuWithCanvas(canvas);
    if (!menu) return object->isActive();
    return menu->IsEnabled() && !menu->IsFadingOut() && !(menu->speech && menu->speech->isBackground);
}

FrontScreen::Screen* FrontScreen::Front() {
    std::erase_if(screens, [](const Screen& screen) { return !screen.object; });
    Screen* front = nullptr;
    for (Screen& screen : screens) {
        screen.isOpen = screen.isOpen && screen.IsUsed();
        if (screen.isOpen && (!front || placeOf(*screen.object) >= placeOf(*front->object))) front = &screen;
    }
    return front;
}

void FrontScreen::SetKeys(const Engine::Component& part, std::string_view keys) {
    Front();  // updates which screens are open
    SceneObject& object = screenOf(part.object());
    auto screen = std::ranges::find_if(screens, [&](const Screen& one) { return one.object == &object; });
    if (screen == screens.end()) {
        screen = screens.insert(screen, Screen{.object = &object});
    } else if (!screen->isOpen) {
        std::rotate(screen, screen + 1, screens.end());
        screen = screens.end() - 1;
        screen->focus = nullptr;
    }
    screen->isOpen = true;
    screen->keys = keys;
}

std::string_view FrontScreen::Keys() {
    const Screen* front = Front();
    return front ? std::string_view(front->keys) : "";
}

int FrontScreen::Place() {
    const Screen* front = Front();
    return front ? placeOf(*front->object) : -1;
}

bool FrontScreen::Is(const Engine::Component& part) {
    const Screen* front = Front();
    return !front || front->object == &screenOf(part.object());
}

bool FrontScreen::Covers(const Engine::Component& part) {
    return Place() > placeOf(screenOf(part.object()));
}

void FrontScreen::KeepFocus(bool isNeeded) {
    Screen* front = Front();
    Engine::EventSystem* events = Engine::EventSystem::current();
    if (!front || !events) return;
    SceneObject* focused = events->selected();
    if (focused && &screenOf(*focused) == front->object) {
        front->focus = focused;
    } else if (isNeeded && front->focus && front->focus->isActive()) {
        events->select(front->focus);
    } else if (focused) {
        events->select(nullptr);
    }
}

}
