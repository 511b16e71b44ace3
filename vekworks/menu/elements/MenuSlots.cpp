#include "vekworks/menu/elements/MenuSlots.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

namespace Vek {

using Engine::SceneObject;

void MenuSlots::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    const auto* place = LinkUIElement<Engine::RectTransform>(canvas);
    linkedSlots.clear();
    if (!place) return;
    for (SceneObject* child : place->object().children()) {
        auto* button = child->get<Engine::Button>();
        if (!button) continue;
        const int slot = int(linkedSlots.size());
        linkedSlots.emplace_back(child->get<Engine::RectTransform>());
        if (!addEventListeners) continue;
        CreateUIEvent(button, menu, UIPointerState::PointerClick, slot);
        CreateRightClickHandler(button, menu, slot);
    }
}

// ---- Number of slots

int MenuSlots::SlotsInSight() const {
    return std::max(linkedSlots.empty() ? maxSlots : std::min(maxSlots, int(linkedSlots.size())), 0);
}

/// The last entries are in sight then. If several are scrolled at once, there can be fewer than slots.
int MenuSlots::FarthestOffset() const {
    const int beyond = std::max(MaxSlotsForOffset() - SlotsInSight(), 0), step = ScrollStep();
    return (beyond + step - 1) / step * step;
}

void MenuSlots::ScrollTo(int place) {
    offset = std::clamp(place, 0, FarthestOffset());
    numSlots = std::clamp(MaxSlotsForOffset() - offset, 0, SlotsInSight());
    HideFrom(numSlots);
}

void MenuSlots::RecalculateSize(MenuSource source) {
    counted = MaxSlotsForOffset();
    ScrollTo(offset);
    MenuElement::RecalculateSize(source);
}

void MenuSlots::UpdateSlots() {
    if (parentMenu && counted != MaxSlotsForOffset()) RecalculateSize(parentMenu->menuSource);
}

void MenuSlots::Shift(Vek_ShiftInventory shiftType, int amount) {
    const int way = amount * ScrollStep();
    ScrollTo(offset + (shiftType == Vek_ShiftInventory::ShiftNext ? way : -way));
    EventManager::Call_OnMenuElementShift(this, shiftType);
}

bool MenuSlots::CanBeShifted(Vek_ShiftInventory shiftType) const {
    return shiftType == Vek_ShiftInventory::ShiftPrevious ? offset > 0 : offset < FarthestOffset();
}

// ---- Slot objects

SceneObject* MenuSlots::SlotObject(int slot) const {
    const Engine::RectTransform* place = GetRectTransform(slot);
    return place ? &place->object() : nullptr;
}

SceneObject* MenuSlots::ShowSlot(int slot) {
    SceneObject* object = SlotObject(slot);
    if (!object) return nullptr;
    object->setActive(true);
    UpdateUISelectable(object->get<Engine::Selectable>(), uiSelectableHideStyle);
    return object;
}

void MenuSlots::ShowLabel(const SceneObject& slot, const std::string& text) {
    if (auto* label = slot.getBelow<Engine::Label>(true)) ShowText(*label, text);
}

void MenuSlots::ShowIcon(const SceneObject& slot, Engine::Sprite* icon, const char* child) {
    SceneObject* picture = slot.find(child);
    if (!picture) return;
    picture->setActive(icon);
    if (auto* image = picture->get<Engine::Image>()) image->sprite = icon;
}

void MenuSlots::HideFrom(int slot) const {
    for (size_t i = size_t(slot); i < linkedSlots.size(); ++i)
        if (linkedSlots[i]) linkedSlots[i]->object().setActive(false);
}

void MenuSlots::HideAllUISlots() {
    MenuElement::HideAllUISlots();
    HideFrom(numSlots);
}

}
