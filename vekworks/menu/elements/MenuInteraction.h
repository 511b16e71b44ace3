#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

class Button;
class InvInstance;

ENUMERATION(Vek_DisplayType, IconOnly, TextOnly, IconAndText)

/// What can be done with the hotspot or item that its menu is for, as icons: a fixed one, which hides when there is
/// no answer to it, or one for each answer. On a canvas a fixed one is a button, others are the buttons below an
/// object. A button's icon is its child "Icon", its text the label below it.
class MenuInteraction : public MenuElement {
public:
    OBJECT_CLASS(MenuInteraction)
    MenuInteraction() { isClickable = true; }

    FIELD(UIPointerState, uiPointerState, UIPointerState::PointerClick);
    FIELD(bool, fixedIcon, true);
    FIELD(int, iconID);
    FIELD(int, maxSlots, 5);
    FIELD(Vek_DisplayType, displayType, Vek_DisplayType::IconOnly);

    void MatchInteractions(const std::vector<Button>& buttons);
    void MatchInteractions(const InvInstance* invInstance);
    int GetIconID(int slot) const;  // -1 for none

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    void HideAllUISlots() override;
    void RecalculateSize(MenuSource source) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    void Take(const std::vector<int>& offered);
    void Hide(size_t firstSlot) const;

    std::vector<int> iconIDs;  // on offer, one a slot
};

}
