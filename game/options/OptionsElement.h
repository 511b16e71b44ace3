#pragma once
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace Vek {
class Menu;
class MenuElement;
}

/// One row of the options: a header, which keys and pads select, and what it is about. Screens that are built alike
/// use it for their buttons, too.
class OptionsElement : public Engine::Component {
public:
    COMPONENT(OptionsElement)
    /// By pad, an exit button does what it does at once; all others are entered first.
    INNER_ENUMERATION(ElementType, Slider, Toggles, PrevNext, ExitButton, ProcButton)

    FIELD(ElementType, elementType, ElementType::Slider);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, grayOutCovers);  // there while it is grey
    FIELD(std::vector<Engine::Ref<Engine::Label>>, grayOutTexts);
    FIELD(Engine::Ref<Engine::Button>, grayOutScaleDownButton);
    FIELD(Engine::Colour, normalTextColor);
    FIELD(Engine::Colour, grayOutTextColor, 0.5f, 0.5f, 0.5f);
    FIELD(float, headerButtonScaleOnSubmit, 1.1f);
    /// "LanguageHeaderButton" and "ResolutionHeaderButton" mean something.
    FIELD(std::string, headerButtonElementName);
    FIELD(Engine::Ref<Engine::Button>, elementHeaderButton);
    FIELD(Engine::Ref<Engine::Slider>, slider);
    FIELD(std::vector<Engine::Ref<Engine::Toggle>>, toggles);
    FIELD(Engine::Ref<Engine::Label>, bodyText);    // its value, from the left
    FIELD(Engine::Ref<Engine::Label>, bodyTextAR);  // and from the right
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    // Elements of the menu: a click on the last one goes forward as well, and it bears the value as its label.
    FIELD(std::string, prevButtonElementName);
    FIELD(std::string, nextButtonElementName);
    FIELD(std::string, cycleButtonElementName);

    // ---- What the player does with it

    Engine::Event<int> OnChangeToggle;
    std::function<std::string(bool goNext)> OnChangePrevNext;  // gives the new value
    Engine::Event<> OnExitButtonSelected;
    Engine::Event<> OnExitButtonDeselected;
    Engine::Event<float> OnFloatValueChange;
    Engine::Event<int> OnIntValueChange;

    // ---- Each kind begins with one of these, once

    Engine::Ref<Vek::Menu> ParentMenu;
    void InitializeToggle(int currentIndex);
    void InitializeSliderFloatValue(float value);
    void InitializeSliderIntValue(int value);  // one of five steps
    void InitializePrevNext(const std::string& text, bool isTextChange);
    void InitializeExitButton();

    void ChangeText(const std::string& text);
    void ChangePrevNext(bool goNext);
    void ChangeFont(int language);

    /// What is selected while the row is entered.
    Engine::Selectable* GetElementContentSelectable() const;
    void ToggleHeaderButtonScale(bool scaleUp);
    void ToggleGrayOut(bool grayOut);

    void onEnabled() override;
    void onDisabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnMenuElementClick(Vek::Menu* menu, Vek::MenuElement* element, int slot, int buttonPressed);
    void ShowValue(const std::string& text);

    Engine::Tween headerButtonScaleTween;
    bool grayOutToggleLock = false;  // it stays as it is while its menu fades
};
