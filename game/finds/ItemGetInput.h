#pragma once
#include "engine/ui/Button.h"
#include "game/finds/ItemGetUIManage.h"
#include "game/input/BaseInput.h"

/// Closes the pop-up that shows a found item. All other input is blocked while it appears.
class ItemGetInput : public BaseInput {
public:
    COMPONENT(ItemGetInput)
    FIELD(Engine::Ref<Engine::Button>, _button);
    FIELD(Engine::Ref<ItemGetUIManage>, _itemGetUIManage);

    void ChengeMapItemGet() { VekInputBridge::ChangeMap("ItemGet", this); }

    void onEnabled() override;
    void onFrame() override;
};
