#pragma once
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Vek {

class Menu;
class MenuElement;
enum class GameState : int;

/// What the pointer is over in the menus. It's found anew while the menus of a frame are gone through; until that is
/// done, whoever asks for the kinds of place hears what was so before.
class MenuPointer {
public:
    struct Place {
        bool isMenu = false, isInteractionMenu = false, isInventory = false;
    };

    static Engine::Vector2 Position();  // in pixels from the upper left
    /// By the pointer, or where keys choose by the selection.
    static bool IsOn(const Menu& menu, const MenuElement& element, int slot, GameState state);

    // ---- While the menus are gone through

    void BeginFrame();
    /// Whether it is inside, unless the menu takes no notice of it.
    bool IsOver(const Menu& menu);
    void Enter(Menu& menu);
    void Enter(Menu& menu, MenuElement& element, int slot);
    void Leave(const Menu& menu);  // which is off
    /// True if it is over another element than before.
    bool EndFrame();

    const Place& Present() const { return present; }
    Menu* OverMenu() const { return menu; }
    MenuElement* OverElement() const { return element; }
    int OverSlot() const { return slot; }

    Place found;        // so far
    std::string label;  // that the element wants to be shown

private:
    struct Ids {
        int menu = -1, element = -1;
        bool operator==(const Ids&) const = default;
    };

    Place present;
    Engine::Ref<Menu> menu;
    Engine::Ref<MenuElement> element;
    int slot = 0;
    Ids ids, lastIds;
};

}
