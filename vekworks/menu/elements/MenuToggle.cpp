#include "vekworks/menu/elements/MenuToggle.h"

#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/MenuSystem.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

void MenuToggle::LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) {
    uiToggle = LinkUIElement<Engine::Toggle>(canvas);
    uiText = uiToggle ? uiToggle->object().getBelow<Engine::Label>(true) : nullptr;
    LinkSlot(uiToggle);
    if (!addEventListeners) return;
    CreateChangeEvent(uiToggle.get());
    CreateHoverSoundHandler(uiToggle, menu);
}

/// Lists can change it while the menu is on.
void MenuToggle::ReadValue() {
    if (toggleType == Vek_ToggleType::Subtitles) {
        isOn = Options::AreSubtitlesOn();
    } else if (toggleType == Vek_ToggleType::Variable) {
        const GVar* variable = GlobalVariables::GetVariable(varID);
        isOn = variable && variable->BooleanValue();
    }
}

void MenuToggle::RecalculateSize(MenuSource source) {
    ReadValue();
    MenuElement::RecalculateSize(source);
}

const std::string& MenuToggle::ToggleText(int languageNumber) {
    toggleText = TranslateLabel(languageNumber);
    if (!appendState) return toggleText;
    if (!toggleText.empty()) toggleText += " : ";
    return toggleText +=
           stateText.Get(isOn ? onText : offText, isOn ? onTextLineID : offTextLineID, languageNumber);
}

void MenuToggle::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    ReadValue();
    if (!uiToggle) return;
    if (uiText) ShowText(*uiText, ToggleText(languageNumber));
    uiToggle->isOn = isOn;
    UpdateUISelectable(uiToggle, uiSelectableHideStyle);
}

bool MenuToggle::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    if (!menu || !menu->IsClickable()) return false;
    isOn = !isOn;
    if (toggleType == Vek_ToggleType::Subtitles) {
        Options::SetSubtitles(isOn);
    } else if (toggleType == Vek_ToggleType::CustomScript) {
        MenuSystem::OnElementClick(menu, this, slot, int(mouseState));
    } else if (GVar* variable = GlobalVariables::GetVariable(varID)) {
        variable->setBooleanValue(isOn);
        variable->Upload();
    }
    AdvGame::RunActionListAsset(actionListOnClick, -1, 0);
    return MenuElement::ProcessClick(menu, slot, mouseState);
}

}
