#pragma once

namespace Vek {

class Menu;
class MenuPointer;

/// Decide when menus appear and disappear. There is one rule per AppearType.
namespace AppearRules {

/// Call it every frame. If the pointer is over the menu, `pointer` is updated.
void apply(Menu& menu, MenuPointer& pointer);

}

}
