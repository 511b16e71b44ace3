#include "vekworks/menu/MenuLink.h"

#include "engine/text/SceneLabel.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"

namespace Vek {

void MenuLink::onStart() {
    if (menuName.empty() || elementName.empty()) return;
    textMesh = get<Engine::SceneLabel>();
    menu = PlayerMenus::GetMenuWithName(menuName);
    element = PlayerMenus::GetElementWithName(menuName, elementName);
    if (!element)
        VekDebug::LogWarning("Cannot find Menu Element with name: " + elementName + " on Menu: " + menuName, this);
}

void MenuLink::onPhysicsStep() {
    if (setTextLabels && textMesh)
        textMesh->text = element ? AdvGame::ConvertTokens(element->GetLabel(slot, Options::GetLanguage())) : "";
}

bool MenuLink::IsVisible() const {
    return element && menu && menu->IsVisible() && element->IsVisible();
}

void MenuLink::Interact() {
    if (!element) return;
    if (element->isClickable)
        PlayerMenus::SimulateClick(menuName, element, slot);
    else
        VekDebug::Log("Cannot click on " + elementName, this);
}

}
