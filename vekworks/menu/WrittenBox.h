#pragma once
#include "engine/core/Ref.h"

namespace Vek {

class Menu;
class MenuElement;
class MenuInput;

/// The input box that the player is typing into, in an immediate-mode menu. The on-screen keyboard is open while
/// there is one.
class WrittenBox {
public:
    void Open(MenuInput* input);
    void Update();
    void Close(const MenuElement* input);  // only if it is the open one
    void CloseIn(const Menu* menu);

private:
    Engine::Ref<MenuInput> box;
};

}
