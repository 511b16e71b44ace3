#pragma once
#include <memory>
#include <vector>

namespace Vek {

class Menu;

/// Menus made by code.
class CustomMenus {
public:
    /// With `deleteWhenTurnOff` its canvas ends when it is turned off, and it is no longer registered.
    void RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff = false);
    void UnregisterCustomMenu(const Menu* menu, bool showError = true);
    std::vector<Menu*> GetRegisteredCustomMenus() const;
    void DestroyCustomMenus();

protected:
    std::vector<std::shared_ptr<Menu>> customMenus;
    std::vector<std::shared_ptr<Menu>> retired;  // gone from their list, but a call may still be inside them
};

}
