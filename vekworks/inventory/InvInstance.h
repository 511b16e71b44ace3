#pragma once
#include "vekworks/inventory/InvItem.h"

namespace Vek {

class Container;
class InvCollection;

/// So many of one item, lying together.
class InvInstance {
public:
    InvItem* invItem = nullptr;
    int count = 0;

    /// There are some, of an item that exists.
    static bool IsValid(const InvInstance* invInstance) {
        return invInstance && invInstance->count > 0 && invInstance->invItem && invInstance->invItem->id >= 0;
    }
    /// Where it lies, if anywhere.
    InvCollection* GetSource() const { return nullptr; }
    Container* GetSourceContainer() const { return nullptr; }
};

}
