#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class TextInput;
}

namespace Vek {

ENUMERATION(Vek_InputType, AlphaNumeric, NumbericOnly, AllowSpecialCharacters)

/// A text input box. In data it is called "Vek.MenuInput", because the game's UI has another class named MenuInput.
class MenuInput : public MenuElement {
public:
    static constexpr const char* className = "Vek.MenuInput";
    const Engine::Class& type() const override { return Engine::classOf<MenuInput>(); }
    MenuInput() { isClickable = true; }

    FIELD(std::string, label);
    FIELD(Vek_InputType, inputType, Vek_InputType::AlphaNumeric);
    FIELD(int, characterLimit, 10);    // 0 for no limit
    FIELD(std::string, linkedButton);  // in the same menu; clicked by the Return key

    const std::string& GetContents() const { return label; }
    void SetLabel(const std::string& newLabel);
    /// Sets typed text, without the characters that aren't allowed.
    void Write(const std::string& text);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int /*slot*/, int /*languageNumber*/) override { return label; }
    /// Called when the player has stopped typing. Clicks the linked button if that was by the Return key.
    void End();

private:
    Engine::Ref<Engine::TextInput> uiInput;
};

}
