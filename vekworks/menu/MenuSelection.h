#pragma once
#include "engine/core/Ref.h"

namespace Engine {
class EventSystem;
class SceneObject;
}

namespace Vek {

class Menu;

/// The element selected by keyboard or pad in canvas menus.
class MenuSelection {
public:
    Engine::EventSystem* EventSystem() const { return eventSystem; }
    bool IsEventSystemSelectingObject(const Engine::SceneObject* object) const;
    /// Clears the selection if it is in this menu. Returns whether it was.
    bool DeselectEventSystemMenu(const Menu* menu);
    /// Selects the first element of an open menu, unless something is already selected.
    void FindFirstSelectedElement(const Menu* menuToIgnore = nullptr);
    void SelectUIElement(Engine::SceneObject* object);  // in the next frame

protected:
    void CreateEventSystem();
    void ReplaceLostSelection();  // every frame

private:
    Engine::Ref<Engine::EventSystem> eventSystem;
    Engine::Ref<Engine::SceneObject> last;  // in the last frame
};

}
