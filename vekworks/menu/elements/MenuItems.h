#pragma once
#include "vekworks/menu/elements/MenuSlots.h"

namespace Engine {
class Texture;
}

namespace Vek {

class InvCollection;
class InvInstance;
enum class OccupiedSlotBehaviour : int;

/// Base class for elements that show items: each slot has a picture, a name and a count. On a canvas, they are
/// shown on the children "Icon", "Name" and "Count" of the slot's button, if it has them. The child "Hand" is
/// visible while the item is selected, the child "Free" while there is none.
class MenuItems : public MenuSlots {
public:
    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::IconOnly);

    /// Null if the slot is empty or shows something other than an item.
    virtual InvInstance* GetInstance(int slot) const = 0;

    void ProcessClickUI(Menu* menu, int slot, MouseState mouseState) override;
    void RecalculateSize(MenuSource source) override;
    void SetUIInteractableState(bool state) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    /// The visible text, so without the name if only icons are shown.
    std::string GetLabel(int slot, int languageNumber) override;

protected:
    /// What a slot is showing. Its pictures are only looked up again when this changes.
    struct Face {
        const void* thing = nullptr;  // null for an empty slot
        int count = 0;
        bool isSelected = false;
        bool isActive = false;
        int language = -1;
        bool operator==(const Face&) const = default;
    };
    virtual Face FaceOf(int slot) const;
    virtual std::string NameOf(int slot, int languageNumber) const;
    virtual Engine::Texture* PictureOf(int slot, const Face& face) const;
    /// True if clicks on empty slots are handled.
    virtual bool TakesItems() const { return false; }

    /// Places the selected item in the slot. If none is selected, moves the slot's item to the player.
    bool Exchange(InvCollection& collection, int index, OccupiedSlotBehaviour behaviour,
                  MouseState mouseState) const;

private:
    std::string CountOf(int slot, const Face& face) const;
    std::vector<Face> seen;
};

}
