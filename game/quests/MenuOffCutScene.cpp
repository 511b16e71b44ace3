#include "game/quests/MenuOffCutScene.h"

#include "vekworks/actionlist/ActionList.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

void MenuOffCutScene::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOff, &MenuOffCutScene::OnMenuTurnOff);
}

void MenuOffCutScene::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu && menu->title == menuName && cutScene) cutScene->Interact();
}
