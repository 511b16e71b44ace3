#include "game/conversation/ConversationModeInput.h"

#include "game/input/Focus.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/menu/Menu.h"

using namespace Engine;

void ConversationModeInput::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOff, &ConversationModeInput::OnMenuTurnOff);
}

void ConversationModeInput::Open(Button* button) {
    const SceneObject* selected = FocusedObject();
    _cacheButton = selected ? selected->get<Button>() : nullptr;
    if (button) button->click();
}

void ConversationModeInput::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title == "Doc" && isShown()) SelectAgain();
}

void ConversationModeInput::SelectAgain() {
    if (_cacheButton) _cacheButton->select();
}
