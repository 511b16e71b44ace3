#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace Vek {
class Menu;
class MenuElement;
}

/// One row of the options: a header that can be selected with keys and pads, and its control. Similar screens use
/// it for their buttons too.
class OptionsElement : public Engine::Component {
public:
    COMPONENT(OptionsElement)
    /// With a pad, an ExitButton acts at once; all others must be entered first.
    INNER_ENUMERATION(ElementType, Slider, Toggles, PrevNext, ExitButton, ProcButton)

    FIELD(ElementType, elementType, ElementType::Slider);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, grayOutCovers);  // shown while it is greyed out
    FIELD(std::vector<Engine::Ref<Engine::Label>>, grayOutTexts);
    FIELD(Engine::Ref<Engine::Button>, grayOutScaleDownButton);  // gets its normal size back when the row is hidden
    FIELD(Engine::Colour, normalTextColor);
    FIELD(Engine::Colour, grayOutTextColor, 0.5f, 0.5f, 0.5f);
    FIELD(float, headerButtonScaleOnSubmit, 1.1f);
    /// "LanguageHeaderButton" chooses the label for the language whenever it appears. "ResolutionHeaderButton"
    /// shows the same text in all languages.
    FIELD(std::string, headerButtonElementName);
    FIELD(Engine::Ref<Engine::Button>, elementHeaderButton);
    FIELD(Engine::Ref<Engine::Slider>, slider);
    FIELD(std::vector<Engine::Ref<Engine::Toggle>>, toggles);
    FIELD(Engine::Ref<Engine::Label>, bodyText);    // shows the value, for left-to-right languages
    FIELD(Engine::Ref<Engine::Label>, bodyTextAR);  // and for right-to-left
    FIELD(Engine::Ref<Engine::Button>, bodyButton);
    // Elements of the menu. The cycle shows the value as its label, and a click on it does the same as "next".
    FIELD(std::string, prevButtonElementName);
    FIELD(std::string, nextButtonElementName);
    FIELD(std::string, cycleButtonElementName);

    // ---- Changes by the player

    Engine::Event<int> OnChangeToggle;
    std::function<std::string(bool goNext)> OnChangePrevNext;  // returns the new value
    Engine::Event<> OnExitButtonSelected;
    Engine::Event<> OnExitButtonDeselected;
    Engine::Event<float> OnFloatValueChange;
    Engine::Event<int> OnIntValueChange;

    // ---- Call the one for its kind, once. Only InitializePrevNext can be repeated.

    Engine::Ref<Vek::Menu> ParentMenu;
    void InitializeToggle(int currentIndex);
    void ShowToggle(int currentIndex) const;  // that something else has changed
    void InitializeSliderFloatValue(float value);
    void InitializeSliderIntValue(int value);                             // from 0 to 4
    void InitializePrevNext(const std::string& text, bool isTextChange);  // which also changes `bodyText`
    void InitializeExitButton();

    void ChangeText(const std::string& text);
    void ChangePrevNext(bool goNext);
    void ChangeFont(int language);

    /// The control that is selected when the row is entered.
    Engine::Selectable* GetElementContentSelectable() const;
    void ToggleHeaderButtonScale(bool scaleUp);
    void ToggleGrayOut(bool grayOut);  // does nothing while its menu fades out

    void onEnabled() override;
    void onDisabled() override;

private:
    void OnMenuElementClick(Vek::Menu* menu, Vek::MenuElement* element, int slot, int buttonPressed);
    void ShowValue(const std::string& text);

    Engine::Tween headerButtonScaleTween;
};
