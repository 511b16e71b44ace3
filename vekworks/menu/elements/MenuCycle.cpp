/*
 * Shows one of several options and moves on by click or dropdown. The options are the enabled
 * languages, the values of a pop-up variable or optionsArray, and the index in selected is shared
 * by all the steps. OnMenuTurnOn must first approve the variable, or LinkedVariable stays null.
 * RecalculateSize then gathers the options, and PreDisplay reads the selection again before it
 * builds the text. ProcessClick changes the selection and stores it where ReadValue will find it.
 */
#include "vekworks/menu/elements/MenuCycle.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

// ---- Control

void MenuCycle::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    // Cleared first, because the later methods tell button and dropdown apart by which reference
    // is set.
    uiButton = nullptr;
    uiDropdown = nullptr;
    uiText = nullptr;
    rawImage = nullptr;
    Engine::Selectable* control = nullptr;
    if (cycleUIBasis == CycleUIBasis::Button) {
        auto* button = LinkUIElement<Engine::Button>(canvas);
        control = uiButton = button;
        if (button) {
            rawImage = button->object().getBelow<Engine::RawImage>(true);
            uiText = button->object().getBelow<Engine::Label>(true);
        }
        if (addEventListeners) CreateUIEvent(button, menu, UIPointerState::PointerClick, 0, true);
        if (addEventListeners && rightClickGoesBack) CreateRightClickHandler(button, menu, 0);
    } else {
        control = uiDropdown = LinkUIElement<Engine::Dropdown>(canvas);
        if (uiDropdown) uiDropdown->value = selected;
        if (addEventListeners) CreateChangeEvent(uiDropdown.get());
    }
    LinkSlot(control);
    if (addEventListeners) CreateHoverSoundHandler(control, menu);
}

// ---- Options

GVar* MenuCycle::LinkedVariable() const {
    // Looked up by ID on each call rather than kept as a pointer. Callers take null to mean that
    // the selection isn't stored in a variable.
    return isLinked ? GlobalVariables::GetVariable(varID) : nullptr;
}

void MenuCycle::OnMenuTurnOn(Menu* menu) {
    MenuElement::OnMenuTurnOn(menu);
    // Stays false unless the variable exists and has a suitable type, so a failed check warns once
    // here and the element goes on unlinked.
    isLinked = false;
    if (cycleType != Vek_CycleType::Variable) return;
    const GVar* variable = GlobalVariables::GetVariable(varID, true);
    if (!variable)
        VekDebug::LogWarning("Cannot find the variable with ID=" + Engine::textOfNumber(varID) +
                             " to link to the Cycle element '" + title + "'");
    else if (variable->type != VariableType::Integer && variable->type != VariableType::PopUp)
        VekDebug::LogWarning("Cannot link the variable '" + variable->label + "' to Cycle element '" + title +
                             "' because it is not an Integer or PopUp.");
    else
        isLinked = true;
}

int MenuCycle::GetNumOptions() const {
    const GVar* variable = LinkedVariable();
    // An integer variable has no names for its values, so it takes them from optionsArray: value 1
    // shows the second entry.
    return variable && variable->type == VariableType::PopUp ? variable->GetNumPopUpValues()
                                                             : int(optionsArray.size());
}

const std::string& MenuCycle::GetOptionLabel(int index) {
    // Static, because the method returns a reference that must outlive the call.
    static const std::string none;
    if (index < 0 || index >= GetNumOptions()) {
        // Remembers the last missing index: 5 is logged once however often it is asked for, and 6
        // after it is logged again.
        if (std::exchange(missingOption, index) != index)  // and not in each frame
            VekDebug::Log("Could not gather options for MenuCycle " + label);
        return none;
    }
    GVar* variable = LinkedVariable();
    if (!variable || variable->type != VariableType::PopUp) return optionsArray[size_t(index)];
    const int language = Options::GetLanguage();
    // The text is only fetched again for another index or language. The returned reference changes
    // with the next such call.
    if (popUpIndex != index || popUpLanguage != language) {
        popUpText = variable->GetPopUpForIndex(index, language);
        popUpIndex = index;
        popUpLanguage = language;
    }
    return popUpText;
}

void MenuCycle::CalculateValue() {
    // Makes GetOptionLabel fetch the pop-up text again, in case it has changed under the same
    // index.
    popUpIndex = -1;
    if (cycleType == Vek_CycleType::Language) {
        const RuntimeLanguages& languages = KickStarter::runtimeLanguages();
        optionsArray.clear();
        for (const Language& language : languages.Languages())
            if (!language.isDisabled) optionsArray.push_back(language.name);
    }
    ReadValue();
}

