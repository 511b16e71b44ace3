#pragma once
#include <optional>

#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
class Slider;
}

namespace Vek {

class ActionListAsset;

ENUMERATION(Vek_SliderType, Speech, Music, SFX, CustomScript, FloatVariable)

/// Sets a volume, a global variable, or a value that code handles.
class MenuSlider : public MenuElement {
public:
    OBJECT_CLASS(MenuSlider)
    MenuSlider() { isClickable = true; }

    FIELD(std::string, label, "Slider");
    FIELD(float, minValue);
    FIELD(float, maxValue, 1);
    FIELD(int, numberOfSteps);  // 0 for a continuous range
    FIELD(float, amount, 1);
    FIELD(Vek_SliderType, sliderType, Vek_SliderType::CustomScript);
    FIELD(int, varID);  // for FloatVariable
    FIELD(Engine::Ref<ActionListAsset>, actionListOnChange);
    FIELD(Engine::Ref<Engine::Texture>, sliderTexture);  // for immediate-mode menus

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    bool ProcessContinuousClick(Menu* menu, MouseState mouseState) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int /*slot*/, int languageNumber) override { return TranslateLabel(languageNumber); }

private:
    void ReadValue();
    float Fraction() const;  // from 0 (minValue) to 1 (maxValue)
    void SetFraction(float fraction);
    std::optional<float> PointedAt() const;  // the fraction at the pointer's position, if that is on it
    float NextStep() const;                  // for who chooses by keys; after the last one comes the first

    Engine::Ref<Engine::Slider> uiSlider;
    Engine::Ref<Engine::Label> uiText;
};

}
