#pragma once
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

class InvInstance;

ENUMERATION(CraftingElementType, Ingredients, Output)

/// Shows the crafting grid, or what comes of it, in slots.
class MenuCrafting : public MenuElement {
public:
    OBJECT_CLASS(MenuCrafting)

    FIELD(CraftingElementType, craftingType, CraftingElementType::Ingredients);
    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::IconOnly);

    InvInstance* GetInstance(int /*slot*/) const { return nullptr; }
};

}
