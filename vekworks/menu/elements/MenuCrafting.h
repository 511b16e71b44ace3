#pragma once
#include <memory>

#include "vekworks/menu/elements/MenuItems.h"

namespace Vek {

ENUMERATION(CraftingElementType, Ingredients, Output)

/// The crafting grid, into which things are put and out of which they are taken; or what comes of them, which is
/// made by a click.
class MenuCrafting : public MenuItems {
public:
    OBJECT_CLASS(MenuCrafting)
    MenuCrafting() { maxSlots = 4; }

    FIELD(CraftingElementType, craftingType, CraftingElementType::Ingredients);

    InvInstance* GetInstance(int slot) const override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;

protected:
    bool TakesItems() const override { return craftingType == CraftingElementType::Ingredients; }

private:
    std::shared_ptr<InvInstance> result;  // not made yet
};

}
