/*
 * Connects one row of an options screen with the code that owns the setting. The owner fills in
 * ParentMenu and the callbacks and calls the Initialize method for the row's kind. Toggles and
 * sliders then raise events with their new value, while a click on "previous" or "next" asks
 * OnChangePrevNext for a text and shows it both in the menu's cycle and in the body label.
 */
#include "game/ui/OptionsElement.h"

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/common/Show.h"
#include "game/text/LabelOfLanguage.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/elements/MenuCycle.h"
#include "vekworks/options/Options.h"

using namespace Engine;

// ---- Set-up

void OptionsElement::onEnabled() {
    if (elementType == ElementType::PrevNext) {
        hear(Vek::EventManager::OnMenuElementClick, &OptionsElement::OnMenuElementClick);
        hear(Vek::EventManager::OnChangeLanguage, &OptionsElement::ChangeFont);
    }
    if (headerButtonElementName == "LanguageHeaderButton") ChangeFont(Vek::Options::GetLanguage());
}

void OptionsElement::onDisabled() {
    if (grayOutScaleDownButton) grayOutScaleDownButton->transform().setLocalScale(Vector3(1));
}

// ---- Toggles, sliders and buttons

void OptionsElement::InitializeToggle(int currentIndex) {
    if (elementType != ElementType::Toggles) return;
    ShowToggle(currentIndex);
    for (int index = 0; index < int(toggles.size()); ++index) {
        Toggle* toggle = toggles[size_t(index)];
        if (!toggle) continue;
        // Being selected is enough to choose a toggle, so moving to it with keys changes the
        // option. The lambda copies `toggle` and `index`, as both change with each round of the
        // loop.
        EventTrigger::of(toggle->object()).onSelect.add(this, [this, toggle, index] {
            toggle->change(true);
            OnChangeToggle.raise(index);
        });
    }
}

void OptionsElement::ShowToggle(int currentIndex) const {
    // An index outside the list, such as -1, switches all toggles off.
    for (size_t index = 0; index < toggles.size(); ++index)
        if (toggles[index]) toggles[index]->isOn = int(index) == currentIndex;
}

void OptionsElement::InitializeSliderFloatValue(float value) {
    if (elementType != ElementType::Slider || !slider) return;
    // The value is set before the listener is added, so the starting value isn't reported as a
    // change by the player.
    slider->value = value;
    slider->onChanged.add(this, [this](float to) { OnFloatValueChange.raise(to); });
}

void OptionsElement::InitializeSliderIntValue(int value) {
    if (elementType != ElementType::Slider || !slider) return;
    // Steps and range come before the value, so that it meets a slider already set to 0 to 4. With
    // whole numbers, the cast to int below loses nothing.
    slider->wholeNumbers = true;
    slider->least = 0;
    slider->most = 4;
    slider->value = float(value);
    slider->onChanged.add(this, [this](float to) { OnIntValueChange.raise(int(to)); });
}

void OptionsElement::InitializeExitButton() {
    if (!elementHeaderButton) return;
    EventTrigger& trigger = EventTrigger::of(elementHeaderButton->object());
    trigger.onSelect.add(this, [this] { OnExitButtonSelected.raise(); });
    trigger.onDeselect.add(this, [this] { OnExitButtonDeselected.raise(); });
}

// ---- A value with "previous" and "next"

void OptionsElement::InitializePrevNext(const std::string& text, bool isTextChange) {
    // ParentMenu must be set before this call; without it, neither the cycle nor the label gets
    // the text.
    if (!ParentMenu) return;
    ChangeText(text);
    if (isTextChange) ShowValue(text);
}

void OptionsElement::ChangeText(const std::string& text) {
    Vek::MenuElement* element = ParentMenu ? ParentMenu->GetElementWithName(cycleButtonElementName) : nullptr;
    // A dynamic_cast of null gives null, so a missing menu, an unknown name and an element of
    // another kind all end at the same return.
    auto* cycle = dynamic_cast<Vek::MenuCycle*>(element);
    if (!cycle) return;
    cycle->label = text;
    cycle->UpdateLabel(Vek::Options::GetLanguage());
}

void OptionsElement::ChangePrevNext(bool goNext) {
    if (elementType != ElementType::PrevNext || !OnChangePrevNext) return;
    // The callback has to make the change itself as well as return the text; here the result is
    // only displayed.
    const std::string text = OnChangePrevNext(goNext);
    ChangeText(text);
    ShowValue(text);
}

void OptionsElement::ShowValue(const std::string& text) {
    if (Label* label = LabelOfLanguage(bodyText, bodyTextAR)) label->text = text;
}

void OptionsElement::ChangeFont(int /*language*/) {
    // The text to carry over comes from the label that is active at this moment, so it must be
    // found before LabelOfLanguage picks one. If bodyText is missing or inactive, bodyTextAR is
    // the source.
    const Label* before = bodyText;
    if (!before || !before->object().isActiveSelf()) before = bodyTextAR;
    Label* now = LabelOfLanguage(bodyText, bodyTextAR);
    const bool isSameInAll = headerButtonElementName == "ResolutionHeaderButton";
    if (now && isSameInAll) now->text = before ? before->text : "";
}

void OptionsElement::OnMenuElementClick(Vek::Menu* menu, Vek::MenuElement* element, int /*slot*/,
                                        int /*buttonPressed*/) {
    // The event isn't bound to one menu, so clicks elsewhere are dropped here. Within the menu,
    // the titles tell this row's elements from those of others.
    if (menu != ParentMenu || !element) return;
    if (element->title == prevButtonElementName)
        ChangePrevNext(false);
    else if (element->title == nextButtonElementName || element->title == cycleButtonElementName)
        ChangePrevNext(true);
}

// ---- Keys and pads

Selectable* OptionsElement::GetElementContentSelectable() const {
    // Among toggles it is the first that is on, or the first of all if none is. The two kinds of
    // button have no control apart from their header, so they end at the last line.
    switch (elementType) {
        case ElementType::Slider:
            return slider;
        case ElementType::Toggles:
            for (const auto& toggle : toggles)
                if (toggle && toggle->isOn) return toggle;
            return toggles.empty() ? nullptr : toggles.front().get();
        case ElementType::PrevNext:
            return bodyButton;
        case ElementType::ExitButton:
        case ElementType::ProcButton:
            break;
    }
    return elementHeaderButton;
}

void OptionsElement::ToggleHeaderButtonScale(bool scaleUp) {
    if (!elementHeaderButton) return;
    // Quick presses could otherwise leave two tweens pulling the same scale in different
    // directions. The new one is unscaled so that it also runs while a menu has stopped game time.
    headerButtonScaleTween.kill();
    headerButtonScaleTween =
        scaleTo(elementHeaderButton->transform(), scaleUp ? headerButtonScaleOnSubmit : 1, 0.1f).unscaled();
}

void OptionsElement::ToggleGrayOut(bool grayOut) {
    if (ParentMenu && ParentMenu->IsFadingOut()) return;
    for (const auto& cover : grayOutCovers) Show(cover, grayOut);
    for (const auto& text : grayOutTexts)
        if (text) text->colour = grayOut ? grayOutTextColor : normalTextColor;
}
