#pragma once
#include "vekworks/menu/elements/MenuSlots.h"

namespace Engine {
class Texture;
}

namespace Vek {

class InvCollection;
class InvInstance;
enum class OccupiedSlotBehaviour : int;

/// What the elements for things have in common: slots with a picture, a name and a number. On a canvas these are on
/// the children "Icon", "Name" and "Count" of a slot's button, as far as it has them; "Hand" is there while the
/// thing is selected.
class MenuItems : public MenuSlots {
public:
    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::IconOnly);

    /// None for an empty slot, and where something else than items is shown.
    virtual InvInstance* GetInstance(int slot) const = 0;

    void ProcessClickUI(Menu* menu, int slot, MouseState mouseState) override;
    void RecalculateSize(MenuSource source) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    /// As it is shown, so without the name where there are only pictures.
    std::string GetLabel(int slot, int languageNumber) override;

protected:
    /// What there is to see in a slot. While it stays the same, nothing is done to the slot.
    struct Face {
        const void* thing = nullptr;  // none in an empty slot
        int count = 0;
        bool isSelected = false;
        bool isActive = false;
        int language = -1;
        bool operator==(const Face&) const = default;
    };
    virtual Face FaceOf(int slot) const;
    virtual std::string NameOf(int slot, int languageNumber) const;
    virtual Engine::Texture* PictureOf(int slot, const Face& face) const;
    /// A click on an empty slot means something.
    virtual bool TakesItems() const { return false; }

    /// What is in hand goes into the slot; with empty hands, what lies there goes to the player.
    bool Exchange(InvCollection& collection, int index, OccupiedSlotBehaviour behaviour,
                  MouseState mouseState) const;

private:
    std::string CountOf(int slot, const Face& face) const;
    std::vector<Face> seen;
};

}
