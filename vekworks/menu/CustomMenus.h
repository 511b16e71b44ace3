#pragma once
#include <memory>
#include <vector>

namespace Vek {

class Menu;

/// Menus created by code.
class CustomMenus {
public:
    /// Makes it part of the game and gives it a negative id, which no authored menu has. With `deleteWhenTurnOff`,
    /// turning it off destroys its canvas and unregisters it.
    void RegisterCustomMenu(std::shared_ptr<Menu> menu, bool deleteWhenTurnOff = false);
    void UnregisterCustomMenu(const Menu* menu, bool showError = true);
    std::vector<Menu*> GetRegisteredCustomMenus() const;
    void DestroyCustomMenus();

protected:
    std::vector<std::shared_ptr<Menu>> customMenus;
    std::vector<std::shared_ptr<Menu>> retired;  // already removed, but a call may still be running in them
};

}
