#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Label;
}

namespace Vek {

class InvInstance;
class MenuInventoryBox;

ENUMERATION(Vek_LabelType, Normal, Hotspot, DialogueLine, DialogueSpeaker, GlobalVariable, ActiveSaveProfile,
            InventoryProperty, DocumentTitle, SelectedObjective, ActiveContainer)
ENUMERATION(InventoryPropertyType, SelectedItem, LastClickedItem, MouseOverItem, CustomScript)
ENUMERATION(SelectedObjectiveLabelType, Title, Description, StateLabel, StateDescription, StateType)

/// Shows a text: its own, or one that depends on the state of the game.
class MenuLabel : public MenuElement {
public:
    OBJECT_CLASS(MenuLabel)

    FIELD(std::string, label, "Element");
    FIELD(Vek_LabelType, labelType, Vek_LabelType::Normal);
    FIELD(bool, updateIfEmpty);           // otherwise the last text stays when there is no new one
    FIELD(int, variableID);               // for GlobalVariable
    FIELD(bool, autoAdjustHeight, true);  // if it has a fixed size, only the width is used

    // For speech
    FIELD(bool, hideScrollingCharacters);  // avoids changing line breaks, by laying out the whole line first
    FIELD(bool, useCharacterColour);

    FIELD(bool, showPendingWhileMovingToHotspot);  // for Hotspot: the one that the player is walking to

    // For InventoryProperty
    FIELD(InventoryPropertyType, inventoryPropertyType, InventoryPropertyType::SelectedItem);
    FIELD(int, itemPropertyID);
    FIELD(bool, multiplyByItemCount);
    // If its type is CustomScript, or no item is selected, shows the item that code has set, otherwise the one in this
    // element and slot.
    std::shared_ptr<InvInstance> overrideInventoryInstance;
    FIELD(std::string, linkedInventoryBox);
    FIELD(int, itemSlotNumber);

    // For SelectedObjective
    FIELD(SelectedObjectiveLabelType, selectedObjectiveLabelType, SelectedObjectiveLabelType::Title);

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void RecalculateSize(MenuSource source) override;
    void OnMenuTurnOn(Menu* menu) override;
    void SetSpeech(Speech* newSpeech) override;
    void ClearSpeech() override;
    std::string GetLabelToTranslate() const override { return labelType == Vek_LabelType::Normal ? label : ""; }
    std::string GetLabel(int slot, int languageNumber) override;

protected:
    void UpdateLabelText(int languageNumber);
    /// Ignores an empty text, unless updateIfEmpty is set.
    void Take(const std::string& text);
    void TakeHotspot();
    void TakeSpeech(int languageNumber);
    void TakeItemProperty(int languageNumber);
    void TakeObjective(int languageNumber);

    /// True if the source of the text has changed. Avoids creating the same text every frame.
    bool IsNew(const void* thing, int languageNumber, const std::string& text = "");
    const void* shownThing = nullptr;
    int shownLanguage = -1;
    std::string shownText;

    Engine::Ref<Engine::Label> uiText;
    std::string newLabel;
    int shown = -1;  // number of visible characters
    Engine::Ref<Speech> speech;
    bool isDuppingSpeech = false;  // the menu was copied for a line, so it sets the speech
};

}
