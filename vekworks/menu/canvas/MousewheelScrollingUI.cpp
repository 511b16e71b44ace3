#include "vekworks/menu/canvas/MousewheelScrollingUI.h"

#include <cmath>

#include "engine/input/InputMaps.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void MousewheelScrollingUI::onEnabled() {
    const Menu* menu = !element ? KickStarter::playerMenus().GetMenuWithCanvas(get<Engine::Canvas>()) : nullptr;
    if (menu && !elementToScroll.empty()) element = menu->GetElementWithName(elementToScroll);
}

void MousewheelScrollingUI::onFrame() {
    if (!element) return onEnabled();
    const float wheel = Engine::InputMaps::buttons().rawAxis(inputName);
    const bool isAtRest = std::abs(wheel) <= inputThreshold;
    turned = isAtRest ? turned + wheel : 0;
    if ((!isAtRest && allowScrollWheel) || std::abs(turned) >= 1) {
        element->Shift(wheel > 0 ? Vek_ShiftInventory::ShiftPrevious : Vek_ShiftInventory::ShiftNext, 1);
        turned = 0;
    }
    allowScrollWheel = isAtRest;
}

}
