#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
}

namespace Vek {

ENUMERATION(Vek_LabelType, Normal, Hotspot, DialogueLine, DialogueSpeaker, GlobalVariable, ActiveSaveProfile,
            InventoryProperty, DocumentTitle, SelectedObjective, ActiveContainer)

/// Shows a text: its own, or what something in the game says at the moment.
class MenuLabel : public MenuElement {
public:
    OBJECT_CLASS(MenuLabel)

    FIELD(std::string, label, "Element");
    FIELD(Vek_LabelType, labelType, Vek_LabelType::Normal);
    FIELD(bool, updateIfEmpty);  // an empty text takes the place of the last one
    FIELD(int, variableID);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void OnMenuTurnOn(Menu* menu) override;
    std::string GetLabelToTranslate() const override { return label; }
    std::string GetLabel(int slot, int languageNumber) override;

protected:
    void UpdateLabelText(int languageNumber);

    Engine::Ref<Engine::Label> uiText;
    std::string newLabel;
};

}
