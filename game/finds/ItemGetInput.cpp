/*
 * Turns off all input maps when enabled, switches to the pop-up's own once it is complete, and
 * clicks its button.
 */
#include "game/finds/ItemGetInput.h"

#include "engine/scene/SceneObject.h"

void ItemGetInput::onEnabled() {
    BaseInput::onEnabled();
    VekInputBridge::DisableAllMap(this);
    if (_itemGetUIManage) hear(_itemGetUIManage->OnShow, &ItemGetInput::ChengeMapItemGet);
}

void ItemGetInput::onFrame() {
    if (VekInputBridge::GetButtonDown("ItemGetSubmit") && _button && _button->object().isActive()) _button->click();
}
