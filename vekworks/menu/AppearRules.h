#pragma once

namespace Vek {

class Menu;
class MenuPointer;

/// When a menu appears and goes: one rule for each AppearType.
namespace AppearRules {

/// Each frame. The pointer is told if it is over the menu.
void Apply(Menu& menu, MenuPointer& pointer);

}

}
