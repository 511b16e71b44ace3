#include "vekworks/menu/elements/MenuCrafting.h"

#include "vekworks/core/KickStarter.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/Recipe.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"

namespace Vek {

InvInstance* MenuCrafting::GetInstance(int slot) const {
    if (craftingType == CraftingElementType::Output) return slot == 0 ? result.get() : nullptr;
    return KickStarter::runtimeInventory().CraftingInvCollection()->GetInstanceAtIndex(slot + offset);
}

int MenuCrafting::MaxSlotsForOffset() const {
    return craftingType == CraftingElementType::Output ? 1 : SlotsInSight();
}

void MenuCrafting::RecalculateSize(MenuSource source) {
    const Recipe* recipe =
        craftingType == CraftingElementType::Output ? KickStarter::runtimeInventory().CalculateRecipe() : nullptr;
    result = recipe ? std::make_shared<InvInstance>(recipe->resultID, 1) : nullptr;
    MenuItems::RecalculateSize(source);
}

bool MenuCrafting::ProcessClick(Menu* menu, int slot, MouseState mouseState) {
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    if (!menu || !menu->IsClickable() || mouseState == MouseState::Normal) return false;
    const Engine::Ref<MenuCrafting> self = this;
    inventory.setLastClickedInstance(GetInstance(slot));
    if (craftingType == CraftingElementType::Ingredients) {
        if (!Exchange(*inventory.CraftingInvCollection(), slot + offset, OccupiedSlotBehaviour::FailTransfer,
                      mouseState))
            return false;
    } else if (!InvInstance::IsValid(result.get()) || mouseState == MouseState::LetGo) {
        return false;
    } else if (mouseState == MouseState::RightClick) {
        result->Examine();
    } else {
        PlayerMenus::CreateRecipe();
    }
    return self ? MenuItems::ProcessClick(menu, slot, mouseState) : true;
}

}
