#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Sprite;
}

namespace Vek {

/// Base class for lists. It has one slot for each entry, up to maxSlots, and scrolls if there are more entries. On
/// a canvas, the slots are the buttons that are direct children of the element's object.
class MenuSlots : public MenuElement {
public:
    MenuSlots() { isClickable = true; }
    FIELD(int, maxSlots, 5);

    /// The total number of entries.
    int MaxSlotsForOffset() const override = 0;

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void RecalculateSize(MenuSource source) override;
    void UpdateSlots() override;
    /// Scrolls by this many steps.
    void Shift(Vek_ShiftInventory shiftType, int amount) override;
    bool CanBeShifted(Vek_ShiftInventory shiftType) const override;
    void HideAllUISlots() override;

protected:
    int SlotsInSight() const;
    virtual int ScrollStep() const { return 1; }  // in slots
    /// Null if the menu isn't on a canvas.
    Engine::SceneObject* SlotObject(int slot) const;
    /// Shows the slot's object and returns it. Call it every frame for each slot in use.
    Engine::SceneObject* ShowSlot(int slot);
    /// Sets the text on the label below the slot's object, and the icon on the Image of a child.
    static void ShowLabel(const Engine::SceneObject& slot, const std::string& text);
    static void ShowIcon(const Engine::SceneObject& slot, Engine::Sprite* icon, const char* child = "Icon");

private:
    int FarthestOffset() const;
    void ScrollTo(int place);
    void HideFrom(int slot) const;

    int counted = 0;  // number of entries when the slots were created
};

}
