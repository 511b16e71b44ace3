#include "vekworks/menu/elements/MenuSlider.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Immediate.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuPointer.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

void MenuSlider::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    uiSlider = LinkUIElement<Engine::Slider>(canvas);
    uiText = uiSlider ? uiSlider->object().getBelow<Engine::Label>(true) : nullptr;
    LinkSlot(uiSlider);
    if (uiSlider) {
        uiSlider->least = 0;
        uiSlider->most = float(std::max(numberOfSteps, 1));
        uiSlider->wholeNumbers = numberOfSteps > 0;
    }
    if (!addEventListeners) return;
    CreateChangeEvent(uiSlider.get());
    CreateHoverSoundHandler(uiSlider, menu);
}

// ---- Value

float MenuSlider::Fraction() const {
    return maxValue == minValue ? 0 : Engine::clamp01((amount - minValue) / (maxValue - minValue));
}

void MenuSlider::SetFraction(float fraction) {
    fraction = Engine::clamp01(fraction);
    if (numberOfSteps > 0) fraction = std::round(fraction * float(numberOfSteps)) / float(numberOfSteps);
    amount = minValue + fraction * (maxValue - minValue);
}

/// Lists can change it while the menu is on.
void MenuSlider::ReadValue() {
    switch (sliderType) {
        case Vek_SliderType::Speech:
            amount = Options::GetSpeechVolume();
            break;
        case Vek_SliderType::Music:
            amount = Options::GetMusicVolume();
            break;
        case Vek_SliderType::SFX:
            amount = Options::GetSFXVolume();
            break;
        case Vek_SliderType::FloatVariable:
            if (const GVar* variable = GlobalVariables::GetVariable(varID)) amount = variable->FloatValue();
            break;
        case Vek_SliderType::CustomScript:
            break;
    }
}

void MenuSlider::RecalculateSize(MenuSource source) {
    ReadValue();
    MenuElement::RecalculateSize(source);
}

void MenuSlider::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    ReadValue();
    if (!uiSlider) return;
    if (uiText) ShowText(*uiText, TranslateLabel(languageNumber));
    uiSlider->value = Fraction() * uiSlider->most;
    UpdateUISelectable(uiSlider, uiSelectableHideStyle);
}

bool MenuSlider::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable()) return false;
    SetFraction(uiSlider ? uiSlider->value / uiSlider->most : PointedAt().value_or(NextStep()));
    switch (sliderType) {
        case Vek_SliderType::Speech:
            Options::SetSpeechVolume(amount);
            break;
        case Vek_SliderType::Music:
            Options::SetMusicVolume(amount);
            break;
        case Vek_SliderType::SFX:
            Options::SetSFXVolume(amount);
            break;
        case Vek_SliderType::FloatVariable:
            if (GVar* variable = GlobalVariables::GetVariable(varID)) {
                variable->setFloatValue(amount);
                variable->Upload();
            }
            break;
        case Vek_SliderType::CustomScript:
            MenuSystem::OnElementClick(menu, this, slot, int(mouseState));
            break;
    }
    AdvGame::RunActionListAsset(actionListOnChange, -1, 0);
    return MenuElement::ProcessClick(menu, slot, mouseState);
}

// ---- In immediate mode

std::optional<float> MenuSlider::PointedAt() const {
    const Engine::Rect bar = GetSlotRectRelative(0);
    const Engine::Vector2 pointer = MenuPointer::Position();
    if (!bar.contains(pointer)) return std::nullopt;
    return (pointer.x - bar.x) / bar.width;
}

float MenuSlider::NextStep() const {
    const float next = Fraction() + 1 / float(numberOfSteps > 0 ? numberOfSteps : 10);
    return next > 1.001f ? 0 : next;
}

bool MenuSlider::ProcessContinuousClick(Menu* menu, MouseState mouseState) {
    const float before = amount;
    SetFraction(PointedAt().value_or(Fraction()));
    const bool hasMoved = std::exchange(amount, before) != before;
    return !hasMoved || ProcessClick(menu, 0, mouseState);
}

void MenuSlider::Display(const TextStyle& style, int slot, float zoom, bool isActive) {
    Engine::Rect bar = GetSlotRectRelative(slot);
    bar.width *= Fraction();
    if (sliderTexture && parentMenu)
        Engine::Immediate::picture(parentMenu->ZoomRect(bar), *sliderTexture, {1, 1, 1, style.colour.a});
    MenuElement::Display(style, slot, zoom, isActive);
}

}
