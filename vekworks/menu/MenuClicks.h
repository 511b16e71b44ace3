#pragma once
#include <string>

namespace Vek {

class Menu;
class MenuElement;
enum class MouseState : int;

/// Clicks of the framework's own pointer, for menus that draw themselves.
class MenuClicks {
public:
    /// What one does to that slot.
    static bool CheckClick(Menu* menu, MenuElement* element, int slot, MouseState mouseState);
    /// As a single click.
    static void SimulateClick(const std::string& menuName, MenuElement* element, int slot = 0);
    static void SimulateClick(const std::string& menuName, const std::string& menuElementName, int slot = 0);

protected:
    /// Hands the present click to the element below the pointer. False if no element has taken it.
    static bool TakeClick(Menu& menu);
};

}
