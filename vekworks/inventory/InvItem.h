#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/variables/GVar.h"

namespace Vek {

/// A kind of thing that items and documents are sorted by.
struct InvBin {
    FIELD(std::string, label);
    FIELD(int, id);
};

/// A property that every item has, with its own value.
class InvVar : public GVar {
public:
    FIELD(bool, limitToCategories);
    FIELD(std::vector<int>, categoryIDs);
};

/// What an item is. How many are carried stands in an InvInstance.
class InvItem {
public:
    FIELD(int, id);
    FIELD(std::string, label);
    FIELD(std::vector<InvVar>, vars);
};

}
