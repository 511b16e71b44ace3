#pragma once
#include <optional>

#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Dropdown;
class Label;
class RawImage;
}

namespace Vek {

class ActionListAsset;
class GVar;

ENUMERATION(Vek_CycleType, Language, CustomScript, Variable)
ENUMERATION(SplitLanguageType, TextAndVoice, TextOnly, VoiceOnly)
ENUMERATION(CycleUIBasis, Button, Dropdown)

/// Cycles through several options, one per click. Type CustomScript leaves the options and selection to code,
/// Language uses the game's languages, and Variable stores the selection in a variable.
class MenuCycle : public MenuElement {
public:
    OBJECT_CLASS(MenuCycle)
    MenuCycle() { isClickable = true; }

    FIELD(std::string, label, "Cycle");
    FIELD(std::string, labelSuffix, " : ");  // between the label and the option
    FIELD(int, selected);
    FIELD(std::vector<std::string>, optionsArray);
    FIELD(Vek_CycleType, cycleType, Vek_CycleType::Language);
    FIELD(SplitLanguageType, splitLanguageType, SplitLanguageType::TextAndVoice);
    FIELD(int, varID);  // an integer or a pop-up, which has its own options
    FIELD(CycleUIBasis, cycleUIBasis, CycleUIBasis::Button);
    FIELD(std::vector<Engine::Ref<Engine::Texture>>, optionTextures);  // for the first RawImage below its button
    FIELD(bool, rightClickGoesBack);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnClick);

    int GetNumOptions() const;

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int slot, int languageNumber) override;

private:
    /// Null if there is no variable of a suitable type.
    GVar* LinkedVariable() const;
    void CalculateValue();
    void ReadValue();
    void FillDropdown();
    const std::string& GetOptionLabel(int index);
    void SetLanguage() const;

    Engine::Ref<Engine::Selectable> uiButton;
    Engine::Ref<Engine::Dropdown> uiDropdown;
    Engine::Ref<Engine::Label> uiText;
    Engine::Ref<Engine::RawImage> rawImage;
    bool isLinked = false;  // to its variable
    std::string cycleText;
    std::string popUpText;  // label of the option popUpIndex, which is -1 if it must be updated
    int popUpIndex = -1, popUpLanguage = -1;
    std::optional<int> missingOption;  // that the log tells of
};

}
