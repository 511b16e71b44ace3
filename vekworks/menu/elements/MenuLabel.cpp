#include "vekworks/menu/elements/MenuLabel.h"

#include "engine/core/Labels.h"
#include "engine/core/Numbers.h"
#include "engine/ui/Label.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/documents/Document.h"
#include "vekworks/documents/RuntimeDocuments.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/InvVar.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/elements/MenuItems.h"
#include "vekworks/objectives/ObjectiveInstance.h"
#include "vekworks/objectives/RuntimeObjectives.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/speech/Speech.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

void MenuLabel::LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* canvas, bool /*addEventListeners*/) {
    uiText = LinkUIElement<Engine::Label>(canvas);
    LinkSlot(uiText);
}

void MenuLabel::OnMenuTurnOn(Menu* menu) {
    MenuElement::OnMenuTurnOn(menu);
    shownLanguage = -1;
    PreDisplay(0, Options::GetLanguage(), false);
}

void MenuLabel::SetSpeech(Speech* newSpeech) {
    speech = newSpeech;
    isDuppingSpeech = true;
}

void MenuLabel::ClearSpeech() {
    if (labelType == Vek_LabelType::DialogueLine) newLabel.clear();
}

void MenuLabel::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    UpdateLabelText(languageNumber);
    if (!uiText) return;
    ShowText(*uiText, newLabel);
    uiText->shown = shown;
    if (uiText->object().isActiveSelf() != IsVisible()) uiText->object().setActive(IsVisible());
}

std::string MenuLabel::GetLabel(int /*slot*/, int languageNumber) {
    UpdateLabelText(languageNumber);
    return newLabel;
}

// ---- Text

void MenuLabel::Take(const std::string& text) {
    if (newLabel == text || (text.empty() && !updateIfEmpty)) return;
    newLabel = text;
    const bool isSizedByText = sizeType == Vek_SizeType::Automatic || autoAdjustHeight;
    if (parentMenu && isSizedByText) parentMenu->isLayoutDue |= !parentMenu->IsCanvasUI();
}

void MenuLabel::UpdateLabelText(int languageNumber) {
    switch (labelType) {
        case Vek_LabelType::Normal:
            Take(TranslateLabel(languageNumber));
            break;
        case Vek_LabelType::Hotspot:
            TakeHotspot();
            break;
        case Vek_LabelType::DialogueLine:
        case Vek_LabelType::DialogueSpeaker:
            TakeSpeech(languageNumber);
            break;
        case Vek_LabelType::GlobalVariable:
            if (GVar* variable = GlobalVariables::GetVariable(variableID, true))
                Take(variable->GetValue(languageNumber));
            else if (IsNew(nullptr, languageNumber))  // and not in each frame
                VekDebug::Log("Label element '" + title + "' cannot display Global Variable " +
                              Engine::textOfNumber(variableID) + " as it does not exist!");
            break;
        case Vek_LabelType::ActiveSaveProfile:
            Take(Options::GetProfileName());
            break;
        case Vek_LabelType::InventoryProperty:
            TakeItemProperty(languageNumber);
            break;
        case Vek_LabelType::DocumentTitle: {
            Document* document = KickStarter::runtimeDocuments().ActiveDocument();
            Take(document ? document->GetTitleText(languageNumber) : "");
            break;
        }
        case Vek_LabelType::SelectedObjective:
            TakeObjective(languageNumber);
            break;
        case Vek_LabelType::ActiveContainer: {
            const PlayerInput* input = KickStarter::playerInput();
            const Container* container = input ? input->activeContainer.get() : nullptr;
            if (IsNew(container, languageNumber, container ? container->label : ""))
                Take(container ? container->GetLabel(languageNumber) : "");
            break;
        }
    }
}

bool MenuLabel::IsNew(const void* thing, int languageNumber, const std::string& text) {
    if (thing == shownThing && languageNumber == shownLanguage && text == shownText) return false;
    shownThing = thing;
    shownLanguage = languageNumber;
    shownText = text;
    return true;
}

