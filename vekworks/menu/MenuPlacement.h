#pragma once

namespace Vek {

class Menu;

/// Where a menu is that follows something: the pointer, a hotspot, or who speaks.
namespace MenuPlacement {

void Update(Menu& menu);  // once a frame
/// For a menu that is about to be seen.
void Begin(Menu& menu);
/// For one that appears at the pointer and stays there.
void FreezeAtPointer(Menu& menu);

}

}
