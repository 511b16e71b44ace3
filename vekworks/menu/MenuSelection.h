#pragma once
#include "engine/core/Ref.h"

namespace Engine {
class EventSystem;
class SceneObject;
}

namespace Vek {

class Menu;

/// What keys and pad have selected on the menus' canvases.
class MenuSelection {
public:
    Engine::EventSystem* EventSystem() const { return eventSystem; }
    bool IsEventSystemSelectingObject(const Engine::SceneObject* object) const;
    bool DeselectEventSystemMenu(const Menu* menu);
    /// If nothing is selected yet.
    void FindFirstSelectedElement(const Menu* menuToIgnore = nullptr);
    void SelectUIElement(Engine::SceneObject* object);

protected:
    void CreateEventSystem();
    /// True if keys and pad steer this menu, and so none that lies below it.
    static bool TakeKeys(Menu& menu);

private:
    Engine::Ref<Engine::EventSystem> eventSystem;
};

}