void MenuLabel::TakeHotspot() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    const PlayerCursor* cursor = KickStarter::playerCursor();
    if (showPendingWhileMovingToHotspot && interaction && interaction->GetHotspotMovingTo() &&
        !KickStarter::runtimeInventory().SelectedItem() && !(cursor && cursor->GetSelectedCursor() >= 0))
        return Take(interaction->MovingToHotspotLabel());
    const Hotspot* own =
        parentMenu && parentMenu->appearType == AppearType::OnInteraction ? parentMenu->forHotspot.get() : nullptr;
    if (!own || !interaction || interaction->GetActiveHotspot() == own)
        Take(KickStarter::playerMenus().GetHotspotLabel());
}

void MenuLabel::TakeSpeech(int languageNumber) {
    if (parentMenu && parentMenu->IsFadingOut()) return;
    if (!isDuppingSpeech) speech = Present::speech();
    shown = -1;
    if (!speech) {
        if (!KickStarter::speechManager().keepTextInBuffer) newLabel.clear();
        return;
    }
    if (useCharacterColour && uiText) uiText->colour = speech->GetColour();
    if (labelType == Vek_LabelType::DialogueSpeaker) {
        if (!speech->GetSpeakingCharacter()) newLabel.clear();  // otherwise the previous speaker's name would stay
        return Take(speech->GetSpeaker(languageNumber));
    }
    if (uiText && hideScrollingCharacters) {
        if (!KickStarter::runtimeLanguages().LanguageReadsRightToLeft(languageNumber)) {
            if (speech->IsScrolling()) shown = speech->CurrentCharIndex();
            return Take(speech->FullText());
        }
        if (newLabel != speech->displayText)
            VekDebug::LogWarning(
                "The typewriter effect of the rich-text label cannot be used for speech text that is read from "
                "right to left.");
    }
    Take(speech->displayText);
}

void MenuLabel::TakeItemProperty(int languageNumber) {
    const RuntimeInventory& inventory = KickStarter::runtimeInventory();
    const InvInstance* item = overrideInventoryInstance.get();
    if (const auto* box = item || linkedInventoryBox.empty() || !parentMenu
                              ? nullptr
                              : dynamic_cast<MenuItems*>(parentMenu->GetElementWithName(linkedInventoryBox)))
        item = box->GetInstance(itemSlotNumber);
    if (inventoryPropertyType == InventoryPropertyType::SelectedItem && inventory.SelectedInstance())
        item = inventory.SelectedInstance();
    if (inventoryPropertyType == InventoryPropertyType::LastClickedItem) item = inventory.LastClickedInstance();
    if (inventoryPropertyType == InventoryPropertyType::MouseOverItem) item = inventory.HoverInstance();
    InvVar* property = InvInstance::IsValid(item) ? item->GetProperty(itemPropertyID) : nullptr;
    const bool isText = property && property->type == VariableType::String;
    if (IsNew(property, languageNumber, isText ? property->textVal : "") || !isText)
        Take(property ? property->GetDisplayValue(languageNumber, multiplyByItemCount ? item->Count() : 1) : "");
}

void MenuLabel::TakeObjective(int languageNumber) {
    const ObjectiveInstance* selected = KickStarter::runtimeObjectives().SelectedObjective();
    Objective* objective = selected ? selected->Objective() : nullptr;
    ObjectiveState* state = objective ? selected->CurrentState() : nullptr;
    if (!IsNew(state, languageNumber)) return;
    if (!objective || !state) return Take("");
    switch (selectedObjectiveLabelType) {
        case SelectedObjectiveLabelType::Title:
            return Take(objective->GetTitle(languageNumber));
        case SelectedObjectiveLabelType::Description:
            return Take(objective->GetDescription(languageNumber));
        case SelectedObjectiveLabelType::StateLabel:
            return Take(state->GetLabel(languageNumber));
        case SelectedObjectiveLabelType::StateDescription:
            return Take(state->GetDescription(languageNumber));
        case SelectedObjectiveLabelType::StateType:
            return Take(Engine::labelOf(state->stateType));
    }
}

}
