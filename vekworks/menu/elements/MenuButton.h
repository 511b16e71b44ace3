#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
}

namespace Vek {

class ActionListAsset;

ENUMERATION(Vek_ButtonClickType, TurnOffMenu, Crossfade, OffsetElementSlot, RunActionList, CustomScript,
            OffsetJournal, SimulateInput)

/// A button with one of several functions.
class MenuButton : public MenuElement {
public:
    OBJECT_CLASS(MenuButton)
    MenuButton() { isClickable = true; }

    FIELD(std::string, label, "Button");
    FIELD(std::string, hotspotLabel);  // shown while the pointer is on it
    FIELD(int, hotspotLabelID, -1);
    FIELD(UIPointerState, uiPointerState, UIPointerState::PointerClick);
    FIELD(Vek_ButtonClickType, buttonClickType, Vek_ButtonClickType::TurnOffMenu);
    FIELD(bool, doFade);  // for TurnOffMenu
    /// For Crossfade. TurnOffMenu leads there, too, if the menu was opened in a pause.
    FIELD(std::string, switchMenuTitle);
    // For OffsetElementSlot and OffsetJournal
    FIELD(std::string, inventoryBoxTitle);  // the list to scroll, or the journal
    FIELD(Vek_ShiftInventory, shiftInventory, Vek_ShiftInventory::ShiftPrevious);
    FIELD(int, shiftAmount, 1);
    FIELD(bool, loopJournal);  // from the last page to the first
    // For RunActionList
    FIELD(Engine::Ref<ActionListAsset>, actionList);
    FIELD(int, parameterID, -1);  // parameter of that list to set; -1 for none
    FIELD(int, parameterValue);
    FIELD(SimulateInputType, simulateInput, SimulateInputType::Button);  // for SimulateInput
    FIELD(std::string, inputAxis);
    FIELD(float, simulateValue, 1);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int /*slot*/, int languageNumber) override { return TranslateLabel(languageNumber); }
    std::string GetHotspotLabelOverride(int slot, int language) const override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;

private:
    float clickAlpha = 0;  // brightness after a click, which fades
    MenuElement* FindTarget(const Menu& menu) const;
    void Close(Menu& menu) const;
    Engine::Ref<Engine::Label> uiText;
};

}
