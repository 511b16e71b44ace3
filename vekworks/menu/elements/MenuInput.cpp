/*
 * Keeps the text of an input box in label, which typing and code can both change. On a canvas,
 * onChanged copies what is typed into label, and PreDisplay copies label back into the box, so a
 * text set by code appears at the next display. When typing ends, End passes the Return key on to
 * the linked button.
 */
#include "vekworks/menu/elements/MenuInput.h"

#include "engine/input/Input.h"
#include "engine/ui/TextInput.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

using Engine::TextInput;

namespace {

TextInput::Kind kindOf(Vek_InputType inputType) {
    // AllowSpecialCharacters ends up as Any, as would a type that is added to the enumeration
    // without a case here.
    if (inputType == Vek_InputType::NumbericOnly) return TextInput::Kind::Digits;
    return inputType == Vek_InputType::AlphaNumeric ? TextInput::Kind::LettersAndDigits : TextInput::Kind::Any;
}

}

void MenuInput::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    uiInput = LinkUIElement<TextInput>(canvas);
    LinkSlot(uiInput);
    if (uiInput) {
        // Kind and limit are copied only here: a later change of the fields affects Write at once,
        // but the box only when the canvas is loaded again.
        uiInput->kind = kindOf(inputType);
        uiInput->limit = characterLimit;
    }
    if (!addEventListeners) return;
    if (ListensTo(uiInput.get())) {
        uiInput->onChanged.add(this, [this](const std::string& text) { label = text; });
        uiInput->onEnded.add(this, [this](const std::string&) { End(); });
    }
    CreateHoverSoundHandler(uiInput, menu);
}

// Unlike Write, this neither filters the text nor cuts it to characterLimit.
void MenuInput::SetLabel(const std::string& newLabel) {
    if (uiInput) uiInput->end();  // otherwise the unfinished text would replace it again
    label = newLabel;
}

void MenuInput::Write(const std::string& text) {
    label = TextInput::allowed(text, kindOf(inputType), characterLimit);
}

void MenuInput::PreDisplay(int /*slot*/, int /*languageNumber*/, bool /*isActive*/) {
    if (!uiInput) return;
    if (uiInput->text != label) uiInput->text = label;
    UpdateUISelectable(uiInput, uiSelectableHideStyle);
}

bool MenuInput::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable() || mouseState != MouseState::SingleClick) return false;
    if (uiInput)
        uiInput->begin();
    else
        KickStarter::playerMenus().SelectInputBox(this);
    return MenuElement::ProcessClick(menu, slot, mouseState);
}

void MenuInput::End() {
    MenuElement* button =
        parentMenu && !linkedButton.empty() ? parentMenu->GetElementWithName(linkedButton) : nullptr;
    // A menu that was turned off while the player typed ignores the key.
    if (button && parentMenu->IsOn() && Engine::Input::isKeyPressed("return"))
        KickStarter::playerMenus().CheckClick(parentMenu, button, 0, MouseState::SingleClick);
}

}
