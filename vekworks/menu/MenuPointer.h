#pragma once
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

namespace Vek {

class Menu;
class MenuElement;
enum class GameState : int;

/// What the pointer is over in the menus. It's found anew while the menus of a frame are gone through; until that is
/// done, whoever asks for the kinds of place hears what was so before. A change is told to EventManager's listeners.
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
    void Enter(Menu& menu, MenuElement& element, int slot, int languageNumber);
    void Leave(const Menu& menu);  // which is off
    void EndFrame();

    const Place& Present() const { return present; }
    /// What lies below menus with interactions isn't pointed at.
    bool IsOnInteractions() const;
    Menu* OverMenu() const { return menu; }
    MenuElement* OverElement() const { return element; }
    int OverSlot() const { return slot; }

    /// What the element wants to be shown, else what the pointer is over in the scene.
    std::string HotspotLabel() const;
    /// Of an element that it has come over.
    static void PlayHoverSound(const Menu* menu, const MenuElement* element, int slot);

    Place found;  // so far

private:
    struct Ids {
        int menu = -1, element = -1;
        bool operator==(const Ids&) const = default;
    };

    Place present;
    std::string label;
    Engine::Ref<Menu> menu;
    Engine::Ref<MenuElement> element;
    int slot = 0;
    Ids ids, lastIds;
};

}