/// Lists can change it while the menu is on.
void MenuCycle::ReadValue() {
    if (cycleType == Vek_CycleType::Language && Options::optionsData) {
        // An element for both text and voice shows the text language, even when the two are
        // separate.
        const bool isVoice = KickStarter::speechManager().separateVoiceAndTextLanguages &&
                             splitLanguageType == SplitLanguageType::VoiceOnly;
        const OptionsData& options = *Options::optionsData;
        selected = KickStarter::runtimeLanguages().TrueLanguageIndexToEnabledIndex(isVoice ? options.voiceLanguage
                                                                                           : options.language);
    } else if (const GVar* variable = LinkedVariable()) {
        // With three options, a value of 7 selects 2 and -1 selects 0. The inner max keeps the
        // upper limit at 0 when there are no options, as clamp needs limits in order. The variable
        // itself isn't corrected.
        selected = std::clamp(variable->IntegerValue(), 0, std::max(GetNumOptions() - 1, 0));
    }
}

void MenuCycle::RecalculateSize(MenuSource source) {
    // Must come first: the dropdown is filled from these options and this selection.
    CalculateValue();
    if (uiDropdown) FillDropdown();
    MenuElement::RecalculateSize(source);
}

void MenuCycle::FillDropdown() {
    auto& entries = uiDropdown->options;
    const auto count = size_t(GetNumOptions());
    if (entries.size() < count)
        VekDebug::Log("Cycle element '" + title +
                      " is linked to a UI Dropdown with fewer options - adding them in automatically.");
    // Also shortens: for four options, two entries are logged and extended, while six are cut
    // without a message.
    entries.resize(count);
    for (size_t i = 0; i < count; ++i) entries[i].text = GetOptionLabel(int(i));
    uiDropdown->value = selected;
}

// ---- Display

void MenuCycle::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    ReadValue();
    cycleText.clear();
    // A dropdown shows the bare option. Otherwise the label goes before it, as in "Cycle : Low",
    // and an empty label leaves out the suffix too.
    if (!uiDropdown) {
        cycleText = TranslateLabel(languageNumber);
        if (!cycleText.empty()) cycleText += labelSuffix;
    }
    cycleText += GetOptionLabel(selected);
    // The list of textures may be shorter than the options. An option without one keeps the
    // texture shown before.
    if (selected >= 0 && size_t(selected) < optionTextures.size() && optionTextures[size_t(selected)]) {
        backgroundTexture = optionTextures[size_t(selected)];
        if (rawImage) rawImage->texture = backgroundTexture;
    }
    if (uiButton) {
        if (uiText) ShowText(*uiText, cycleText);
        UpdateUISelectable(uiButton, uiSelectableHideStyle);
    } else if (uiDropdown) {
        uiDropdown->value = selected;
        UpdateUISelectable(uiDropdown, uiSelectableHideStyle);
    }
}

std::string MenuCycle::GetLabel(int /*slot*/, int languageNumber) {
    const std::string& own = TranslateLabel(languageNumber);
    const std::string& option = GetOptionLabel(selected);
    // The suffix only stands between two parts that both have text.
    return own.empty() || option.empty() ? own + option : own + labelSuffix + option;
}

// ---- Clicks

bool MenuCycle::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable()) return false;
    // At least 1, so that without options the selection ends at 0 in both directions.
    const int count = std::max(GetNumOptions(), 1);
    if (uiDropdown)
        selected = uiDropdown->value;
    else if (mouseState == MouseState::RightClick && rightClickGoesBack)
        selected = selected <= 0 ? count - 1 : selected - 1;
    else
        selected = selected + 1 >= count ? 0 : selected + 1;

    // The choice is stored before the action list runs, so the list finds the new value. A
    // language or variable that wasn't stored would be read back as the old one by the next
    // PreDisplay.
    if (cycleType == Vek_CycleType::Language) {
        SetLanguage();
    } else if (cycleType == Vek_CycleType::CustomScript) {
        MenuSystem::OnElementClick(menu, this, slot, int(mouseState));
    } else if (GVar* variable = LinkedVariable()) {
        variable->setIntegerValue(selected);
        variable->Upload();
    }
    AdvGame::RunActionListAsset(actionListOnClick, -1, 0);
    return MenuElement::ProcessClick(menu, slot, mouseState);
}

void MenuCycle::SetLanguage() const {
    const int language = KickStarter::runtimeLanguages().EnabledLanguageToTrueIndex(selected);
    const bool isSplit = KickStarter::speechManager().separateVoiceAndTextLanguages;
    // Without separate languages, only this line applies, whatever splitLanguageType says. With
    // them, TextAndVoice sets both, and the other two types set one each.
    if (!isSplit || splitLanguageType != SplitLanguageType::VoiceOnly) Options::SetLanguage(language);
    if (isSplit && splitLanguageType != SplitLanguageType::TextOnly) Options::SetVoiceLanguage(language);
}

}
