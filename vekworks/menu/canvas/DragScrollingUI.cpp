#include "vekworks/menu/canvas/DragScrollingUI.h"

#include <cmath>

#include "engine/frame/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Mask.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

void DragScrollingUI::onDragPossible(Engine::PointerEvent& event) {
    event.dragThreshold = 30;  // a tap that slips is still a tap
    speed = 0;
    const Menu* menu = KickStarter::playerMenus().GetMenuWithCanvas(Engine::Canvas::around(&object()));
    element = menu ? menu->GetElementWithName(elementToScroll) : nullptr;
}

void DragScrollingUI::onDrag(Engine::PointerEvent& event) {
    if (!element || !rows) return;
    const auto point = localPoint(Engine::rectOf(*rows), event);
    if (!point) return;
    const float way = point->y - finger.value_or(point->y);
    finger = point->y;
    const float time = Engine::Time::unscaledDelta();
    speed = Engine::lerp(speed, way / std::max(time, 0.001f), Engine::nearing(30, time));
    Pull(way);
}

void DragScrollingUI::onDragEnd(Engine::PointerEvent& /*event*/) {
    finger.reset();
}

/// Each time they have moved by half a row, all show what the next one did, and lie where that was.
void DragScrollingUI::Pull(float way) {
    if (way == 0) return;
    const Vek_ShiftInventory type = way > 0 ? Vek_ShiftInventory::ShiftNext : Vek_ShiftInventory::ShiftPrevious;
    const float row = std::copysign(rowHeight, way);
    offset += way;
    while (offset / row > 0.5f && element->CanBeShifted(type)) {
        element->Shift(type, 1);
        offset -= row;
    }
    if (offset / row > 0 && !element->CanBeShifted(type)) {  // it holds them back at the end
        offset -= way * 0.7f;
        speed = 0;
    }
}

void DragScrollingUI::onFrame() {
    if (!rows || !element) return;
    const float time = Engine::Time::unscaledDelta();
    speed = Engine::lerp(speed, 0, Engine::nearing(finger ? 12 : 4, time));
    if (!finger && std::abs(speed) > 300)
        Pull(speed * time);
    else if (!finger)
        offset = std::abs(offset) < 0.5f ? 0 : Engine::lerp(offset, 0, Engine::nearing(14, time));
    Place();
}

void DragScrollingUI::Place() {
    rows->padding.top -= offset - placedAt;
    rows->padding.bottom += offset - placedAt;
    placedAt = offset;
    if (auto* mask = rows->get<Engine::Mask>()) mask->setEnabled(offset != 0);
}

void DragScrollingUI::onDisabled() {
    finger.reset();
    offset = speed = 0;
    if (rows) Place();
}

}
