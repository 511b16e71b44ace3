#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// Shows items, documents or tasks in slots.
class MenuInventoryBox : public MenuElement {
public:
    OBJECT_CLASS(MenuInventoryBox)

    /// Scrolls back to its start.
    void ResetOffset() {}
};

}
