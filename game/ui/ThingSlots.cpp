#include "game/ui/ThingSlots.h"

#include "vekworks/inventory/InvInstance.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/elements/MenuCrafting.h"
#include "vekworks/menu/elements/MenuInventoryBox.h"

using Engine::RectTransform;

ThingSlots::ThingSlots(const Vek::Menu& menu, const Engine::SceneObject* large) {
    for (const auto& element : menu.elements) {
        const auto* list = dynamic_cast<const Vek::MenuItems*>(element.get());
        if (!list) continue;
        const auto* box = dynamic_cast<const Vek::MenuInventoryBox*>(list);
        const bool isInHand = box && box->inventoryBoxType == Vek::Vek_InventoryBoxType::DisplaySelected;
        const auto* bench = dynamic_cast<const Vek::MenuCrafting*>(list);
        const bool isPart = bench && bench->craftingType == Vek::CraftingElementType::Ingredients;
        for (int slot = 0; RectTransform* rect = list->GetRectTransform(slot); ++slot) {
            Vek::InvInstance* thing = list->GetInstance(slot);
            const bool isLarge = isInHand || (large && rect->object().isPartOf(*large));
            slots.push_back({rect, rect->object().siblingIndex() + list->offset,
                             Vek::InvInstance::IsValid(thing) ? thing : nullptr, isLarge, isPart});
        }
    }
}

ThingSlots::Rects ThingSlots::Of(int itemID, bool areLarge) const {
    Rects rects;
    for (const Slot& slot : slots)
        if (slot.thing && slot.thing->ItemID() == itemID && slot.isLarge == areLarge) rects.emplace_back(slot.rect);
    return rects;
}
