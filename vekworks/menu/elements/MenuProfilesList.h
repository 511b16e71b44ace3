#pragma once
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// The players' profiles in slots.
class MenuProfilesList : public MenuElement {
public:
    OBJECT_CLASS(MenuProfilesList)
    FIELD(bool, showActive, true);
    FIELD(bool, fixedOption);  // it shows one profile alone
};

}
