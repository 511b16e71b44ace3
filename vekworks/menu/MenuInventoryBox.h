#pragma once
#include "vekworks/core/Enumerations.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

class Container;
class InvInstance;

ENUMERATION(Vek_InventoryBoxType, Default, HotspotBased, CustomScript, DisplaySelected, DisplayLastSelected,
            Container, CollectedDocuments, Objectives)

/// Shows items, documents or tasks in slots.
class MenuInventoryBox : public MenuElement {
public:
    OBJECT_CLASS(MenuInventoryBox)

    FIELD(Vek_InventoryBoxType, inventoryBoxType, Vek_InventoryBoxType::Default);
    FIELD(ConversationDisplayType, displayType, ConversationDisplayType::IconOnly);
    FIELD(bool, updateHotspotLabelWhenHover);

    /// Shows this one's contents instead of the open one's.
    Engine::Ref<Container> OverrideContainer;

    /// Scrolls back to its start.
    void ResetOffset() {}
    InvInstance* GetInstance(int /*slot*/) const { return nullptr; }
    bool HandleDefaultClick(MouseState /*mouseState*/, int /*slot*/) { return false; }
    bool ClickContainer(MouseState /*mouseState*/, int /*slot*/) { return false; }
};

}
