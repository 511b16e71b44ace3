#pragma once
#include "engine/core/Ref.h"

namespace Vek {

class Menu;
class MenuElement;
class MenuInput;

/// Of the input boxes in menus that draw themselves, the one in which the player writes. The keyboard on the screen is
/// open as long as there is one.
class WrittenBox {
public:
    void Open(MenuInput* input);
    void Update();
    void Close(const MenuElement* input);  // if it is that one
    void CloseIn(const Menu* menu);

private:
    Engine::Ref<MenuInput> box;
};

}
