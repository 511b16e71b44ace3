#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// Saved games in slots.
class MenuSavesList : public MenuElement {
public:
    OBJECT_CLASS(MenuSavesList)
};

}
