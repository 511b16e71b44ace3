#pragma once
#include <string>

#include "vekworks/interaction/CursorIcon.h"

namespace Vek {

/// Something that can be said in a conversation.
class ButtonDialog {
public:
    FIELD(std::string, label);
    FIELD(int, lineID, -1);  // of its translations
    FIELD(CursorIcon, cursorIcon);
    FIELD(bool, isOn, true);
    FIELD(bool, isLocked);  // it stays as it is, on or off
    FIELD(int, ID);
    FIELD(bool, hasBeenChosen);
    FIELD(bool, linkToInventory);  // there only while the player carries the item
    FIELD(int, linkedInventoryID);

    bool CanShow() const;
};

}
