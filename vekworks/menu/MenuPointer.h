#pragma once
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Vek {

class Menu;
class MenuElement;
enum class GameState : int;

/// Keeps track of what the pointer is over in the menus. This is updated while the menus are processed each frame;
/// until that is finished, Present() returns the state from the previous frame. Changes raise events in
/// EventManager.
class MenuPointer {
public:
    struct Place {
        bool isMenu = false, isInteractionMenu = false, isInventory = false;
    };

    static Engine::Vector2 Position();  // in pixels from the upper left
    /// Whether the slot is under the pointer or, if the keyboard controls the menu, selected.
    static bool IsOn(const Menu& menu, const MenuElement& element, int slot, GameState state);

    // ---- While the menus are processed

    void BeginFrame();
    /// Whether the pointer is inside the menu, unless the menu ignores it.
    bool IsOver(const Menu& menu);
    void Enter(Menu& menu);
    void Enter(Menu& menu, MenuElement& element, int slot, int languageNumber);
    void EndFrame();

    const Place& Present() const { return present; }
    /// True if the pointer is on an open interaction menu, so that items below it are ignored.
    bool IsOnInteractions() const;
    Menu* OverMenu() const { return menu; }
    MenuElement* OverElement() const { return element; }
    int OverSlot() const { return slot; }

    /// The label set by the element under the pointer, otherwise that of the hotspot.
    std::string HotspotLabel() const;
    /// Plays the sound for entering an element.
    static void PlayHoverSound(const Menu* menu, const MenuElement* element, int slot);

    Place found;  // in the current frame so far

private:
    Place present;
    std::string label;
    Engine::Ref<Menu> menu, lastMenu;  // in the frame before
    Engine::Ref<MenuElement> element, lastElement;
    int slot = 0;
};

}
