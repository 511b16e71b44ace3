#include "vekworks/menu/MenuSelection.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneReader.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputModule.h"
#include "engine/ui/Selectable.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/OptionalMouseInputModule.h"

namespace Vek {

using Engine::SceneObject;

void MenuSelection::CreateEventSystem() {
    if (Engine::EventSystem* local = Engine::EventSystem::current()) {
        if (eventSystem) return;
        eventSystem = local;
        VekDebug::LogWarning(
            "The scene has an EventSystem of its own, which is used instead of the framework's. A template for all "
            "scenes can be named in the Menu Manager.",
            local);
        return;
    }
    const MenuManager& manager = KickStarter::menuManager();
    if (manager.eventSystem) {
        eventSystem = manager.eventSystem->make().getBelow<Engine::EventSystem>(true);
    } else if (std::ranges::any_of(PlayerMenus::GetMenus(), [](const Menu* menu) { return menu->IsCanvasUI(); })) {
        SceneObject& object = SceneObject::make("EventSystem");
        eventSystem = &object.add<Engine::EventSystem>();
        if (KickStarter::settingsManager().inputMethod != InputMethod::TouchScreen)
            object.add<OptionalMouseInputModule>();
        else
            object.add<Engine::InputModule>();
    }
}

bool MenuSelection::IsEventSystemSelectingObject(const SceneObject* object) const {
    return eventSystem && object && eventSystem->selected() == object;
}

bool MenuSelection::DeselectEventSystemMenu(const Menu* menu) {
    const SceneObject* selected = eventSystem ? eventSystem->selected() : nullptr;
    if (!selected || !menu || !menu->runtimeCanvas) return false;
    if (!selected->isPartOf(menu->runtimeCanvas->object())) return false;
    eventSystem->select(nullptr);
    return true;
}

void MenuSelection::FindFirstSelectedElement(const Menu* menuToIgnore) {
    if (!eventSystem || eventSystem->selected()) return;
    for (const Menu* menu : PlayerMenus::GetMenus()) {
        if (menu == menuToIgnore || !menu->IsEnabled()) continue;
        if (SceneObject* object = menu->GetObjectToSelect()) return SelectUIElement(object);
    }
}

namespace {

Engine::Routine selectInNextFrame(Engine::Ref<Engine::EventSystem> events, Engine::Ref<SceneObject> object) {
    co_await Engine::nextFrame();
    if (events && object && object->isActive()) events->select(object);
}

}

void MenuSelection::SelectUIElement(SceneObject* object) {
    if (!eventSystem || !object) return;
    eventSystem->select(nullptr);
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.stopRoutines("selectInNextFrame");
    menus.startRoutine(selectInNextFrame(eventSystem.get(), object), "selectInNextFrame");
}

/// If the selected control goes while its menu stays, a pad goes on from the nearest one.
void MenuSelection::ReplaceLostSelection() {
    const Engine::Ref<SceneObject> before = std::exchange(last, eventSystem ? eventSystem->selected() : nullptr);
    const auto* gone = before && !last && !before->isActive() ? before->get<Engine::Selectable>() : nullptr;
    const Engine::Canvas* canvas = gone ? Engine::Canvas::around(before) : nullptr;
    const Menu* menu = canvas ? KickStarter::playerMenus().GetMenuWithCanvas(&canvas->root()) : nullptr;
    if (!menu || !menu->IsOn() || !menu->CanCurrentlyKeyboardControl(Present::state()) ||
        std::ranges::none_of(menu->elements, [&](const auto& one) { return one->GetSlotIndex(before) >= 0; }))
        return;
    for (const auto way :
         {Engine::Direction::Left, Engine::Direction::Up, Engine::Direction::Right, Engine::Direction::Down})
        if (Engine::Selectable* next = gone->neighbour(way); next && next->isActive() && next->isInteractable())
            return next->select();
}

}
