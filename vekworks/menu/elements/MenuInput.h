#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class TextInput;
}

namespace Vek {

ENUMERATION(Vek_InputType, AlphaNumeric, NumbericOnly, AllowSpecialCharacters)

/// A line to write in. Data calls it "Vek.MenuInput": the screens have another class of that name.
class MenuInput : public MenuElement {
public:
    static constexpr const char* className = "Vek.MenuInput";
    const Engine::Class& type() const override { return Engine::classOf<MenuInput>(); }
    MenuInput() { isClickable = true; }

    FIELD(std::string, label);
    FIELD(Vek_InputType, inputType, Vek_InputType::AlphaNumeric);
    FIELD(int, characterLimit, 10);    // 0 for none
    FIELD(std::string, linkedButton);  // of the same menu; the return key clicks it

    const std::string& GetContents() const { return label; }
    void SetLabel(const std::string& newLabel);
    /// What was typed, as far as it may stand there.
    void Write(const std::string& text);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    std::string GetLabel(int /*slot*/, int /*languageNumber*/) override { return label; }
    /// Writing is over.
    void End();

private:
    Engine::Ref<Engine::TextInput> uiInput;
};

}
