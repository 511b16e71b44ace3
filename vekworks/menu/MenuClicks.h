#pragma once
#include <string>

namespace Vek {

class Menu;
class MenuElement;
enum class MouseState : int;

/// Handles clicks of the framework's own pointer in immediate-mode menus.
class MenuClicks {
public:
    /// Passes a click on this slot to the element, which may refuse it: false then. Only items can be dropped (LetGo).
    static bool CheckClick(Menu* menu, MenuElement* element, int slot, MouseState mouseState);
    /// Does the same as a single click by the player.
    static void SimulateClick(const std::string& menuName, MenuElement* element, int slot = 0);
    static void SimulateClick(const std::string& menuName, const std::string& menuElementName, int slot = 0);

protected:
    /// Passes the current click to the element under the pointer. False if no element accepts it.
    static bool TakeClick(Menu& menu);
};

}
