#pragma once

namespace Vek {

class Menu;

/// Positions menus that follow something: the pointer, a hotspot or a speaking character.
namespace MenuPlacement {

void update(Menu& menu);  // once a frame
/// Call it before the menu becomes visible.
void begin(Menu& menu);
/// For a menu that appears at the pointer and stays there.
void freezeAtPointer(Menu& menu);

}

}
