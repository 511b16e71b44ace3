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

/// Shows a text: its own, or what something in the game says at the moment.
class MenuLabel : public MenuElement {
public:
    OBJECT_CLASS(MenuLabel)

    FIELD(std::string, label, "Element");
    FIELD(Vek_LabelType, labelType, Vek_LabelType::Normal);
    FIELD(bool, updateIfEmpty);  // an empty text takes the place of the last one
    FIELD(int, variableID);
    FIELD(bool, autoAdjustHeight, true);  // of a size that is given, the width counts alone

    // Of a spoken line
    FIELD(bool, hideScrollingCharacters);  // laid out as a whole, it never breaks anew while it is spoken
    FIELD(bool, useCharacterColour);

    FIELD(bool, showPendingWhileMovingToHotspot);

    // Of an item
    FIELD(InventoryPropertyType, inventoryPropertyType, InventoryPropertyType::SelectedItem);
    FIELD(int, itemPropertyID);
    FIELD(bool, multiplyByItemCount);
    FIELD(std::string, linkedInventoryBox);  // for CustomScript: an element of its menu, and the slot there,
    FIELD(int, itemSlotNumber);
    std::shared_ptr<InvInstance> overrideInventoryInstance;  // unless code gives it one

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
    /// Keeps the last text in place of an empty one, unless updateIfEmpty says otherwise.
    void Take(const std::string& text);
    void TakeHotspot();
    void TakeSpeech(int languageNumber);
    void TakeItemProperty(int languageNumber);
    void TakeObjective(int languageNumber);

    /// The words of the same thing are the same, so they aren't asked for each frame.
    bool IsNew(const void* thing, int languageNumber, const std::string& text = "");
    const void* shownThing = nullptr;
    int shownLanguage = -1;
    std::string shownText;

    Engine::Ref<Engine::Label> uiText;
    std::string newLabel;
    int shown = -1;  // of its characters
    Engine::Ref<Speech> speech;
    bool isDuppingSpeech = false;  // its menu says which line
};

}
