#pragma once
#include <vector>

#include "engine/ui/RectTransform.h"

namespace Vek {
class InvInstance;
class Menu;
}

/// What lies where on a menu, at this moment.
class ThingSlots {
public:
    struct Slot {
        Engine::RectTransform* rect;
        int index;                // in its whole row, of which the menu may show only a part
        Vek::InvInstance* thing;  // null if it is empty
        bool isLarge;             // shows something that lies in another slot, too
        bool isPart;              // of the workbench
    };
    using Rects = std::vector<Engine::Ref<Engine::RectTransform>>;

    /// Besides the slot for what is in hand, all below `large` are that. It may be null.
    ThingSlots(const Vek::Menu& menu, const Engine::SceneObject* large);

    const Slot* begin() const { return slots.data(); }
    const Slot* end() const { return slots.data() + slots.size(); }
    /// Those that show the item, either where it lies or where it is shown large.
    Rects Of(int itemID, bool areLarge) const;

private:
    std::vector<Slot> slots;
};
