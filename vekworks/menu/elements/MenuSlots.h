#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Sprite;
}

namespace Vek {

/// What all lists have in common: as many slots as there are things to show, maxSlots at most, which can be
/// scrolled through the rest. On a canvas the slots are the buttons right below the element's object.
class MenuSlots : public MenuElement {
public:
    MenuSlots() { isClickable = true; }
    FIELD(int, maxSlots, 5);

    /// How many things there are in all.
    int MaxSlotsForOffset() const override = 0;

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void RecalculateSize(MenuSource source) override;
    void Shift(Vek_ShiftInventory shiftType, int amount) override;
    bool CanBeShifted(Vek_ShiftInventory shiftType) const override;
    void HideAllUISlots() override;

protected:
    int SlotsInSight() const;
    /// None for one that isn't on a canvas.
    Engine::SceneObject* SlotObject(int slot) const;
    /// To be called for each slot in use: its object, once it is to be seen.
    Engine::SceneObject* ShowSlot(int slot);
    /// The text on the label below a slot's object, and the picture on the Image of its child "Icon".
    static void ShowLabel(const Engine::SceneObject& slot, const std::string& text);
    static void ShowIcon(const Engine::SceneObject& slot, Engine::Sprite* icon);

private:
    void HideFrom(int slot) const;

    int counted = 0;  // things, when the slots were made
};

}
