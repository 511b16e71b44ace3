#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

class Button;
class InvInstance;

ENUMERATION(Vek_DisplayType, IconOnly, TextOnly, IconAndText)

/// Shows the interactions of the hotspot or item that the menu was opened for. With a fixed icon, it is hidden if
/// that interaction isn't available; otherwise there is a slot for each available one. On a canvas, a fixed icon is
/// a button; otherwise the buttons are children of the linked object. Each button shows the icon on its child
/// "Icon" and the text on a label below it.
class MenuInteraction : public MenuElement {
public:
    OBJECT_CLASS(MenuInteraction)
    MenuInteraction() { isClickable = true; }

    FIELD(UIPointerState, uiPointerState, UIPointerState::PointerClick);
    FIELD(bool, fixedIcon, true);
    FIELD(int, iconID);       // of a fixed icon
    FIELD(int, maxSlots, 5);  // without a fixed icon
    FIELD(Vek_DisplayType, displayType, Vek_DisplayType::IconOnly);

    void MatchInteractions(const std::vector<Button>& buttons);
    void MatchInteractions(const InvInstance* invInstance);
    int GetIconID(int slot) const;  // -1 if there is none

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    void HideAllUISlots() override;
    void RecalculateSize(MenuSource source) override;
    std::string GetLabel(int slot, int languageNumber) override;

private:
    void Take(const std::vector<int>& offered);
    void Hide(size_t firstSlot) const;

    std::vector<int> iconIDs;  // available icons, one per slot
};

}
