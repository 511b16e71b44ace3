#pragma once
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// Shows the crafting grid, or what comes of it, in slots.
class MenuCrafting : public MenuElement {
public:
    OBJECT_CLASS(MenuCrafting)

    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::IconOnly);
};

}
