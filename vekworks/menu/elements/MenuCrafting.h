#pragma once
#include <memory>

#include "vekworks/menu/elements/MenuItems.h"

namespace Vek {

class ActionListAsset;

ENUMERATION(CraftingElementType, Ingredients, Output)

/// The crafting grid, where the player places ingredients, or the result, which is crafted by clicking it.
class MenuCrafting : public MenuItems {
public:
    OBJECT_CLASS(MenuCrafting)
    MenuCrafting() { maxSlots = 4; }

    FIELD(CraftingElementType, craftingType, CraftingElementType::Ingredients);
    /// Runs once the player stops adding things, if nothing comes of what lies in the grid.
    FIELD(Engine::Ref<ActionListAsset>, unfittingActionList);
    /// Runs when a thing was laid beside others that make something without it. It has returned to the player.
    FIELD(Engine::Ref<ActionListAsset>, surplusActionList);

    InvInstance* GetInstance(int slot) const override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    bool ProcessClick(Menu* menu, int slot, MouseState mouseState) override;
    int MaxSlotsForOffset() const override;
    void RecalculateSize(MenuSource source) override;

    /// Whether no recipe needs all that lies in the grid, and it isn't two things that can be combined elsewhere. One
    /// thing alone may still be waiting for another.
    static bool IsUnfitting(const InvCollection& grid);

protected:
    bool TakesItems() const override { return craftingType == CraftingElementType::Ingredients; }

private:
    void MakeRoom(int slot, const InvInstance& coming) const;
    void Answer(int slot);
    bool ReturnSurplus(InvInstance& laid) const;
    std::shared_ptr<InvInstance> result;  // a preview; not crafted yet
    double lastInput = -1;                // while the first list above is due; otherwise -1
};

}
