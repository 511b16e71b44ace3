#include "vekworks/menu/elements/MenuLabel.h"

#include "engine/text/Label.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"

namespace Vek {

void MenuLabel::LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* canvas, bool /*addEventListeners*/) {
    uiText = LinkUIElement<Engine::Label>(canvas);
    linkedSlots = {uiText ? &uiText->rectTransform() : nullptr};
}

void MenuLabel::OnMenuTurnOn(Menu* menu) {
    MenuElement::OnMenuTurnOn(menu);
    PreDisplay(0, Options::GetLanguage(), false);
}

void MenuLabel::UpdateLabelText(int languageNumber) {
    const auto take = [this](const std::string& text) {
        if (!text.empty() || updateIfEmpty) newLabel = text;
    };
    switch (labelType) {
        case Vek_LabelType::Hotspot:
            if (const PlayerMenus* menus = KickStarter::playerMenus()) take(menus->GetHotspotLabel());
            break;
        case Vek_LabelType::GlobalVariable:
            take(GlobalVariables::GetStringValue(variableID, true, languageNumber));
            break;
        default:
            take(TranslateLabel(languageNumber));
    }
}

void MenuLabel::PreDisplay(int /*slot*/, int languageNumber, bool /*isActive*/) {
    UpdateLabelText(languageNumber);
    if (!uiText) return;
    ShowText(*uiText, newLabel);
    uiText->object().setActive(IsVisible());
}

std::string MenuLabel::GetLabel(int /*slot*/, int languageNumber) {
    UpdateLabelText(languageNumber);
    return newLabel;
}

}
