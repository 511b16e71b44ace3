/*
 * A menu entry that is clickable from construction and shows an on or off state.
 * GetLabelToTranslate hands out the bare label, while GetLabel goes through ToggleText, so the
 * text a menu asks for by language and the text to be translated come from different places.
 */
#pragma once
#include "vekworks/core/CachedTranslation.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
class Toggle;
}

namespace Vek {

class ActionListAsset;

ENUMERATION(Vek_ToggleType, Subtitles, CustomScript, Variable)

/// Switches something on or off: subtitles, a global variable, or a value that code handles.
class MenuToggle : public MenuElement {
public:
    OBJECT_CLASS(MenuToggle)
    MenuToggle() { isClickable = true; }

    FIELD(std::string, label, "Toggle");
    FIELD(bool, appendState, true);  // adds onText or offText to the label
    FIELD(std::string, onText, "On");
    FIELD(int, onTextLineID, -1);
    FIELD(std::string, offText, "Off");
    FIELD(int, offTextLineID, -1);
    FIELD(bool, isOn);
    FIELD(Vek_ToggleType, toggleType, Vek_ToggleType::Subtitles);
    FIELD(int, varID);  // for Variable
    FIELD(Engine::Ref<ActionListAsset>, actionListOnClick);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int /*slot*/, int languageNumber) override { return ToggleText(languageNumber); }

private:
    void ReadValue();
    // Returns a reference, so a caller that keeps the text has to copy it, as GetLabel does by
    // returning a std::string by value.
    const std::string& ToggleText(int languageNumber);

    Engine::Ref<Engine::Toggle> uiToggle;
    Engine::Ref<Engine::Label> uiText;
    CachedTranslation stateText;
    std::string toggleText;
};

}
